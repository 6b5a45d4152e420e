/** A member of staff, found in a way that the field describes. */
export { default } from './userselect'
