/*
 * Describes the performance figures of employees and assistants and the records behind them:
 * sheets, items, prepaid sales and card sales. In the employees' lists `prepare` runs first and
 * stores finished texts in `dynamic`, `dynamic2` or `dynamic3`, which `draw` then only places.
 * Texts about commission depend on the type and the employee that the statistic passed in the
 * page's `extras`, so these functions need the list's context and not just the row.
 */
import { dayOf } from '../../lib/dates'
import { accMul, formatPrice } from '../../lib/money'
import { itemSheetPage } from '../../records/fee-access'
import { staffBy } from '../../records/staff-figures'
import type { ComponentStep } from '../component-types'
import type { ListContext } from '../list-types'
import { amount, aside, field, line, lines, small } from '../row-text'
import type { Row } from '../row-types'
import { counted, feeSheet, listedSheetPage } from '../rows/fees'
import { cardSale, prepaidSalePage } from '../rows/sales'
import type { Area } from '../types'
import { days, typeItem } from './filters'

/**
 * Shared by the normal filter and by the one for type 3, so that the user can still switch the
 * type in both.
 */
const type = typeItem('AchievementStaticsChoice', '按收费单金额统计')

/**
 * A component step instead of a plain one: it takes its conditions and their texts ready-made from
 * the page before, and offers no filter of its own.
 */
const itemsOfTechnician: ComponentStep = {
  title: '项目明细',
  listApiname: 'FeeDetailList',
  isHasPading: true,
  rows: 15,
  listFilterMsgFun: ({ extras }) => extras.listFilterMsg ?? [],
  // The sort keys follow the spread and therefore override any in `pagefliter`. Rows come with the
  // highest ID first.
  listDefaultFun: ({ extras }) => ({ ...extras.pagefliter, sidx: 'id', sord: 'desc' }),
  createListComponent: () => ({
    content: (row) => lines(
      line([`${field(row, 'PatientName') || '散客'} `, small(dayOf(row.PayTime))], aside(`技师:${field(row, 'DoctorID_Name')}`)),
      line(field(row, 'FeeItem'), `实付:${counted(row, 'PayMoney')}`),
    ),
    open: itemSheetPage,
  }),
}

/**
 * Drops the label together with a missing name. A sheet with technician A and referrer B, but no
 * assistants, gives "技师：A，转诊：B". The second assistant has just a space as label and so continues
 * the first one's entry.
 */
const labelled = (label: string, name: unknown) => (name ? label + name : '')

/** Adds the employees who worked on the sheet. */
const staffSheet = (sheet: Row): Row => ({
  ...feeSheet(sheet),
  dynamic2:
    labelled('技师：', sheet.DoctorID_Name) +
    labelled('，辅助：', sheet.Nurse1ID_Name) +
    labelled(' ', sheet.Nurse2ID_Name) +
    labelled('，转诊：', sheet.ReferralID_Name) +
    labelled('，洽谈：', sheet.NegotiatorID_Name),
})

/**
 * Each `id` is both the filter parameter for the employee and the start of the field with the
 * name, as in DoctorID and DoctorID_Name. The order matters, because `staffItem` takes the last
 * match.
 */
const roles = [
  { id: 'DoctorID', label: '技师', commission: 'CommissionForDoctor' },
  { id: 'Nurse1ID', label: '辅助人员1', commission: 'CommissionForNurse1' },
  { id: 'Nurse2ID', label: '辅助人员2', commission: 'CommissionForNurse2' },
  { id: 'ReferralID', label: '转诊人', commission: 'CommissionForReferral' },
  { id: 'NegotiatorID', label: '洽谈师', commission: 'CommissionForNegotiator' },
]

/** Adds the employee's role and commission to an item. */
function staffItem(row: Row, { extras: { fliter = {}, AchievementStaticsChoice } }: ListContext): Row {
  // Finds the role in which the employee was filtered. If the filter holds several, the later
  // entry of `roles` wins: with DoctorID and NegotiatorID it is 洽谈师. An ID of 0 or an empty text
  // counts as not set.
  const role = roles.findLast(({ id }) => fliter[id])
  const texts: Record<string, string> = {
    1: `实付：${counted(row, 'PayMoney')}`,
    2: `付:${counted(row, 'PayMoney')}\u3000提:${role ? counted(row, role.commission) : '￥0'}`,
  }
  // Only types 1 and 2 have a text; others leave `dynamic` empty. Without a role, type 2 shows a
  // commission of ￥0 and `dynamic2` is empty.
  return {
    ...row,
    dynamic: texts[String(AchievementStaticsChoice)] ?? '',
    dynamic2: role ? `${role.label}: ${row[`${role.id}_Name`] ?? ''}` : '',
  }
}

