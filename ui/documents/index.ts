/** Components for documents with items: fee sheets, sales, purchases, stock issues, lab orders. */
export { default as ChosenCard } from './ChosenCard.vue'
export { default as EntryPopup } from './EntryPopup.vue'
export { default as FoldCard } from '../FoldCard.vue'
export { default as GoodsShelves } from './GoodsShelves.vue'
export { default as NumberField } from './NumberField.vue'
export { default as ValueCard } from './ValueCard.vue'
export { default as ValueLine } from './ValueLine.vue'
export { useSaves } from './saves'
