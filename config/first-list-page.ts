/*
 * Turns an area's `page_list` step into what a list screen needs: buttons, controls, request
 * parameters, drawn rows and the pages to open. The screen starts with `firstFilter`, passes the
 * filter to `params` for each request and the reply's rows through `received` before drawing them.
 * The filter stays with the caller and is handed in each time, so nothing here changes between
 * calls.
 */
import type { Params } from '../core/catalogue'
import { looseEq } from '../core/lists'
import { default_ListApi, dictionaryItems } from '../core/pickers'
import { findStep } from './find-step'
import { filterPanel } from './list-page'
import type { ListFilter } from './list-request'
import { pageName, type ModuleQuery, type PageAddress } from './pages'
import { oldRows, rowLayout, signRows } from './row-layout'
import { pick, withQuery } from './row-route'
import type { OpenRequest, Row } from './row-types'
import { mayUse, type Session } from './session'
import type { InlineControl, Step, Table } from './types'

/**
 * `fliters` holds fixed values and controls side by side, told apart by type alone. A fixed value
 * must therefore be a primitive: an array or null would land among the controls.
 */
const isControl = (entry: unknown): entry is InlineControl => typeof entry === 'object'

/** The first generation of the configured list. It always shows its area's `page_list`. */
export function firstListPage(pagesetName: string, table: Table, session: Session, urlParam: ModuleQuery = '') {
  const step = findStep({ pagesetName }, table)
  const { DefaultFlag, defliters = [], fliters = {}, footerbox } = step
  // These values go into each request. `params` spreads the chosen filter over them and then drops
  // whatever equals -1, so fixed { A: 1, B: 2 } with a chosen { B: -1 } sends just { A: 1 }.
  const fixed = Object.fromEntries(Object.entries(fliters).filter(([, entry]) => !isControl(entry)))

  return {
    step,
    title: step.title ?? '',
    buttons: {
      open: mayUse(step, 'list_tap', session),
      add: mayUse(step, 'btn_add', session),
      search: Boolean(step.btn_seach),
    },
    /** Search fields and pickers above the rows. */
    controls: Object.values(fliters)
      .filter(isControl)
      .map((control) => ({ ...control, choices: dictionaryItems(session.dictionary, control.dic_name ?? '') })),
    // With `DefaultFlag` the step's `defliters` are not used at all, and without texts an empty
    // list shows the step's own message.
    firstFilter(): ListFilter {
      if (DefaultFlag) return { fliters: { DefaultFlag: 1 }, texts: [] }
      const { pagefliter, flitersMsg_List } = default_ListApi(defliters, session)
      return { fliters: pagefliter, texts: flitersMsg_List }
    },
    empty: (filter: ListFilter) => (filter.texts.length ? '未搜到记录' : (step.defaultMsg ?? '暂无当前记录')),
    params: (filter: ListFilter): Params =>
      Object.fromEntries(Object.entries({ ...fixed, ...filter.fliters }).filter(([, value]) => !looseEq(value, -1))),
    // `handle` has to run first, so that the rows are signed with their added texts in place.
    received: (rows: readonly Row[]) => signRows(step.listhandle ? rows.map((row) => handle(row, step)) : rows, step.addSign),
    footer: (reply: { total?: unknown }) => footerbox && footerbox.label + (reply.total || '接口无值'),
    content: rowLayout(step, oldRows, session),
    open: (row: Row) => openRecord(row, step, pagesetName, urlParam),
    openAdd(): OpenRequest | undefined {
      const { steptemplate, stepname, Inlayer } = step.addstep ?? {}
      if (!steptemplate || Inlayer) return undefined
      return { url: withQuery(steptemplate, urlParam), id: pageName(steptemplate), extras: { pagesetName, stepname } }
    },
    openFilter: () => filterPanel(step),
  }
}

/**
 * Used when a step names no `nextstep`; its template also fills in for a `nextstep` without any
 * address.
 */
const recordPage = { stepname: 'page_info', steptemplate: 'app/common/comm_info' } as const

/** The windows of these pages are named after the page. */
function openRecord(row: Row, step: Step, pagesetName: string, urlParam: ModuleQuery): OpenRequest {
  const { steppath, steptemplate, stepname, title_field } = step.nextstep ?? { ...recordPage }
  // `steppath` wins over `steptemplate` and is opened without the module's query. In the extras,
  // the picked fields are spread after `fliter`, `pagesetName` and `stepname`, so a field of the
  // same name would replace them.
  const address: PageAddress = steppath ?? steptemplate ?? recordPage.steptemplate
  return {
    url: withQuery(address, steppath ? '' : urlParam),
    id: pageName(address),
    extras: {
      fliter: { ID: row.ID },
      pagesetName,
      stepname,
      ...pick(row, step.extras_fields),
      ...(title_field && { pagetitle: row[title_field] }),
    },
  }
}

/**
 * Adds two display texts to the rows of 'PrefertypeList' and leaves other lists' rows as they are.
 * With SaleMoney 100 and PreferValue 5, `dynamic2` reads 售价：￥100（5次）.
 */
function handle(row: Row, { listApiname }: Step): Row {
  if (listApiname !== 'PrefertypeList') return row
  const isUnlimited = looseEq(row.ExpiredDateFlag, 0) || row.ExpiredDateFlag === '否'
  // A missing or non-numeric `PreferValue` counts as used up, just like 0, since NaN is falsy as
  // well.
  const uses = Number(row.PreferValue) ? `（${row.PreferValue}次）` : '（次数已用尽）'
  return {
    ...row,
    dynamic: isUnlimited ? '无有效期限制' : `有效期至${row.ExpiredDate ?? ''}`,
    dynamic2: `售价：￥${row.SaleMoney ?? 0}${uses}`,
  }
}