/** The commission of a sale. */
function commission({ extras }: ListContext, money: number, share: number): string {
  // The comparison is strict, so the type has to arrive as the same kind of value as
  // `staffBy.commission`. `share` is a fraction: 1000 at 0.05 gives 50. For other types the text
  // is empty and the caller shows the seller alone.
  return extras.AchievementStaticsChoice === staffBy.commission ? `\u3000提:￥${formatPrice(accMul(money, share))}` : ''
}

const staffPrepaidSale = (row: Row, context: ListContext): Row => ({
  ...row,
  dynamic: `销售：${row.StuffID_Name ?? ''}${commission(context, amount(row, 'PrepayMoney'), amount(row, 'PrepayMoneySaleCommission'))}`,
})

/**
 * Adds `dynamic3` only. The `dynamic` and `dynamic2` that the row also shows come from `cardSale`
 * or the received row.
 */
const staffCardSale = (row: Row, context: ListContext): Row => ({
  ...cardSale(row),
  dynamic3: `销售：${row.SaleStuffID_Name ?? ''}${commission(context, amount(row, 'PayMoney'), amount(row, 'PreferSaleCommission'))}`,
})

/** The takings of employees and the records behind them. */
export const AchievementStatics = {
  page_statistics: {
    title: '员工业绩',
    DicTypeName: 'AchievementStaticsChoice',
    filter_default: 'AchievementStaticsChoice',
    listApiname: 'AchievementStatics',
    filterPage_title: '员工业绩查询',
    fliterlist: [type, days()],
    // Items cover the current month by default.
    itemsOf: (chosen) => (chosen === 3 ? [type, days('0-1')] : undefined),
  },

  AchFee_list: {
    title: '业绩明细',
    defaultMsg: '无业绩明细',
    listApiname: 'FeeList',
    listfliter: { PayFlag: 3 },
    prepare: staffSheet,
    draw: (row) => lines(
      line([`${field(row, 'PatientName') || '散客'} `, small(dayOf(row.Createtime))], `${field(row, 'PayIO_Name')} ${field(row, 'dynamic')}`),
      line(small(field(row, 'dynamic2'))),
    ),
    open: listedSheetPage,
  },

  AchFeeDetail_list: {
    title: '项目明细',
    defaultMsg: '无项目明细',
    listApiname: 'FeeDetailList',
    prepare: staffItem,
    draw: (row, { show }) => lines(
      line([`${field(row, 'PatientName') || '散客'} `, small(dayOf(row.Createtime))], aside(field(row, 'dynamic2'))),
      line(show.ellipsis_small(row.FeeItem), field(row, 'dynamic')),
    ),
  },

  AchPrepay_list: {
    title: '预付费销售',
    defaultMsg: '无预付费销售',
    listApiname: 'PrepaySaleList',
    prepare: staffPrepaidSale,
    // Shows the original amount, whereas the commission in `dynamic` is worked out from
    // PrepayMoney, so the two need not match when recalculated.
    draw: (row) => lines(
      line(field(row, 'CustomerName'), `${field(row, 'PrepayIO_Name')}：￥${row.OriginalPrepayMoney ?? 0}`),
      line(small(dayOf(row.Createtime)), small(field(row, 'dynamic'))),
    ),
    nextstep: prepaidSalePage,
  },

  AchPrefer_list: {
    title: '优惠卡销售',
    defaultMsg: '无优惠卡销售',
    listApiname: 'PreferList',
    prepare: staffCardSale,
    draw: (row) => lines(
      line(field(row, 'dynamic2'), field(row, 'dynamic')),
      line(small(dayOf(row.Createtime)), small(field(row, 'dynamic3'))),
    ),
    nextstep: { steptemplate: 'app/otherlogics/preferInfo' },
  },

  detail_3_list: itemsOfTechnician,
} satisfies Area

/** The points that assistants earned. */
export const NursePerformanceStatics = {
  page_statistics: {
    title: '助手绩效',
    listApiname: 'NursePerformanceStatics',
    filterPage_title: '助手绩效查询',
    fliterlist: [days()],
  },

  AidPersonPer_list: {
    title: '绩效明细',
    defaultMsg: '无绩效明细',
    listApiname: 'AidPersonPerformanceList',
    draw: (row) => lines(
      line(dayOf(row.Createtime), aside(`技师：${field(row, 'User')}`)),
      line(`积分:${row.PerformanceValue ?? 0}，金额:￥${formatPrice(amount(row, 'PointsFee'))}`),
    ),
  },
} satisfies Area
