/*
 * Turns a list's step, the opener's parameters and the user into everything that a list screen
 * shows or requests. No filter is stored here: the screen starts with `initialFilter`, replaces it
 * with the result of `choose` or `answered`, and passes the current one to the functions for
 * title, request, rows, footer and further pages. Buttons, note and layout don't depend on the
 * filter and are computed once.
 */
import type { FilterAnswer } from '../config/component-types'
import type { ListContext, ListExtras, ListFilter, ListReply } from '../config/list-types'
import type { Row } from '../config/row-types'
import { byOperation } from '../config/rows/by-operation'
import type { Step } from '../config/types'
import type { Session } from '../core/session'
import type { Choice } from '../lib/pickers'
import { answeredFilter, chosenFilter, defaultFilter, filterChoices, headerNote, listParams } from './list-request'
import { mayUse } from './may-use'
import { addPage, filterPage, routePage, rowPage } from './route'
import { newRows, rowLayout } from './row-layout'
import { stepOf, type Shown } from './step'

export type ListPageExtras = ListExtras & Shown

/** The state of a configured list, derived from its step, parameters and user. */
export function listPage(extras: ListPageExtras, session: Session) {
  const step = stepOf(extras)
  // `||` rather than `??`, so that an empty `pagetitle` also falls back to the step's title.
  const title = extras.pagetitle || step.title || ''
  const context = (filter: ListFilter) => ({ extras, session, filter })
  // Falsy if the step names no operation or the operation has no entry, hence the optional
  // chaining below.
  const ofOperation = step.listApiname && byOperation[step.listApiname]

  return {
    step,
    note: headerNote(step, extras),
    buttons: {
      add: mayUse(step, 'btn_add', session),
      setting: mayUse(step, 'info_edit', session),
      search: Boolean(step.fliterlist),
      task: Boolean(step.taskstep),
    },
    /** Choices that the search button offers directly, without the filter panel. */
    choices: filterChoices(step, session),
    choose: (choice: Choice) => chosenFilter(choice, step),
    initialFilter: () => defaultFilter(step, session),
    answered: (answer: FilterAnswer) => answeredFilter(answer, step, session),
    // The inner `?? ''` keeps the word "undefined" out of the title if there is neither a suffix
    // nor a text for the conditions. For example, 日常记账 becomes 日常记账（本月） at first and 日常记账（支出）
    // after filtering by expenses.
    title: ({ chosen, fliters }: ListFilter) =>
      (!chosen && step.initialTitle) || title + ((chosen ? ofOperation?.filtered?.(fliters) : step.titleSuffix) ?? ''),
    // Counts texts instead of checking `chosen`, so a default filter that shows its texts also
    // gives 未搜到记录.
    empty: (filter: ListFilter) => (filter.texts.length ? '未搜到记录' : (step.defaultMsg ?? '暂无当前记录')),
    params: (filter: ListFilter) => listParams(step, context(filter)),
    // `...step` comes last, so a step's own `prepare` replaces the operation's. The operation's
    // fields are laid over a copy of the row and win over fields of the same name.
    received: (rows: readonly Row[], filter: ListFilter) => readyRows(rows, { prepare: ofOperation?.row && ((row) => ({ ...row, ...ofOperation.row!(row) })), ...step }, context(filter)),
    footer(reply: ListReply, filter: ListFilter): string {
      // A step's own footer applies even without `footer_bar`.
      if (step.footer) return step.footer(reply, context(filter))
      // The suffix, such as （本月）, is dropped once a filter is chosen, because it describes only
      // the initial conditions.
      return (step.footer_bar && ofOperation?.footer?.(reply, filter.chosen ? '' : step.titleSuffix ?? '')) || ''
    },
    /** The guest whose total spending shows in the footer. */
    spender: step.tellsSpending ? extras.fliter?.PatientID : undefined,
    content: rowLayout(step, newRows, session),
    rowPage: (row: Row, filter: ListFilter) => rowPage(row, step, context(filter)),
    addPage: (filter: ListFilter) => addPage(step, context(filter)),
    // The settings and task pages start with an empty `fliter`; the list's conditions aren't
    // passed on.
    settingPage: () => routePage(step.setstep, { fliter: {} }),
    taskPage: () => routePage(step.taskstep, { fliter: {} }),
    filterPage: () => filterPage(step),
  }
}

export const spending = (patient: { TotalPayMoney?: number } | undefined): string => `累计消费：${patient?.TotalPayMoney || 0}`

/** Prepares received rows and removes those that aren't shown. */
export const readyRows = (rows: readonly Row[], { prepare }: Step, context: ListContext): Row[] =>
  (prepare ? rows.map((row) => prepare(row, context)).filter((row) => row !== undefined) : [...rows])
