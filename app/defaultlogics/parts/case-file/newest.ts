import { shallowRef, type ShallowRef } from 'vue'
import type { OperationName } from '../../../../core/catalogue'
import type { RowOf } from '../../../../core/catalogue/shapes'
import { usePage } from '../../../../core/page'
import { useLoader, type Loader } from '../../../../ui'

export interface Newest<Row> {
  rows: ShallowRef<Row[]>
  hasMore: ShallowRef<boolean>
  loader: Loader
}

/** The newest few of one guest's records, and whether there are more. `visible` leaves out what the user may not see. */
export function useNewest<Name extends OperationName>(
  operation: Name,
  params: { PatientID: number; sidx: string; TimeCheckFlag?: 1 },
  visible: (rows: RowOf<Name>[]) => RowOf<Name>[] = (rows) => rows,
): Newest<RowOf<Name>> {
  const { request } = usePage()
  const rows = shallowRef<RowOf<Name>[]>([])
  const hasMore = shallowRef(false)
  const loader = useLoader(async () => {
    // A card that couldn't be read says so itself.
    const { data, records } = await request(
      operation as OperationName,
      { OrgID: -1, sord: 'desc', page: 1, rows: 5, ...params },
      { only: true, silent: true, quiet: true },
    )
    rows.value = visible(data.items ?? [])
    hasMore.value = Number(records) > rows.value.length
  })
  return { rows, hasMore, loader }
}

