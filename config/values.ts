import { looseEq } from '../core/lists'

/** A flag of the server: set by anything but nothing, 0 and false, as a number or as its text. */
export const isOn = (value: unknown): boolean => Boolean(value) && !looseEq(value, 0)
