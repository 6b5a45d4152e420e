/*
 * Configures purchase plans: the list, the form for a new plan, the details of an existing one and
 * the editing of a single item. Both plan forms are built from `plan` and hold the chosen goods as
 * an array under `PurchaseDetail`. Before sending, `alsoSent` converts that array with
 * `newPlanText` or `planText`. In the list, `PurchaseState` affects the colour of a row and the
 * page that it leads to.
 */
import { dayOf } from '../../lib/dates'
import { text } from '../../lib/text'
import { newPlanText, planText, purchaseStates, type PlanLine } from '../../records/purchase'
import { withDefaults } from '../common'
import { choiceFilter, daysFilter } from '../filters'
import type { FormItem } from '../form-types'
import { field, line, lines, small } from '../row-text'
import type { Area } from '../types'
import { cost, origin, totalOf } from './goods-fields'

/**
 * `Purchaseinfo_plan` uses these fields as they are, while `Purchase_add` passes them through
 * `withDefaults` to preset the planner. Of the three, just the goods carry `require`.
 */
const plan: FormItem[] = [
  { label: '计划人', field_value: 'PlanPerson', field_text: 'PlanPerson_Name', showtype: 'datapicker', dic_type: 'CustomDic', dic_name: 'GetUserList' },
  {
    label: '采购明细',
    field_value: 'PurchaseDetail',
    showtype: 'selectListShow',
    group_no: 1,
    checktype: ['require'],
    errorMsg: '您还未添加明细，请选择',
    // Puts each item on a line of its own with name, number and unit, so 10 boxes of gloves read
    // `手套 10盒`. An empty list gives an empty string. The parameter hides the imported `lines`
    // inside this function.
    inWords: (lines) => (lines as PlanLine[]).map(({ ProductID_Name, PlanNum, saleunit }) => text`${ProductID_Name} ${PlanNum}${saleunit}`).join('\n'),
  },
  { label: '备注', field_value: 'Note', showtype: 'textedit', group_no: 2 },
]

/** Purchases, from the plan to the goods receipt. */
export const Purchase = {
  page_list: {
    title: '采购计划',
    defaultMsg: '无采购记录',
    authset: { btn_add: 'Purchase' },
    listApiname: 'PurchaseList',
    is_OrgID: true,
    filterPage_title: '采购查询',
    fliterlist: [
      choiceFilter('采购状态', 'PurchaseState', '全部状态', { dic_type: 'GetDictionary_Custom', choices: purchaseStates }),
      choiceFilter('计划人', 'PlanPerson', '所有人', { dic_type: 'CustomDic', dic_name: 'GetUserList' }),
      daysFilter('计划时间', 'Createtime'),
    ],
    // Only the number 2 makes the state green; other values, undefined included, make it red.
    // State 0 matters further down, where `infoSpecial` names `Purchase_add` for it in place of
    // the usual page.
    draw: (row) =>
      lines(
        line(
          [`${dayOf(row.Createtime)} `, small(field(row, 'PlanPerson_Name'), 'grey')],
          { text: field(row, 'PurchaseState_Name'), tone: row.PurchaseState === 2 ? 'green' : 'red' },
        ),
      ),
    addstep: { steptemplate: 'app/otherlogics/Purchase_add' },
    nextstep: {
      steptemplate: 'app/otherlogics/Purchaseinfo_buy',
      infoSpecial: [{ key: 'PurchaseState', value: 0, steptemplate: 'app/otherlogics/Purchase_add' }],
    },
  },

  Purchase_add: {
    title: '采购单登记',
    info_edit: true,
    updateApiname: 'PurchaseNew',
    form_item: withDefaults(plan, { PlanPerson: 'Member' }),
    // The goods are read from the second argument, since the first isn't needed. A new plan needs
    // `newPlanText`; the form for existing plans has its own conversion.
    alsoSent: (_params, { PurchaseDetail }) => ({ PurchaseDetail: newPlanText(PurchaseDetail as PlanLine[]) }),
  },
  /** A plan that hasn't been submitted. */
  Purchaseinfo_plan: {
    title: '采购计划详情',
    info_edit: true,
    authset: { info_edit: 'Purchase' },
    getinfoApiname: 'PurchaseInfo',
    updateApiname: 'PurchaseUpdate',
    delApiname: 'PurchaseDelete',
    form_item: plan,
    // The result keeps the field's own name, `PurchaseDetail`, so the converted goods stand in for
    // the array. The cast checks nothing, so the value has to be an array of plan lines already.
    alsoSent: (_params, { PurchaseDetail }) => ({ PurchaseDetail: planText(PurchaseDetail as PlanLine[]) }),
  },

  /** A purchased item. */
  Purchase_edit: {
    title: '采购明细',
    info_edit: true,
    authset: { info_edit: 'Purchase' },
    getinfoApiname: 'PurchaseDetailInfo',
    updateApiname: 'PurchaseDetailUpdate',
    form_item: [
      // The page adds `packing` to the record.
      { label: '采购产品', showtype: 'CustomeLine', rightfield: ['ProductID_Name', 'packing'] },
      { label: '计划数量', field_value: 'PlanNum', showtype: 'justshow' },
      ...cost(['实际数量', 'FactNum', 0], 'Price'),
      ...origin,
    ],
    derive: totalOf('FactNum', 'Price'),
  },
} satisfies Area
