/*
 * Configures three statistics of goods, for receipts, issues to employees and sales, each with a
 * list of the records behind a figure. Tapping a row calls one of the `OfProduct` functions with
 * the row and the list's context, and gets the title and the filter of the second list. `inFilter`
 * takes the period from the current filter, or today if none is set. The name passed to it has to
 * be the one that the screen's own `fliterlist` uses: `Createtime`, `OutputTime` or `PayTime`.
 */
import { dayOf, get_currentDate } from '../../lib/dates'
import { oneDay, spanText } from '../../records/day-span'
import { itemSheetPage } from '../../records/fee-access'
import type { Whose } from '../../records/patient-record'
import { choiceFilter, daysFilter } from '../filters'
import type { ListContext } from '../list-types'
import { aside, field, line, lines, small } from '../row-text'
import type { Row } from '../row-types'
import { stockTotal } from '../rows/stock'
import type { Area, Step } from '../types'

/**
 * This page serves several lists, so each route to it below names a `screen` as well.
 */
const list = 'app/commless/comm_List'

/**
 * Comes first in the three statistics, so a property that a screen sets itself would win over the
 * one from here.
 */
const figures = {
  footer: stockTotal,
} as const satisfies Step

// The row that was tapped opens the list behind it, for the period of the statistics.
const inFilter = ({ filter }: ListContext, name: string) => filter.fliters[name] ?? spanText(oneDay(get_currentDate()))

/**
 * Null or undefined parts become empty, which keeps the brackets and the slash in place: `【耗材 /
 * 手套】`, or `【 / 手套】` without a type.
 */
const product = (row: Row) => `【${row.ProductTypeName ?? ''} / ${row.Product_Name ?? ''}】`

/**
 * The title repeats the filter in words; `flatMap` drops the entries of `texts` that aren't
 * strings and puts the others in brackets. `StockID` falls back to `ProductID` on null or
 * undefined, but not on 0. `OutputType` stays undefined if no type was chosen. `OutputStatus` 2
 * has to equal the fixed filter of `OutStorage_statistics`, or the list would cover other records
 * than the figure.
 */
export const issuesOfProduct = (row: Row, context: ListContext) => ({
  titlenav: [product(row), ...context.filter.texts.flatMap((text) => (typeof text === 'string' ? `【${text}】` : []))] satisfies Whose,
  fliter: {
    ProductTypeID: row.ProductTypeID,
    StockID: row.StockID ?? row.ProductID,
    OutputType: context.filter.fliters.OutputType,
    OutputStatus: 2,
    OutputTime: inFilter(context, 'OutputTime'),
    StaticsFlag: 1,
  },
})

/**
 * The rows of sales call the goods `FeeTypeName` and `FeeItem`, so `product` can't build this
 * title. The period is shown in the title and sent in the filter through the same call, so the two
 * agree.
 */
const chargesOfProduct = (row: Row, context: ListContext) => ({
  titlenav: [`【${row.FeeTypeName ?? ''} / ${row.FeeItem ?? ''}】`, `【${inFilter(context, 'PayTime')}】`] satisfies Whose,
  fliter: { FeeItemID: row.FeeItemID, PayTime: inFilter(context, 'PayTime'), StaticsFlag: 4, ServeOrProduct: 1 },
})

/**
 * `InStatus` 1 repeats the fixed filter of `InStorage_statistics`, so that the list holds the same
 * receipts as the figure. Style and unit in the title tell apart products with the same name.
 */
const receiptsOfProduct = (row: Row, context: ListContext) => ({
  titlenav: [product(row), `【${row.Style ?? ''} / ${row.SaleUnit ?? ''}】`] satisfies Whose,
  fliter: { ProductID: row.ProductID, Createtime: inFilter(context, 'Createtime'), InStatus: 1 },
})

