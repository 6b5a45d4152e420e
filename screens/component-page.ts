/*
 * Turns a step and its optional functions into the operations of a list page. Opening or searching
 * yields a filter, params adds the step's defaults to it for the request, and the filter's own
 * values win. One state object, which the step's functions receive, links these calls.
 */
import type { ComponentPage, ComponentStep, FilterAnswer, ListComponent } from '../config/component-types'
import type { ListFilter } from '../config/list-types'
import { field, line, lines } from '../config/row-text'
import type { OpenRequest, Row } from '../config/row-types'
import type { Session } from '../core/session'
import type { Params } from '../records/catalogue'
import { stepOf, type Shown } from './step'

export type ComponentExtras = Shown<ComponentStep> & ComponentPage['extras']

const plainRows: ListComponent = { content: (row) => lines(line(field(row, 'name'))) }

/** A list whose step contains functions. They receive the page's current state. */
export function componentPage(extras: ComponentExtras, session: Session) {
  const step = stepOf<ComponentStep>(extras)
  const isPaged = step.isHasPading !== false
  // Rows built from this object keep a reference to it, so later changes must be made in place. A
  // new object would leave them with old conditions.
  const here: ComponentPage = { extras, session, list: [], searchStatus: 0, listSearch: {}, listFilterMsg: [] }
  const rows = step.createListComponent?.(here) ?? plainRows

  return {
    here,
    step: { ...step, nopaging: !isPaged },
    title: extras.pageTitle || step.title || '',
    initialFilter(): ListFilter {
      Object.assign(here, { searchStatus: 0, listSearch: {} })
      // The search is cleared first, so this function and the one for the filter see a fresh
      // state. The latter also sees the new texts.
      here.listFilterMsg = step.listFilterMsgFun?.(here) ?? []
      return { fliters: step.listFilterFun?.(here) ?? step.listFilter ?? {}, texts: here.listFilterMsg }
    },
    answered(answer: FilterAnswer): ListFilter {
      const { fliters: listSearch, flitersMsg_List: texts } = answer
      // The step's function runs before the state changes, so it can still compare the answer with
      // the previous search.
      const search = step.dofilter_AfterFun?.(answer, here) ?? { listSearch, listFilterMsg: texts.length ? texts : here.listFilterMsg }
      Object.assign(here, { searchStatus: 1, ...search })
      return { fliters: here.listSearch, texts: here.listFilterMsg, chosen: true }
    },
    /** The complete parameters: the operation's defaults aren't added, and -1 is sent. */
    params: ({ fliters }: ListFilter): Params => ({
      ...(step.listDefaultFun?.(here) ?? step.listDefault),
      ...fliters,
      ...(!isPaged && { page: -1, rows: -1 }),
    }),
    received(arrived: readonly Row[]): Row[] {
      // The status goes from 1 to 2 when rows arrive after a search, and stays 0 without one.
      if (here.searchStatus) here.searchStatus = 2
      // The function gets a copy that it may reorder freely, and isn't called for an empty reply.
      return arrived.length && step.handleList ? step.handleList([...arrived], here) : [...arrived]
    },
    empty: ({ chosen }: ListFilter) => (chosen ? '未搜到数据' : '未有数据'),
    /** The footer's text before and after the reply. */
    footer(reply: Record<string, unknown> | undefined, list: readonly Row[]): string | undefined {
      // The rows shown go into a copy, as the shared state's own list stays empty. Null or
      // undefined leads to the second function, but an empty text is kept.
      return (reply && step.setFooterContent?.(reply, { ...here, list })) ?? step.createFooterComponent?.(here)
    },
    content: rows.content,
    rowPage: rows.open,
    addPage: () => step.toAddFun?.(here),
    filterPage(): OpenRequest {
      const { openopt, ...fliterOption } = step.fliterOption ?? {}
      // A step with its own request to open ignores the other filter options.
      return openopt ?? { url: 'app/common/comm_filters', extras: { fliterOption } }
    },
  }
}
