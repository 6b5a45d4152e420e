import type { Session } from '../core/session'
import type { ConditionText } from '../lib/condition-text'
import type { OperationName, Fliter, Params } from '../records/catalogue'
import type { FilterItem } from './filter-types'
import type { OpenRequest, Row, RowContent } from './row-types'

/** A list with functions for its rows, footer, parameters and add button. */
export interface ComponentStep {
  title: string
  listApiname: OperationName
  /** False: loads all rows at once. */
  isHasPading?: boolean
  rows?: number
  /** The search conditions. */
  fliterOption?: { title?: string; itemlist?: readonly FilterItem[]; openopt?: OpenRequest }

  /** Parameters of every request, unless `listDefaultFun` sets them. */
  listDefault?: Params
  /** The initial conditions, unless `listFilterFun` sets them. */
  listFilter?: Params

  /** Delays the list until `next` is called. */
  initBeforeDo?(next: () => void): void
  listFilterMsgFun?(page: ComponentPage): ConditionText[]
  listDefaultFun?(page: ComponentPage): Params
  listFilterFun?(page: ComponentPage): Params
  /** Replaces the filter panel's answer. */
  dofilter_AfterFun?(answer: FilterAnswer, page: ComponentPage): { listSearch: Params; listFilterMsg: ConditionText[] }
  /** Prepares received rows. */
  handleList?(rows: Row[], page: ComponentPage): Row[]
  createListComponent?(page: ComponentPage): ListComponent
  /** The footer's text before the first reply. */
  createFooterComponent?(page: ComponentPage): string
  /** The footer's text after a reply. By default it doesn't change. */
  setFooterContent?(reply: Record<string, unknown>, page: ComponentPage): string | undefined
  /** The page that the add button opens. */
  toAddFun?(page: ComponentPage): OpenRequest | undefined
}

export interface ListComponent {
  content(row: Row): RowContent
  /** The page that a tap opens. */
  open?(row: Row): OpenRequest | undefined
}

/** The page's state, which the step's functions can read. */
export interface ComponentPage {
  /** The page's parameters. Add a line for further ones that a function needs. */
  extras: {
    pageTitle?: string
    fliter?: Fliter
    /** Parameters of every request, if the step uses them. */
    pagefliter?: Params
    /** The texts of the initial conditions. */
    listFilterMsg?: ConditionText[]
  }
  session: Session
  /** All loaded rows. */
  list: readonly Row[]
  /** 0: initial list, 1: loading a search, 2: search result. */
  searchStatus: 0 | 1 | 2
  listSearch: Params
  listFilterMsg: ConditionText[]
}

/** The answer of a filter panel. */
export interface FilterAnswer {
  fliters: Params
  flitersMsg_List: ConditionText[]
  flitersAll: Record<string, { value: unknown; text: string }>
  /** The panel's data, which opens it with the same conditions again. */
  entered?: Record<string, unknown>
}