/** Received and issued goods by product, with the records behind each figure. */
export const StorageManage = {
  InStorage_statistics: {
    ...figures,
    title: '入库统计',
    initialTitle: '今日入库统计',
    defaultMsg: '无入库记录',
    listApiname: 'InStorageStatics',
    listfliter: { InStatus: 1 },
    DefaultFlag: 1,
    filterPage_title: '入库查询',
    fliterlist: [
      choiceFilter('库存类别', 'ProductTypeID', '全部类别', { dic_type: 'Apidata', dic_name: 'ProductTypeList', dic_field: 'ProductTypeName' }),
      daysFilter('入库时间', 'Createtime'),
    ],
    // The quantity is followed directly by its unit, as in `入库总数量: 20盒`. A total of null or
    // undefined reads `￥0`.
    draw: (row, { show }) => lines(
      line([`${field(row, 'Product_Name')} `, small(field(row, 'Style'))], aside(show.ellipsis_small(row.ProductTypeName))),
      line(`入库总数量: ${field(row, 'Num')}${field(row, 'SaleUnit')}`, `合计: ￥${row.TotalPrice ?? 0}`),
    ),
    nextstep: { steptemplate: list, screen: 'otherlogics.StorageManage.InStorageinfo_List', extras: receiptsOfProduct },
  },
  InStorageinfo_List: {
    title: '项目入库详情',
    defaultMsg: '无项目入库详情',
    listApiname: 'InStorageList',
    // Each row is a single receipt, so it has a day, a person and a state, which the figure by
    // product lacks.
    draw: (row) => lines(
      line(dayOf(row.Createtime), aside(`入库人: ${field(row, 'CreateUser')}`)),
      line([`数量: ${field(row, 'Num')}`, `  ￥${row.TotalPrice ?? 0}`], `状态: ${field(row, 'InStatus_Name')}`),
    ),
    nextstep: { steptemplate: 'app/otherlogics/InStorage_info' },
  },

  /** Issued to employees. */
  OutStorage_statistics: {
    ...figures,
    title: '领用出库',
    listApiname: 'OutStorateDetailStatics',
    listfliter: { OutputStatus: 2 },
    defliters: [{ field_key: 'OutputTime', field_value: 'currentDate', Date_segment: '1-1' }],
    isflitersMsg: true,
    filterPage_title: '领用出库查询',
    fliterlist: [
      choiceFilter('库存类别', 'ProductTypeID', '所有类别', {
        dic_type: 'Apidata', dic_name: 'ProductTypeList', dic_field: 'ProductTypeName', dic_filter: { IsValid: 1 },
      }),
      choiceFilter('出库类型', 'OutputType', '所有类型', { dic_name: 'OutputType' }),
      daysFilter('出库时间', 'OutputTime'),
    ],
    // `||` rather than `??` lets an empty text in `NumInFact` fall back to `Num` too.
    draw: (row) => lines(
      line([`${field(row, 'Product_Name')} `, small(field(row, 'Style'))]),
      line(`类别: ${field(row, 'ProductTypeName')}`, `数量: ${field(row, 'NumInFact') || field(row, 'Num')}`),
    ),
    nextstep: { steptemplate: list, screen: 'otherlogics.StorageManage.OutStorageDetail_List', extras: issuesOfProduct },
  },
  OutStorageDetail_List: {
    title: '领用出库详情',
    defaultMsg: '无项目出库详情',
    listApiname: 'OutStorageDetailList',
    // Two people appear here: the receiver on the first line and the one who issued the goods on
    // the second.
    draw: (row) => lines(
      line(dayOf(row.OutputTime), [small(`${field(row, 'OutputType_Name')} `), field(row, 'Receiver')]),
      line(`数量: ${field(row, 'NumInFact')}`, aside(`出库人: ${field(row, 'Outputer')}`)),
    ),
    nextstep: { steptemplate: 'app/otherlogics/OutStorageDetail_info' },
  },

  /** Sold to guests. */
  OutStorage_statistics2: {
    ...figures,
    title: '收费单出库',
    listApiname: 'FeeDetailStatics',
    defliters: [{ field_key: 'PayTime', field_value: 'currentDate', Date_segment: '1-1' }],
    isflitersMsg: true,
    filterPage_title: '销售出库查询',
    fliterlist: [
      choiceFilter('库存类别', 'FeeType', '所有可销售类别', {
        dic_type: 'Apidata', dic_name: 'ProductTypeList', dic_field: 'ProductTypeName', dic_filter: { CanSales: 1, IsValid: 1 },
      }),
      daysFilter('查询时间', 'PayTime'),
    ],
    // These rows come from `FeeDetailStatics` and have names of their own, such as `TotalNum` and
    // `TotalPayMoney`, so the drawing of the other statistics doesn't fit them.
    draw: (row, { show }) => lines(
      line(field(row, 'FeeItem'), aside(show.ellipsis_small(row.FeeTypeName))),
      line(`出库总数量: ${field(row, 'TotalNum')}`, `合计: ${row.TotalPayMoney ?? 0}`),
    ),
    nextstep: { steptemplate: list, screen: 'otherlogics.StorageManage.OutStorageFee_List', extras: chargesOfProduct },
  },
  OutStorageFee_List: {
    title: '销售出库详情',
    defaultMsg: '无出库详情',
    listApiname: 'FeeDetailList',
    draw: (row) => lines(
      line(dayOf(row.PayTime), field(row, 'PatientName')),
      line(`数量: ${field(row, 'Num')}`, aside(`收银人: ${field(row, 'Checker_Name')}`)),
    ),
    // When `itemSheetPage` gives null or undefined, the result is a text instead of a page, which
    // tells the user that they have no right to view it. Code that calls `open` has to handle
    // both.
    open: (row) => itemSheetPage(row) ?? '您无查看权限！',
  },
} satisfies Area
