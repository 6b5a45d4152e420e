/*
 * Builds what a list screen needs to load and show its rows: buttons, filter controls, request
 * parameters, prepared rows and links to other pages. The step is resolved once, and the returned
 * functions share it together with the session. The caller keeps the current filter: it takes the
 * first one from initialFilter, passes it to params for the request, and then to received, empty
 * and footer for the reply.
 */
import type { ListExtras, ListFilter, ListReply } from '../config/list-types'
import type { Row } from '../config/row-types'
import { byOperationBefore } from '../config/rows/by-operation'
import type { InlineControl } from '../config/types'
import type { Session } from '../core/session'
import { default_ListApi, dictionaryItems } from '../lib/pickers'
import type { Params } from '../records/catalogue'
import { readyRows } from './list-page'
import { mayUse } from './may-use'
import { filterPage, routePage, rowPage } from './route'
import { oldRows, rowLayout, signRows } from './row-layout'
import { stepOf, type Shown } from './step'

const isControl = (entry: unknown): entry is InlineControl => typeof entry === 'object'

/** The first version of the configured list. */
export function firstListPage(extras: ListExtras & Shown, session: Session) {
  const step = stepOf(extras)
  const { DefaultFlag, defliters = [], fliters = {} } = step
  // Plain entries are constants that go into the request. Objects describe controls and must not
  // be sent as values.
  const fixed = Object.fromEntries(Object.entries(fliters).filter(([, entry]) => !isControl(entry)))
  const context = (filter: ListFilter) => ({ extras, session, filter })
  const texts = step.listhandle && step.listApiname && byOperationBefore[step.listApiname]?.row

  return {
    step,
    title: step.title ?? '',
    buttons: {
      add: mayUse(step, 'btn_add', session),
      search: Boolean(step.fliterlist),
    },
    /** Search fields and pickers above the rows. */
    controls: Object.values(fliters)
      .filter(isControl)
      .map((control) => ({ ...control, choices: dictionaryItems(session.dictionary, control.dic_name ?? '') })),
    // With DefaultFlag the configured default filters are not evaluated at all.
    initialFilter(): ListFilter {
      if (DefaultFlag) return { fliters: { DefaultFlag: 1 }, texts: [] }
      const { pagefliter, flitersMsg_List } = default_ListApi(defliters, session)
      return { fliters: pagefliter, texts: flitersMsg_List }
    },
    empty: (filter: ListFilter) => (filter.texts.length ? '未搜到记录' : (step.defaultMsg ?? '暂无当前记录')),
    // The current filter wins over the constants, and -1 means no restriction. It is dropped only
    // after merging, so OrgID 7 in fixed and -1 in the filter send no OrgID.
    params: (filter: ListFilter): Params =>
      Object.fromEntries(Object.entries({ ...fixed, ...filter.fliters }).filter(([, value]) => value !== -1)),
    // The step is spread after prepare, so a setting of that name in the step would win.
    received: (rows: readonly Row[], filter: ListFilter) => signRows(readyRows(rows, { prepare: texts ? (row) => ({ ...row, ...texts(row) }) : undefined, ...step }, context(filter)), step.addSign),
    footer: (reply: ListReply, filter: ListFilter) =>
      step.footer?.(reply, context(filter)) ?? (step.footerbox ? step.footerbox.label + (reply.total || '接口无值') : ''),
    content: rowLayout(step, oldRows, session),
    rowPage: (row: Row, filter: ListFilter) => rowPage(row, step, context(filter)),
    addPage: () => (step.addstep?.Inlayer ? undefined : routePage(step.addstep)),
    filterPage: () => filterPage(step),
  }
}
