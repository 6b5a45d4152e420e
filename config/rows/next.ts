/*
 * Builds the title and filter for the list that opens behind a figure of the stock statistics. The
 * row gives the product, and `inFilter` gives the period, so that the opened list covers the same
 * days as the figure.
 */
import { get_currentDate } from '../../core/dates'
import type { Whose } from '../../records/patient-record'
import type { ListContext } from '../list-types'
import type { Row } from '../row-types'

/** What lists behind a figure of the stock are opened with: the figure's row, in the period that the statistics show. */

const inFilter = ({ filter, session }: ListContext, name: string) => {
  // Without a period in the filter, a single day is used: on 2024-02-10 this gives '2024-02-10 -
  // 2024-02-10'. An empty string counts as present and is passed on.
  const today = get_currentDate(1, session.today)
  return filter.fliters[name] ?? `${today} - ${today}`
}

const product = (row: Row) => `【${row.ProductTypeName ?? ''} / ${row.Product_Name ?? ''}】`

/**
 * OutputType is copied unchanged, so a 0 stays a 0.
 */
export const issuesOfProduct = (row: Row, context: ListContext) => ({
  titlenav: [product(row), ...context.filter.texts.filter((text) => !/所有|全部/.test(text)).map((text) => `【${text}】`)] satisfies Whose,
  fliter: {
    ProductTypeID: row.ProductTypeID,
    StockID: row.StockID,
    OutputType: context.filter.fliters.OutputType,
    OutputStatus: 2,
    OutputTime: inFilter(context, 'OutputTime'),
    StaticsFlag: 1,
  },
})

/**
 * The title and the filter take the period from the same call, so they cannot disagree.
 */
export const chargesOfProduct = (row: Row, context: ListContext) => ({
  titlenav: [`【${row.FeeTypeName ?? ''} / ${row.FeeItem ?? ''}】`, `【${inFilter(context, 'PayTime')}】`] satisfies Whose,
  fliter: { FeeItemID: row.FeeItemID, PayTime: inFilter(context, 'PayTime'), StaticsFlag: 4, ServeOrProduct: 1 },
})

export const receiptsOfProduct = (row: Row, context: ListContext) => ({
  titlenav: [product(row), `【${row.Style ?? ''} / ${row.SaleUnit ?? ''}】`] satisfies Whose,
  fliter: { ProductID: row.ProductID, Createtime: inFilter(context, 'Createtime'), InStatus: 1 },
})
