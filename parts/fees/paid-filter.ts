import { technicians } from '../../config/common'
import { choiceFilter, daysFilter } from '../../config/filters'
import type { FilterItem } from '../../config/filter-types'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { today } from '../../core/today'
import { waitFor } from '../../platform/overlay'
import { paidSince } from '../../records/fee-access'
import { hasRight } from '../../records/rights'
import { useConditions } from '../../ui/conditions'

/** The filter items. Only users who may see all sheets can select a cashier and earlier days. */
const filterItems = (seesAll: boolean, earliest?: string): FilterItem[] => [
  choiceFilter('收银分类', 'CheckerChoice', '所有收费单', { dic_name: 'CheckerChoice' }),
  seesAll
    ? choiceFilter('收银人员', 'Checker', '所有收银人员', { dic_type: 'Apidata', dic_name: 'UserOperationList', dic_filter: { OperationCode: 'FeeReceive', AppFlag: 1 } })
    : { label: '收银人员', FieldName: 'Checker', FilterType: 'justshow', defaultvalue: 'Member' },
  choiceFilter('技师', 'DoctorID', '所有技师', technicians),
  { ...daysFilter('查询日期', 'StartEndPayTime'), earliest },
]

/** The filter for settled sheets, initially today's. */
export function usePaidFilter() {
  const { request } = usePage()
  const filter = useConditions({
    title: '已付收费查询',
    async items() {
      const { rights, user } = currentSession()
      const { StuffQueryFeeDays: days } = (await waitFor(request('OrgInfo', { ID: user.CurrentOrgID }))).data
      return filterItems(hasRight(rights, 'FeeAllList'), paidSince(rights, days, today.value))
    },
    initial: () => ({ fliters: { DefaultFlag2: 1 }, texts: [`【${today.value} 至 ${today.value}】`] }),
  })
  const kind = () => filter.chosen?.fliters.CheckerChoice
  return {
    filter,
    /** The type of sheets is sent as one of the server's choices. */
    params: () => ({ ...filter.fliters, CheckerChoice: kind() }),
    /** The server's totals are wrong for some types of sheets. */
    hasTotals: () => Number(kind() ?? 0) <= 0,
  }
}
