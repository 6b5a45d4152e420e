/*
 * Turns a step of the configuration into the behaviour of a list page: its texts, buttons, request
 * parameters, row layout and the pages it opens. Step, opening parameters and session are bound
 * into one context that the returned functions share. The current filter is not kept here: the
 * caller gets one from `firstFilter`, `choose` or `answered` and passes it back to `title`,
 * `empty`, `params` and `open`. Buttons, note and layout are worked out once per call, so a change
 * of rights needs a new call.
 */
import type { PickerItem } from '../core/pickers'
import type { FilterAnswer } from './component-types'
import { findStep } from './find-step'
import type { ListContext, ListExtras } from './list-context'
import { answeredFilter, chosenFilter, defaultFilter, filterChoices, listParams, type ListFilter } from './list-request'
import { pageName } from './pages'
import { newRows, rowLayout } from './row-layout'
import { openRow, withQuery } from './row-route'
import { footerPatient, processRows, readFooter, type ListReply } from './row-rules'
import type { OpenRequest, Row } from './row-types'
import { mayUse, type Session } from './session'
import type { Area, Route, Step, Table } from './types'

/** The configured list page: everything that its step, its parameters and its user decide. */
export function listPage(extras: ListExtras, table: Table, session: Session) {
  // An unknown pagesetName gives an empty area, so later lookups of a step yield undefined instead
  // of throwing.
  const area: Area = table[extras.pagesetName] ?? {}
  // The name page_list replaces the opener's stepname for this search alone. The context keeps the
  // original extras, because the request parameters still depend on that stepname, as with
  // PayList_patient.
  const step = findStep({ ...extras, stepname: 'page_list' }, table)
  const context: ListContext = { step, extras, session }
  const title = extras.pagetitle || step.title || ''

  return {
    step,
    note: headerNote(context),
    buttons: {
      open: mayUse(step, 'list_tap', session),
      add: mayUse(step, 'btn_add', session),
      setting: mayUse(step, 'info_edit', session),
      search: Boolean(step.btn_seach),
      task: Boolean(step.btn_task),
    },
    /** Choices that the search button offers on the page, in place of the filter panel. */
    choices: filterChoices(context),
    choose: (choice: PickerItem) => chosenFilter(choice, context),
    firstFilter: () => defaultFilter(context),
    answered: (answer: FilterAnswer) => answeredFilter(answer, context),
    /** What stands in the header. A filtered list may say what it was filtered by. */
    title: (filter: ListFilter) => title + (filter.chosen ? direction(filter, step) : (step.titleSuffix ?? '')),
    // Goes by the texts, not by `chosen`: a default filter that shows its texts also reports that
    // nothing was found.
    empty: (filter: ListFilter) => (filter.texts.length ? '未搜到记录' : (step.defaultMsg ?? '暂无当前记录')),
    params: (filter: ListFilter) => listParams(filter, context),
    received: (rows: readonly Row[]) => processRows(rows, context),
    footer: (reply: ListReply) => readFooter(reply, context),
    /** The guest whose spending stands in the footer. */
    spender: footerPatient(context),
    content: rowLayout(step, newRows, session),
    open: (row: Row, filter: ListFilter) => openRow(row, context, area, filter),
    // The caller says whether the list has rows, since the page doesn't store what it received.
    openAdd: (hasRows: boolean) => openAdd(context, area, hasRows),
    openSetting: () => step.setstep && openStep(step.setstep, context, area),
    // The suffix gives the task page an id different from the one openSetting would produce for
    // the same template.
    openTasks: () => step.taskstep && openStep(step.taskstep, context, area, 'new'),
    openFilter: () => filterPanel(step),
    /** Whoever opened these lists reloads when they are left. */
    reloadsOpener: ['CasePatient', 'Customer', 'User_manage', 'Roleset'].includes(extras.pagesetName),
  }
}

/** The book of accounts shows one direction at a time. */
function direction({ fliters }: ListFilter, { listApiname }: Step): string {
  // Other lists get no direction, so once the user has filtered them their title stands without
  // any suffix.
  if (listApiname !== 'KeepAccountsList') return ''
  // The flag may be a number or a string, as both become the same key. A missing flag or -1
  // matches neither entry and adds nothing.
  return { 1: '（支出）', 0: '（收入）' }[String(fliters.InComeOrExpensesFlag)] ?? ''
}

