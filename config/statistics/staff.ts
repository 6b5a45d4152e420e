import { openItemSheet } from '../../records/fee-access'
import { formatPrice } from '../../core/money'
import type { ComponentStep } from '../component-types'
import { aside, field, line, lines, small } from '../row-text'
import { openSheet, staffItem, staffSheet } from '../rows/fees'
import { staffCardSale, staffPrepaidSale } from '../rows/sales'
import type { Area, Step } from '../types'
import { days, typeItem } from './filters'

const opens = { list_tap: true } as const satisfies Step
const type = typeItem('AchievementStaticsChoice', '按收费单金额统计')

const itemsOfTechnician: ComponentStep = {
  title: '项目明细',
  listApiname: 'FeeDetailList',
  isHasPading: true,
  rows: 15,
  listFilterMsgFun: ({ extras }) => extras.listFilterMsg ?? [],
  listDefaultFun: ({ extras }) => ({ ...extras.pagefliter, sidx: 'id', sord: 'desc' }),
  createListComponent: () => ({
    content: (row) => lines(
      line([`${field(row, 'PatientName') || '散客'} `, small(field(row, 'PayTime').slice(0, 10))], aside(`技师:${field(row, 'DoctorID_Name')}`)),
      line(field(row, 'FeeItem'), `${Number(row.PayIO) ? '退费' : '实付'}:￥${row.PayMoney ?? 0}`),
    ),
    open: openItemSheet,
  }),
}

/** What staff brought in, and the records behind it. */
export const AchievementStatics = {
  page_statistics: {
    title: '员工业绩',
    DicTypeName: 'AchievementStaticsChoice',
    filter_default: 'AchievementStaticsChoice',
    listApiname: 'AchievementStatics',
    filterPage_title: '员工业绩查询',
    fliterlist: [type, days()],
    // Items are looked at for the month so far.
    itemsOf: (chosen) => (chosen === 3 ? [type, days('0-1')] : undefined),
  },

  AchFee_list: {
    ...opens,
    title: '业绩明细',
    defaultMsg: '无业绩明细',
    listApiname: 'FeeList',
    listfliter: { PayFlag: 3 },
    prepare: staffSheet,
    draw: (row, show) => lines(
      line([`${field(row, 'PatientName') || '散客'} `, small(show.getdate(row.Createtime))], `${field(row, 'PayIO_Name')} ${field(row, 'dynamic')}`),
      line(small(field(row, 'dynamic2'))),
    ),
    open: openSheet,
  },

  AchFeeDetail_list: {
    title: '项目明细',
    defaultMsg: '无项目明细',
    listApiname: 'FeeDetailList',
    prepare: staffItem,
    draw: (row, show) => lines(
      line([`${field(row, 'PatientName') || '散客'} `, small(show.getdate(row.Createtime))], aside(field(row, 'dynamic2'))),
      line(show.ellipsis_small(row.FeeItem), field(row, 'dynamic')),
    ),
  },

  AchPrepay_list: {
    ...opens,
    title: '预付费销售',
    defaultMsg: '无预付费销售',
    listApiname: 'PrepaySaleList',
    prepare: staffPrepaidSale,
    draw: (row, show) => lines(
      line(field(row, 'CustomerName'), `${field(row, 'PrepayIO_Name')}：￥${row.OriginalPrepayMoney ?? 0}`),
      line(small(show.getdate(row.Createtime)), small(field(row, 'dynamic'))),
    ),
    nextstep: { steptemplate: 'app/otherlogics/PrepaySale_info' },
  },

  AchPrefer_list: {
    ...opens,
    title: '优惠卡销售',
    defaultMsg: '无优惠卡销售',
    listApiname: 'PreferList',
    prepare: staffCardSale,
    draw: (row, show) => lines(
      line(field(row, 'dynamic2'), field(row, 'dynamic')),
      line(small(show.getdate(row.Createtime)), small(field(row, 'dynamic3'))),
    ),
    nextstep: { steptemplate: 'app/otherlogics/preferInfo' },
  },

  detail_3_list: itemsOfTechnician,
} satisfies Area

/** What assistants earned points for. */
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
    draw: (row, show) => lines(
      line(show.getdate(row.Createtime), aside(`技师：${field(row, 'User')}`)),
      line(`积分:${row.PerformanceValue ?? 0}，金额:￥${formatPrice(Number(row.PointsFee ?? 0))}`),
    ),
  },
} satisfies Area
