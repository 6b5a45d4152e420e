import type { FilterItem } from '../../config/filter-types'

/** The labels of a range's two rows. */
export const endsOf = ({ label, ends }: FilterItem): readonly [from: string, to: string] => ends ?? [`${label}起`, `${label}止`]
