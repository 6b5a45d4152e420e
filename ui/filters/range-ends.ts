import type { FilterItem } from '../../config/filter-types'

/** What the rows of a range are called. */
export const endsOf = ({ label, ends }: FilterItem): readonly [from: string, to: string] => ends ?? [`${label}起`, `${label}止`]
