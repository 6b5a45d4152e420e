/*
 * Configures two statistics of charges and the lists behind their figures. In the lists of
 * OverallFeeStatics, prepare first adds the texts dynamic, dynamic2 and dynamic3 to a row, and
 * draw then lays them out, so the two must agree on these names. What chargedSheet adds depends on
 * the extras with which the list was opened. The lists of ItemFeeStatics draw from the row
 * directly and repeat the tapped total in the footer.
 */
import { dayOf } from '../../lib/dates'
import { dictionaryItems } from '../../lib/pickers'
import { takingsOf } from '../../records/charge-figures'
import type { ListContext, ListReply } from '../list-types'
import { amount, aside, field, line, lines, small } from '../row-text'
import type { DrawRow, Row } from '../row-types'
import { counted, feeSheet, listedSheetPage } from '../rows/fees'
import { cardSale, prepaidSalePage } from '../rows/sales'
import type { Area } from '../types'
import { days, timeItems, typeItem } from './filters'

/**
 * Shared by fliterlist and the shorter set from itemsOf, so the type can be chosen in either.
 */
const charges = typeItem('OverallFeeStaticsChoice', '统计档案收费')

/** The payments by method, in the order of the methods' codes. */
const payments = (row: Row, { session }: ListContext) =>
  dictionaryItems<number>(session.dictionary, 'paytype')
    .toSorted((a, b) => a.value - b.value)
    .filter(({ value }) => amount(row, `paytype${value}`))
    .map(({ value, text }) => `${text}${row[`paytype${value}`]} `)
    .join('')

/** Adds to a sheet what was paid, by which methods, or what is still owed. */
function chargedSheet(sheet: Row, context: ListContext): Row {
  const row = feeSheet(sheet)
  // A PayIO_Name of 收费 with PayMoney 80 gives 收费￥80; if both are missing it gives ￥0.
  const paid = `${row.PayIO_Name ?? ''}￥${row.PayMoney ?? 0}`
  const { setion, fliter } = context.extras
  if (setion === 'PayType') {
    // Here the row also tells of one payment method: of PayMoney 100, a Money of 60 is the part
    // paid that way.
    return { ...row, dynamic: paid, dynamic2: `${row.PayType_Name ?? ''}支付`, dynamic3: `￥${row.Money ?? 0}` }
  }
  // Other sections get only the paid amount; payments by method are listed just for the total.
  if (setion !== 'total') return { ...row, dynamic: paid }
  // fliter may be absent, in which case the paid amount is shown.
  const isArrears = fliter?.StaticsType === 'TotalLeftMoney'
  return { ...row, dynamic: isArrears ? `欠款￥${row.LeftMoney ?? 0}` : paid, dynamic2: payments(row, context) }
}

/** The figure that opened the list. */
const tappedTotal = (_reply: ListReply, { extras }: ListContext): string => `合计：￥${extras.totalMoney || 0}`

/**
 * The keys are strings, so PrepayIO is converted before the lookup and 1 and '1' both match. Other
 * values give an empty mark.
 */
const refundMarks: Record<string, string> = { 1: '（退费）', 2: '（会员退费）' }

/** Marks refunds of recharges. */
const chargedPrepaidSale = (row: Row): Row => ({ ...row, dynamic: refundMarks[String(row.PrepayIO)] ?? '' })

/**
 * The page opens with takingsOf.waysOfPaying, for which itemsOf replaces the choice of grouping by
 * a fixed one and a range of days.
 */
export const OverallFeeStatics = {
  page_statistics: {
    title: '收费统计',
    todaysTitle: '当前日期收费统计',
    defaultMsg: '无统计数据',
    DicTypeName: 'OverallFeeStatics',
    filter_default: 'OverallFeeStaticsChoice',
    initialType: takingsOf.waysOfPaying,
    listApiname: 'OverallFeeStatics',
    filterPage_title: '收费查询',
    fliterlist: [charges, ...timeItems],
    // The statistic by payment method has a single total for the period.
    itemsOf: (type) => (type === takingsOf.waysOfPaying
      ? [charges, { label: '统计时间', FieldName: 'TimeStaticsChoice', FilterType: 'justshow', defaultvalue: 0, defaulttext: '按时间统计' }, days()]
      : undefined),
  },

  FeeStatics_List: {
    title: '病例收费清单',
    defaultMsg: '未有收费记录',
    listApiname: 'FeeList',
    prepare: chargedSheet,
    // A sheet without a patient's name is shown as 散客.
    draw: (row) => lines(
      line([`${field(row, 'PatientName') || '散客'} `, small(dayOf(row.PayTime))], field(row, 'dynamic')),
      line(small(field(row, 'dynamic2')), field(row, 'dynamic3')),
    ),
    open: listedSheetPage,
  },

  PrepayStatics_List: {
    title: '预付费销售',
    defaultMsg: '未有收费记录',
    listApiname: 'PrepaySaleList',
    prepare: chargedPrepaidSale,
    // Boolean turns the empty mark of an ordinary sale into false, so that no red text is made for
    // it.
    draw: (row) => lines(
      line([`${field(row, 'CustomerName')} `, small(dayOf(row.Createtime)), Boolean(row.dynamic) && small(field(row, 'dynamic'), 'red')], aside(field(row, 'PrepayTypeID_Name'))),
      line(`金额: ￥${row.OriginalPrepayMoney ?? 0}`, small(field(row, 'PayType'))),
    ),
    nextstep: prepaidSalePage,
  },

  PreferStatics_List: {
    title: '优惠卡销售',
    defaultMsg: '未有销售记录',
    listApiname: 'PreferList',
    prepare: cardSale,
    // Both dynamic texts come from cardSale, run as prepare.
    draw: (row) => lines(
      line(field(row, 'dynamic2'), small(dayOf(row.Createtime))),
      line(field(row, 'dynamic'), small(field(row, 'PayTypeName'))),
    ),
    nextstep: { steptemplate: 'app/otherlogics/preferInfo' },
  },
} satisfies Area

/**
 * Takes the part that differs between the two lists, the text naming what was paid for, and
 * returns the function that draws the row.
 */
const paidItem = (what: (row: Parameters<DrawRow>[0]) => string): DrawRow => (row) => lines(
  line([`${field(row, 'PatientName') || '散客'} `, small(dayOf(row.Createtime))], aside(`技师：${field(row, 'DoctorID_Name')}`)),
  line(what(row), `实付: ${counted(row, 'PayMoney')}`),
)

/**
 * The first list shows single items, the second whole sheets. trim removes the space left when one
 * of the two names is empty.
 */
export const ItemFeeStatics = {
  page_statistics: {
    title: '项目统计',
    DicTypeName: 'ItemFeeStaticsChoice',
    filter_default: 'ItemFeeStaticsChoice',
    listApiname: 'ItemFeeStatics',
    filterPage_title: '项目查询',
    fliterlist: [typeItem('ItemFeeStaticsChoice', '按项目类别统计'), days()],
  },

  ItemFeePage_list: {
    title: '项目明细',
    defaultMsg: '无项目明细',
    listApiname: 'FeeDetailList',
    draw: paidItem((row) => `${field(row, 'ServeOrProduct_Name')} ${field(row, 'FeeItem')}`.trim()),
    footer: tappedTotal,
  },
  ItemFeePage_list2: {
    title: '项目明细',
    defaultMsg: '无项目明细',
    listApiname: 'FeeList',
    is_OrgID: true,
    draw: paidItem((row) => `${field(row, 'DepartmentID_Name')} ${field(row, 'FeeSheetType_Name')}`.trim()),
    footer: tappedTotal,
  },
} satisfies Area
