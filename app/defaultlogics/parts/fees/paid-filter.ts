/*
 * Holds the conditions of a list of settled sheets in two refs, the chosen conditions and today's
 * date, and derives from them the texts to show and the parameters to send. A caller awaits `ask`,
 * which opens the filter page and returns its answer without storing it; the list changes once
 * that answer is put into `chosen`. From then on `texts`, `params` and `hasTotals` follow the
 * choice, and before it they use their defaults.
 */
import { computed, shallowRef } from 'vue'
import type { FilterItem } from '../../../../config/filter-types'
import type { Params } from '../../../../core/catalogue'
import { get_currentDate } from '../../../../core/dates'
import { usePage } from '../../../../core/page'
import { currentSession } from '../../../../core/session'
import { withoutAll, type Conditions } from '../../../../records/patient-search'
import { hasRight } from '../../../../records/rights'
import { technicians } from '../../../../ui/choices'

/** Who may see all sheets may look for any cashier's, the others for their own. */
const filterItems = (seesAll: boolean): FilterItem[] => [
  {
    label: '收银分类', FieldName: 'CheckerChoice', FilterType: 'datapicker', dic_type: 'GetDictionary', dic_name: 'CheckerChoice',
    selectall: true, selectall_text: '所有收费单', defaultvalue: -1, defaulttext: '所有收费单',
  },
  seesAll
    ? {
      label: '收银人员', FieldName: 'Checker', FilterType: 'datapicker',
      dic_type: 'Apidata', dic_name: 'UserOperationList', dic_field: 'name', dic_filter: { OperationCode: 'FeeReceive', AppFlag: 1 },
      selectall: true, selectall_text: '所有收银人员', defaultvalue: -1, defaulttext: '所有收银人员',
    }
    : { label: '收银人员', FieldName: 'Checker', FilterType: 'justshow', defaultvalue: 'Member' },
  { label: '技师', FieldName: 'DoctorID', FilterType: 'datapicker', ...technicians, selectall: true, selectall_text: '所有技师', defaultvalue: -1, defaulttext: '所有技师' },
  { label: '查询日期', FieldName: 'StartEndPayTime', FilterType: 'dateRangepicker', datetype: 'date', defaultvalue: 'currentDate', Date_segment: '1-1' },
]

/** Which of the settled sheets are shown: those of today, until the user looks for others. */
export function usePaidFilter() {
  const { openFor } = usePage()
  const chosen = shallowRef<Conditions>()
  const today = shallowRef(get_currentDate())

  return {
    chosen,
    texts: computed(() => chosen.value?.texts ?? [`【${today.value} 至 ${today.value}】`]),
    params(): Params {
      // The date is read again for each request, so a page left open past midnight shows the new
      // day in `texts`, which is computed from this ref.
      today.value = get_currentDate()
      if (!chosen.value) return { DefaultFlag2: 1 }
      const { fliters } = chosen.value
      // Properties spread later win: CheckerChoice goes out even where `withoutAll` drops it, and
      // a value that `withoutAll` keeps is the one sent.
      return { CheckerChoice: fliters.CheckerChoice, ...withoutAll(fliters) }
    },
    /** The server's figures don't fit some kinds of sheet. */
    hasTotals: () => Number(chosen.value?.fliters.CheckerChoice ?? 0) <= 0,
    async ask(): Promise<Conditions | undefined> {
      const itemlist = filterItems(hasRight(currentSession().rights, 'FeeAllList'))
      const answer = await openFor({ url: 'app/common/comm_filters', extras: { fliterOption: { title: '已付收费查询', itemlist } } })
      // An undefined answer is passed on as it is. Storing it in `chosen` would bring back today's
      // sheets, so a caller has to check first.
      return answer && { fliters: answer.fliters, texts: answer.flitersMsg_List }
    },
  }
}
