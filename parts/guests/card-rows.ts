import { computed, shallowRef, type Ref } from 'vue'
import { usePage } from '../../core/page'
import type { OperationName, Params } from '../../records/catalogue'
import type { ParamsOf, RowOf } from '../../records/catalogue/shapes'
import { useLoader, type Loader } from '../../ui'

export interface CardRows<Row> {
  rows: Readonly<Ref<Row[]>>
  /** Including those that the user may not see. */
  all: Readonly<Ref<Row[]>>
  hasMore: Readonly<Ref<boolean>>
  loader: Loader
}

/** The few records in a card, and whether there are more. `visible` filters those that the user may see. */
export function useCardRows<Name extends OperationName>(
  operation: Name,
  params: ParamsOf<Name>,
  visible: (rows: RowOf<Name>[]) => RowOf<Name>[] = (rows) => rows,
): CardRows<RowOf<Name>> {
  const { request } = usePage()
  const all = shallowRef<RowOf<Name>[]>([])
  const rows = computed(() => visible(all.value))
  const hasMore = shallowRef(false)
  const loader = useLoader(async () => {
    // The card itself shows failures.
    const { data, records } = await request<{ items?: RowOf<Name>[] }>(operation, params as Params, { quiet: true })
    const items = data?.items ?? []
    all.value = items
    // Without a count, a full page means that there are more.
    hasMore.value = records === undefined ? items.length >= Number((params as Params).rows) : records > rows.value.length
  })
  return { rows, all, hasMore, loader }
}

/** A guest's latest records from all organisations. */
export const useNewest = <Name extends OperationName>(
  operation: Name,
  params: { PatientID: number; sidx: string; TimeCheckFlag?: 1 },
  visible?: (rows: RowOf<Name>[]) => RowOf<Name>[],
) => useCardRows(operation, { OrgID: -1, sord: 'desc', page: 1, rows: 5, ...params } as ParamsOf<Name>, visible)
