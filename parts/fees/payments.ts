import { ifPossible, type Ask } from '../../core/ask'
import type { AskOptions } from '../../core/page'
import { orderOf } from '../../records/catalogue'

export interface Payment { PayType_Name: string; Money: number }

/** The payments of a sheet. Empty if they can't be read. */
export async function readPayments(request: Ask<AskOptions>, FeeID: number): Promise<Payment[]> {
  const reply = await ifPossible(request('FeePayList', { ...orderOf('FeePayList'), FeeID }, { quiet: true }))
  return (reply?.data.items ?? []).filter(({ Money }) => Money)
}
