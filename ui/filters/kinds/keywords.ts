import type { FilterKind } from '../kind'
import KeywordField from './KeywordField.vue'

export const keywords: FilterKind = { component: KeywordField }
