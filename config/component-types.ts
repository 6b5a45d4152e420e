import type { OperationName, Fliter, Params } from '../core/catalogue'
import type { Session } from '../core/session'
import type { FilterItem } from './filter-types'
import type { OpenRequest, Row, RowContent } from './row-types'

/** A list whose rows, footer, parameters and add button are functions. The page calls them at fixed points. */
export interface ComponentStep {
  title: string
  listApiname: OperationName
  /** Pages the list unless it is false. */
  isHasPading?: boolean
  rows?: number
  /** What the list is searched by. */
  fliterOption?: { title?: string; itemlist?: readonly FilterItem[]; openopt?: OpenRequest }

  /** Sent with every request, and only until the user filters, where no function says it. */
  listDefault?: Params
  listFilter?: Params

  /** The list waits until this calls back. */
  initBeforeDo?(next: () => void): void
  listFilterMsgFun?(page: ComponentPage): string[]
  listDefaultFun?(page: ComponentPage): Params
  listFilterFun?(page: ComponentPage): Params
  /** Takes the place of the filter panel's own answer. */
  dofilter_AfterFun?(answer: FilterAnswer, page: ComponentPage): { listSearch: Params; listFilterMsg: string[] }
  /** Makes newly arrived rows ready to be shown. */
  handleList?(rows: Row[], page: ComponentPage): Row[]
  createListComponent?(page: ComponentPage): ListComponent
  /** The footer's text before the first reply. */
  createFooterComponent?(page: ComponentPage): string
  /** The footer's text after a reply; without one it is the first. */
  setFooterContent?(reply: Record<string, unknown>, page: ComponentPage): string | undefined
  /** What the add button opens. */
  toAddFun?(page: ComponentPage): OpenRequest | undefined
}

export interface ListComponent {
  content(row: Row): RowContent
  /** What a tap opens. */
  open?(row: Row): OpenRequest | undefined
}

/** What the functions of a step may read of the page that calls them. */
export interface ComponentPage {
  /** The parameters that the page was opened with. What else a step's functions read gets a line of its own. */
  extras: {
    pageTitle?: string
    fliter?: Fliter
    /** Sent with every request, where the step does so. */
    pagefliter?: Params
    /** What tells the user the conditions that he came with. */
    listFilterMsg?: string[]
  }
  session: Session
  /** All rows on show. */
  list: readonly Row[]
  /** 0 the default list, 1 a search is loading, 2 its result is shown. */
  searchStatus: 0 | 1 | 2
  listSearch: Params
  listFilterMsg: string[]
}

/** What a filter panel answers. */
export interface FilterAnswer {
  fliters: Params
  flitersMsg_List: string[]
  flitersAll: Record<string, { value: unknown; text: string }>
}
