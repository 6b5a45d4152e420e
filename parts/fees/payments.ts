import { ifPossible } from '../../core/ask'
import type { Page } from '../../core/page'
import { catalogue } from '../../records/catalogue'

export interface Payment { PayType_Name: string; Money: number }

/** The payments of a sheet. Empty if they can't be read. */
export async function readPayments(request: Page['request'], FeeID: number): Promise<Payment[]> {
  const reply = await ifPossible(request('FeePayList', { ...catalogue.FeePayList.data, FeeID }, { quiet: true }))
  return (reply?.data.items ?? []).filter(({ Money }) => Money)
}