/**
 * No-break spaces alternate with plain ones so that the gap keeps its width where HTML would
 * collapse ordinary spaces.
 */
const gap = ' \u00a0 \u00a0 \u00a0'

/** The line above a list: whose records these are. */
function headerNote({ step, extras }: ListContext): string {
  // A guest comes before a member, and a member before the configured line. The first one present
  // decides, even if its fields are empty.
  const guest = extras.PatientNote ?? extras.PatientselectInfo
  if (guest) {
    const { PatientName = '', Sex_Name = '', Mobile = '', DocumentCode } = guest
    // Uses || so that an empty file number also reads 无, not just a missing one.
    return `${PatientName} ${Sex_Name} \u00a0 ${Mobile}${gap}档案号：${DocumentCode || '无'}`
  }
  const member = extras.Customer ?? extras.CustomerNote
  if (member) return `${member.CustomerName ?? ''}  ${member.Mobile ?? ''}${gap}会员号：${member.CustomerCode || '无'}`
  // The configuration writes the gap as an HTML entity; it is replaced by the character itself so
  // that the line can be shown as plain text.
  return (extras.titlenav ?? step.titlenav ?? '').replaceAll('&nbsp;', '\u00a0')
}

/** The general filter panel on a step's filter items. */
export const filterPanel = ({ title = '', filterPage_title = `查询${title}`, fliterlist = [] }: Step): OpenRequest => ({
  url: 'app/common/comm_filters',
  id: 'comm_filters',
  extras: { fliterOption: { title: filterPage_title, itemlist: fliterlist, callback: 'downLoad()' } },
})

/**
 * Such a target is the general list page again, so it has to be handed the step that it should
 * show.
 */
const isList = (route: Route) => route.steptemplate === 'app/commless/comm_List'

/**
 * Gives undefined where there is no page to open: without a template, or where the step is marked
 * Inlayer.
 */
function openAdd({ step, extras }: ListContext, area: Area, hasRows: boolean): OpenRequest | undefined {
  const { addstep } = step
  if (!addstep?.steptemplate || addstep.Inlayer) return undefined
  // The add step may name another pagesetName for the page it opens, but a list target is still
  // looked up in the current area.
  const { stepname = '', steptemplate, urlParam = '', pagesetName = extras.pagesetName, hiddenfliter = {} } = addstep
  // An empty object must not count as a filter, or it would keep hiddenfliter from being used.
  const hasFilter = Object.keys(extras.fliter ?? {}).length > 0
  const { titlenav, PatientNote, CustomerNote } = extras
  // A list target starts unfiltered with its own step. Other pages get the opener's filter or
  // hiddenfliter, one or the other and never merged: { PatientID: 9 } replaces { PatientID: 1 }
  // whole.
  const target = isList(addstep)
    ? { fliter: {}, pagesetting: area[stepname] }
    : { fliter: hasFilter ? extras.fliter : hiddenfliter, titlenav, PatientNote, CustomerNote }
  // extras_param is spread last, so the opener can override any value set before it, pagesetName
  // and stepname included.
  return {
    url: withQuery(steptemplate, urlParam),
    id: isList(addstep) ? 'comm_List_new' : stepname,
    extras: {
      ...target,
      pagesetName,
      stepname,
      ...(stepname === 'patientVisit_New' && { isServiceList: hasRows }),
      ...extras.extras_param,
    },
  }
}

/**
 * Unlike openAdd, this passes an empty filter: the setting and task pages don't inherit what the
 * list was opened for.
 */
function openStep(route: Route, { extras }: ListContext, area: Area, suffix = ''): OpenRequest | undefined {
  const { steptemplate, stepname = '', urlParam = '' } = route
  if (!steptemplate) return undefined
  return {
    url: withQuery(steptemplate, urlParam),
    id: pageName(steptemplate) + suffix,
    extras: {
      fliter: {},
      pagesetName: extras.pagesetName,
      stepname,
      pagesetting: isList(route) ? area[stepname] : undefined,
    },
  }
}
