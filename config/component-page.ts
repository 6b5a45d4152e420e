/*
 * Drives a list page whose step is made of data and functions. `here` is the one state object that
 * these functions are given, and the methods keep the search and the loaded rows in it. A page
 * starts with `firstFilter`, sends `params`, and passes a reply through `received` and then
 * `footer`. `answered` begins the same round again with a filter panel's answer.
 */
import type { Params } from '../core/catalogue'
import type { ComponentPage, ComponentStep, FilterAnswer, ListComponent } from './component-types'
import { findStep } from './find-step'
import type { ListFilter } from './list-request'
import type { OpenRequest, Row } from './row-types'
import type { Session } from './session'
import type { Table } from './types'

export interface ComponentExtras extends Params {
  pagesetName: string
  stepname?: string
  /** Takes the place of the step's data; its functions stay. */
  pagesetting?: Partial<ComponentStep>
  pageTitle?: string
  callbackmethods?: string
}

const plainRows: ListComponent = {
  content: ({ name }) => ({ lines: [{ left: [{ text: String(name ?? '') }], right: [] }] }),
}

/** The list whose step brings functions. They are called with what the page knows at that moment. */
export function componentPage(extras: ComponentExtras, table: Table, session: Session) {
  const { pagesetName, stepname = 'page_list', pageTitle, pagesetting } = extras
  const step = { ...findStep({ pagesetName, stepname }, table), ...pagesetting } as ComponentStep
  const isPaged = step.isHasPading !== false
  // Changed in place and never replaced, because what the step's functions create may hold on to
  // this object.
  const here: ComponentPage = { extras, session, list: [], searchStatus: 0, listSearch: {}, listFilterMsg: [] }
  const rows = step.createListComponent?.(here) ?? plainRows

  return {
    here,
    step: { ...step, nopaging: !isPaged },
    title: pageTitle || step.title || '',
    firstFilter(): ListFilter {
      Object.assign(here, { searchStatus: 0, listSearch: {} })
      here.listFilterMsg = step.listFilterMsgFun?.(here) ?? here.listFilterMsg
      return { fliters: step.listFilterFun?.(here) ?? step.listFilter ?? {}, texts: here.listFilterMsg }
    },
    answered(answer: FilterAnswer): ListFilter {
      const { fliters: listSearch, flitersMsg_List: texts } = answer
      const asTold = { listSearch, listFilterMsg: texts.length ? texts : here.listFilterMsg }
      // `dofilter_AfterFun` runs before the assignment, so it still sees the previous search in
      // `here`, while the return below reads the new one. Without that function, an answer with no
      // texts keeps those shown before.
      Object.assign(here, { searchStatus: 1 }, step.dofilter_AfterFun?.(answer, here) ?? asTold)
      return { fliters: here.listSearch, texts: here.listFilterMsg, chosen: true }
    },
    /** All parameters: the operation's own defaults are not sent, and -1 is. */
    params: ({ fliters }: ListFilter): Params => ({
      ...(step.listDefaultFun?.(here) ?? step.listDefault),
      ...fliters,
      ...(!isPaged && { page: -1, rows: -1 }),
    }),
    received(arrived: readonly Row[]): Row[] {
      // 1 becomes 2 before `handleList` runs, later pages of a search stay at 2, and the initial
      // list stays at 0. An empty reply skips `handleList`; otherwise it gets a copy, which it can
      // sort in place.
      if (here.searchStatus) here.searchStatus = 2
      return arrived.length && step.handleList ? step.handleList([...arrived], here) : [...arrived]
    },
    empty: ({ chosen }: ListFilter) => (chosen ? '未搜到数据' : '未有数据'),
    firstFooter: step.isHasFooter ? step.createFooterComponent?.(here) : undefined,
    /** The footer after a reply; undefined leaves it as it was. */
    footer(reply: Record<string, unknown>, list: readonly Row[]): string | undefined {
      // Stored first, so that `setFooterContent` finds the current rows in `here`, and stored for
      // steps without a footer too.
      here.list = list
      return step.isHasFooter ? step.setFooterContent?.(reply, here) : undefined
    },
    content: rows.content,
    open: rows.open,
    openAdd: () => step.toAddFun?.(here),
    openFilter(): OpenRequest {
      const { openopt, ...fliterOption } = step.fliterOption ?? {}
      return openopt ?? { url: 'app/common/comm_filters', id: 'comm_filters', extras: { fliterOption } }
    },
  }
}
