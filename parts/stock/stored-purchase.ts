/*
 * Fetches a purchase and its items side by side and returns them as one value.
 */
import { allRows } from '../../core/all-rows'
import type { Page } from '../../core/page'
import type { AnswerOf, RowOf } from '../../records/catalogue/shapes'

export interface StoredPurchase {
  purchase: AnswerOf<'PurchaseInfo'>
  lines: readonly RowOf<'PurchaseDetailList'>[]
}

/** Reads a purchase with its items in their original order. */
export async function readPurchase(request: Page['request'], ID: number): Promise<StoredPurchase> {
  // If either request fails, the whole read fails, so a purchase is not returned without its
  // items.
  const [{ data: purchase }, lines] = await Promise.all([
    request('PurchaseInfo', { ID }),
    allRows(request, 'PurchaseDetailList', { PurchaseID: ID }),
  ])
  return { purchase, lines: lines.sort((a, b) => a.ID - b.ID) }
}
