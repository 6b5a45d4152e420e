/*
 * Describes three successive list pages about received goods: totals by class, then by product,
 * then the single receipts. Each page passes its conditions and their texts to the next in
 * `extras`, and the next one uses them as its own filter, so a condition selected on the first
 * page has to be handed on by the second to reach the third. The footers show totals of the
 * server, except on the second page, which adds up its rows.
 */
import { conditionText } from '../../lib/condition-text'
import { dayOf, get_currentDate } from '../../lib/dates'
import { accMul, accSub, add_sum, formatDecimal, NumberDiv } from '../../lib/money'
import { isVoid } from '../../records/goods-receipt'
import type { ComponentStep } from '../component-types'
import { choiceFilter, daysFilter } from '../filters'
import { amount, aside, field, line, lines, small } from '../row-text'
import type { Row } from '../row-types'
import { fromPurchase } from '../rows/stock'
import type { Area } from '../types'

const list = 'app/comm-list/comm-list'
/**
 * Besides labelling the picker, this text is searched for when the conditions are handed on, so
 * both places have to use the same constant.
 */
const allClasses = '全部类别'
/**
 * The first page passes this text on and the second removes it, because by then a product has been
 * selected.
 */
const allGoods = '所有项目'
/**
 * A function, so that the day is read at every use and not once when the module loads.
 */
const today = () => get_currentDate()

const goods = (row: Row) => [field(row, 'ProductID_Name'), small(`(${field(row, 'style')}/${field(row, 'SaleUnit')})`)]

/** Removes the rounding errors of binary sums. */
const cut = (money: number | string) => Number(formatDecimal(money, 2))

/** The cost of the listed receipts and their value at sales prices. */
function profit(rows: readonly Row[]): string {
  // TotalPrice1 is the cost of a whole row, while the sales value is quantity times price. A row
  // with Num1 10, InPrice 8 and TotalPrice1 50 gives a cost of 50, sales of 80 and a profit of 30.
  const cost = rows.reduce((sum, row) => add_sum(sum, amount(row, 'TotalPrice1')), 0)
  const sales = rows.reduce((sum, row) => add_sum(sum, accMul(amount(row, 'Num1'), amount(row, 'InPrice'))), 0)
  return `合计金额：${cut(cost)}， 毛利合计：${cut(accSub(sales, cost))}`
}

/** The parameters that each page passes to the next: its own, or its search conditions. */
const behind = {
  isHasPading: true,
  rows: 15,
  listFilterMsgFun: ({ extras }) => extras.listFilterMsg ?? [],
  listFilterFun: ({ extras }) => extras.fliter ?? {},
} as const satisfies Partial<ComponentStep>

