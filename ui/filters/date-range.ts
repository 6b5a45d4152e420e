/*
 * Stores a period as two separate ends and as one joined value under the item's own name.
 */
import type { FilterItem } from '../../config/filter-types'
import { both, nameOf, type Values } from './kind'

export const ends = { begin: '请选择起始日期', end: '请选择截止日期' } as const
export type End = keyof typeof ends

export const endName = (item: FilterItem, end: End) => `${nameOf(item)}_${end}`
export const readEnd = (item: FilterItem, end: End, values: Values): string => String(values[endName(item, end)] ?? '')

/** A period counts once both its ends are there. */
export function range(item: FilterItem, begin: string, end: string): Values {
  // With "2024-02-03" and "" this is "", so the begin is kept while the joined value and its text
  // stay empty.
  const isWhole = begin && end
  return {
    [endName(item, 'begin')]: begin,
    [endName(item, 'end')]: end,
    ...both(item, isWhole && `${begin} - ${end}`, isWhole && `${begin} 至 ${end}`),
  }
}
