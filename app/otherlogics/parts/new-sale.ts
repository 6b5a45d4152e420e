import type { Params } from '../../../core/catalogue'
import { usePage } from '../../../core/page'
import { useSaves } from '../../../ui/documents'

/**
 * Records a member's recharge or refund (`PrepaySale`), or a card that he buys (`Prefer`), once. When no answer comes,
 * what is new among the member's records tells whether it counted.
 */
export function useNewSale(kind: 'PrepaySale' | 'Prefer') {
  const { request } = usePage()
  let CustomerID: unknown
  let sales: number[] = []

  async function read() {
    const { data } = await request<{ items?: { ID: number }[] }>(`${kind}List`, { CustomerID, OrgID: -1, page: -1, rows: -1 })
    sales = (data.items ?? []).map(({ ID }) => ID)
  }
  const { saving, save } = useSaves(read)

  return {
    saving,
    record(params: Params) {
      CustomerID = params.CustomerID
      const known = new Set<number>()
      return save(`${kind}New`, params, () => sales.some((ID) => !known.has(ID)), async () => {
        await read()
        for (const ID of sales) known.add(ID)
      })
    },
  }
}