/** Goods received, by class, by product and by receipt. */
export const StorageStatics = {
  ProductType_Statics: {
    title: '入库统计',
    listApiname: 'InStorageStatics1',
    isHasPading: true,
    rows: 15,
    fliterOption: {
      title: '入库统计查询',
      itemlist: [
        {
          label: '库存类别-项目',
          FieldName: 'ProductID',
          FilterType: 'datapicker',
          layer: 2,
          dic_type: 'Apidatalevel',
          dic_name: 'StockList',
          dic_field: 'ProductName',
          levelfield: [{ valuefield: 'ProductTypeID', namefield: 'ProductTypeName', label: '类型' }, { valuefield: 'ProductID', namefield: 'ProductID_Name', label: '产品' }],
          levelparam: [
            { field: 'ProductTypeID', fieldname: 'ProductTypeID_Name', defaultvalue: -1, defaulttext: allClasses, refer: true },
            { field: 'ProductID', fieldname: 'ProductID_Name', refer: true },
          ],
          selectall: true,
          layerTopAll: true,
          selectall_text: allClasses,
        },
        choiceFilter('入库人', 'CreateUser', '所有人', { dic_type: 'CustomDic', dic_name: 'GetUserList' }),
        daysFilter('查询时间', 'Createtime'),
      ],
    },
    // Has to describe the same range as `listFilterFun` below, since this is the text and that is
    // the condition sent.
    listFilterMsgFun: () => [`${today()} 至 ${today()}`, { all: '所有类别' }, { all: allGoods }, { all: '所有入库人' }],
    listDefaultFun: ({ session }) => ({ OrgID: session.orgID }),
    listFilterFun: () => ({ Createtime: `${today()} - ${today()}` }),
    createListComponent: (here) => ({
      content: (row) => lines(line(field(row, 'ProductTypeName'), `累计金额:${row.TotalPrice ?? 0}`)),
      // The class always comes from the tapped row, which is narrower than or equal to the one
      // searched for.
      open({ ProductTypeID, ProductTypeName }) {
        // Read on tapping, so that the conditions are those of the latest search.
        const { searchStatus, listSearch, listFilterMsg } = here
        // Without a search the next page gets -1 for product and person, and today. After one,
        // only conditions that are undefined fall back: a search for person 5 alone keeps 5 and
        // still sends -1 as the product.
        const { ProductID = -1, CreateUser = -1, Createtime = `${today()} - ${today()}` } = searchStatus ? listSearch : {}
        return {
          url: list,
          extras: {
            screen: 'statistics.StorageStatics.Product_Statics',
            pageTitle: `${ProductTypeName ?? ''}入库明细`,
            fliter: { ProductTypeID, ProductID, CreateUser, Createtime },
            listFilterMsg: searchStatus ? listFilterMsg.filter((text) => conditionText(text) !== allClasses) : [`${today()} 至 ${today()}`, { all: allGoods }, { all: '所有人' }],
          },
        }
      },
    }),
    createFooterComponent: () => '合计金额：0',
    setFooterContent: ({ AllTotalMoney }) => `合计金额：${AllTotalMoney || 0}`,
  },

  Product_Statics: {
    ...behind,
    title: '入库明细',
    listApiname: 'InStorageList',
    // The third page uses the same operation without IsStatics. With it, rows carry Num1, Count1
    // and TotalPrice1; there, the quantity is read from Num.
    listDefaultFun: ({ session }) => ({ OrgID: session.orgID, InStatus: 1, IsStatics: 1, sidx: 'id', sord: 'desc' }),
    // The average price is the row's total divided by its quantity: 50 for 10 pieces is 5.
    createListComponent: ({ extras }) => ({
      content: (row) => lines(
        line(goods(row), `累计数量:${row.Num1 ?? 0}`),
        line(`累计次数:${row.Count1 ?? 0}`, `平均单价${NumberDiv(amount(row, 'TotalPrice1'), amount(row, 'Num1'), 2, true)}/售价${row.InPrice ?? 0}`),
      ),
      // Person and time aren't in the row, so they are taken over from this page's own conditions;
      // without them the receipts would cover more than the totals above.
      open: ({ ProductTypeID, ProductID, ProductID_Name }) => ({
        url: list,
        extras: {
          screen: 'statistics.StorageStatics.Product_list',
          pageTitle: `${ProductID_Name ?? ''}入库记录`,
          fliter: { ProductTypeID, ProductID, CreateUser: extras.fliter?.CreateUser, Createtime: extras.fliter?.Createtime },
          listFilterMsg: extras.listFilterMsg?.filter((text) => conditionText(text) !== allGoods) ?? [],
        },
      }),
    }),
    // Gives the same text with zeros until the first reply.
    createFooterComponent: () => profit([]),
    // Ignores the reply and works from the rows, because the profit needs the quantity and price
    // of each.
    setFooterContent: (_reply, { list }) => profit(list),
  },

  Product_list: {
    ...behind,
    title: '入库记录',
    listApiname: 'InStorageList',
    listDefaultFun: ({ session }) => ({ OrgID: session.orgID }),
    createListComponent: () => ({
      content: (row) => lines(
        line(goods(row), [`数量:${row.Num ?? 0}`, fromPurchase(row)]),
        line([isVoid(row) && small('【作废】', 'red'), dayOf(row.Createtime)], aside(`入库人:${field(row, 'CreateUser')}`)),
      ),
      // Only the ID is passed on, not the conditions of the list.
      open: ({ ID }) => ({ url: 'app/otherlogics/InStorage_info', extras: { fliter: { ID } } }),
    }),
    createFooterComponent: () => '合计记录数：0，合计金额：0',
    setFooterContent: ({ records, AllTotalMoney }) => `合计记录数：${records || 0}，合计金额：${AllTotalMoney || 0}`,
  },
} satisfies Area
