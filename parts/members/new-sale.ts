import type { Params } from '../../core/catalogue'
import { usePage } from '../../core/page'
import { useSaves } from '../../ui/documents'

type Stored = { ID: number } & Record<string, unknown>

/** Which new record is the one that was sent: meanwhile, the member may have bought something at another counter. */
const isSent = {
  PrepaySale: (row: Stored, sent: Params) => isSame(row.PrepayIO, sent.PrepayIO)
    && (isSame(row.OriginalPrepayMoney, sent.PrepayMoney) || isSame(row.PrepayMoney, sent.PrepayMoney)),
  Prefer: (row: Stored, sent: Params) => isSame(row.PreferTypeID, sent.PreferTypeID) && isSame(row.PayMoney, sent.PayMoney),
}
const isSame = (stored: unknown, sent: unknown) => Number(stored) === Number(sent)

/**
 * Records a member's recharge or refund (`PrepaySale`), or a card that he buys (`Prefer`), once. When no answer comes,
 * what is new among the member's records tells whether it counted.
 */
export function useNewSale(kind: keyof typeof isSent) {
  const { request } = usePage()
  let CustomerID: unknown
  let sales: Stored[] = []

  async function read() {
    const { data } = await request<{ items?: Stored[] }>(`${kind}List`, { CustomerID, OrgID: -1, page: -1, rows: -1 })
    sales = data.items ?? []
  }
  const { saving, save } = useSaves(read)

  return {
    saving,
    /** `first`: what has to be looked up before anything is sent. */
    record(params: Params, first?: () => Promise<unknown>) {
      CustomerID = params.CustomerID
      const known = new Set<number>()
      return save(`${kind}New`, params, () => sales.some((one) => !known.has(one.ID) && isSent[kind](one, params)), async () => {
        await first?.()
        await read()
        for (const { ID } of sales) known.add(ID)
      })
    },
  }
}
