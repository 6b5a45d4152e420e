import { shallowRef, type ShallowRef } from 'vue'
import type { OperationName, Params } from '../../core/catalogue'
import type { ParamsOf, RowOf } from '../../core/catalogue/shapes'
import { usePage } from '../../core/page'
import { useLoader, type Loader } from '../../ui'

export interface CardRows<Row> {
  rows: ShallowRef<Row[]>
  hasMore: ShallowRef<boolean>
  loader: Loader
}

/** The few records that a card of a page lists, and whether there are more. `visible` leaves out what the user may not see. */
export function useCardRows<Name extends OperationName>(
  operation: Name,
  params: ParamsOf<Name>,
  visible: (rows: RowOf<Name>[]) => RowOf<Name>[] = (rows) => rows,
): CardRows<RowOf<Name>> {
  const { request } = usePage()
  const rows = shallowRef<RowOf<Name>[]>([])
  const hasMore = shallowRef(false)
  const loader = useLoader(async () => {
    // A card that couldn't be read says so itself.
    const { data, records } = await request<{ items?: RowOf<Name>[] }>(operation, params as Params, { only: true, silent: true, quiet: true })
    const items = data?.items ?? []
    rows.value = visible(items)
    // Where the server doesn't say how many there are, a full page has more behind it.
    hasMore.value = records === undefined ? items.length >= Number((params as Params).rows) : records > rows.value.length
  })
  return { rows, hasMore, loader }
}

/** The newest few of one guest's records, wherever he left them. */
export const useNewest = <Name extends OperationName>(
  operation: Name,
  params: { PatientID: number; sidx: string; TimeCheckFlag?: 1 },
  visible?: (rows: RowOf<Name>[]) => RowOf<Name>[],
) => useCardRows(operation, { OrgID: -1, sord: 'desc', page: 1, rows: 5, ...params } as ParamsOf<Name>, visible)
