/*
 * Fetches an order and its items side by side for the pages that edit or issue it.
 */
import { allRows } from '../../core/all-rows'
import type { Page } from '../../core/page'
import { orderOf } from '../../records/catalogue'
import type { AnswerOf, RowOf } from '../../records/catalogue/shapes'

export interface StoredOrder {
  order: AnswerOf<'OutStorageInfo'>
  lines: readonly RowOf<'OutStorageDetailList'>[]
}

/** Reads an order of goods with its items in their original order. */
export async function readOrder(request: Page['request'], ID: number): Promise<StoredOrder> {
  const [{ data: order }, lines] = await Promise.all([
    request('OutStorageInfo', { ID }),
    allRows(request, 'OutStorageDetailList', { ...orderOf('OutStorageDetailList'), OutStorageID: ID }),
  ])
  // Sorts by ascending ID, so rows 12, 7, 9 become 7, 9, 12.
  return { order, lines: lines.sort((a, b) => a.ID - b.ID) }
}
