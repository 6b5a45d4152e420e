import type { Params } from '../core/catalogue'
import { isGiven } from '../core/lists'
import { add_sum, type Amount } from '../core/money'
import { findStep } from './find-step'
import type { FormItem } from './form-types'
import type { ListFilter } from './list-request'
import { pageName, type ModuleQuery } from './pages'
import { childRows, rowLayout, signRows } from './row-layout'
import { withQuery } from './row-route'
import type { OpenRequest, Row } from './row-types'
import { mayUse, type Session } from './session'
import type { Step, Table } from './types'
import { isOn } from './values'

export interface MasterExtras {
  pagesetName: string
  stepname: string
  pagesetting?: Step
  /** `ID` is the master's. Everything here is sent with the children's request too. */
  fliter?: Params
  callbackmethods?: string
  /** "REGISTER": the charge category of registrations, whose screens ask for less. */
  DepartmentCode?: string
  /** The category that a sub-category belongs to. */
  DepartmentID?: unknown
}

/** A record with the list of what belongs to it. */
export function masterPage(extras: MasterExtras, table: Table, session: Session, urlParam: ModuleQuery = '') {
  const { pagesetName, stepname, fliter = {}, DepartmentCode, DepartmentID } = extras
  const area = table[pagesetName] ?? {}
  const step = findStep(extras, table)
  const { setstep = {}, listfliter_field } = step
  const isChargeItems = pagesetName === 'Department' && stepname === 'TinfoAndSlist'
  const isRegistration = pagesetName === 'Department' && DepartmentCode === 'REGISTER'
  const ofMaster = listfliter_field ? { [listfliter_field]: fliter.ID } : {}

  /** What a page opened from here also gets: for registrations, a shorter step. */
  function shortened(target: string | undefined, title: string, isForm: boolean) {
    if (!isRegistration || !target) return {}
    return { DepartmentCode, pagesetting: forRegistrations((area[target] ?? {}) as Step, title, isForm) }
  }

  return {
    step,
    title: step.title ?? '',
    startsFolded: isChargeItems,
    buttons: {
      edit: mayUse(step, 'info_edit', session),
      delete: mayUse(step, 'btn_del', session),
      add: mayUse(step, 'btn_add', session),
      open: mayUse(step, 'list_tap', session),
    },
    header: (record?: Row) => masterHeader(step, record),
    params: (filter: ListFilter): Params => ({
      ...fliter,
      ...filter.fliters,
      ...ofMaster,
      ...(isChargeItems && step.listApiname === 'ServiceList' && { DepartmentID }),
    }),
    received: (rows: readonly Row[]) => signRows(rows, step.addSign),
    content: rowLayout(step, childRows, session),

    open(row: Row): OpenRequest {
      const { nextstep: next = {} } = step
      const { steptemplate = 'app/common/comm_info', stepname: target = 'page_info', title_field } = next
      return {
        url: withQuery(steptemplate, urlParam),
        id: pageName(steptemplate) + (steptemplate === 'app/common/comm_listwithinfo' ? '_new' : ''),
        extras: {
          fliter: { ID: row.ID },
          pagesetName,
          stepname: target,
          pagetitle: title_field && row[title_field],
          ...(pagesetName === 'Department' && stepname === 'infotypesetting' && { DepartmentID: fliter.ID }),
          ...shortened(target, '挂号收费项目', false),
        },
      }
    },

    openAdd(): OpenRequest | undefined {
      const { steptemplate, stepname: target } = step.addstep ?? {}
      if (!steptemplate || !target) return undefined
      return {
        url: withQuery(steptemplate, urlParam),
        id: pageName(steptemplate),
        extras: { pagesetName, stepname: target, hiddenItem: ofMaster, ...shortened(target, '挂号收费类别', true) },
      }
    },

    openEdit: () => openMaster(step, extras, urlParam, shortened(setstep.stepname, '挂号类别设置', true)),

    emptyName: '请输入内容！',
    /** What the prompt that renames the master sends. The server stores the order anew each time. */
    renameParams: (text: string, record?: Row): Params => ({
      [String(setstep.field_value)]: text,
      ID: fliter.ID,
      OrderNumber: record?.OrderNumber || '0',
    }),
  }
}

/** The page that edits the master; none where a prompt does. */
export function openMaster(
  { setstep = {} }: Step,
  { fliter = {}, pagesetName }: Pick<MasterExtras, 'fliter' | 'pagesetName'>,
  urlParam: ModuleQuery,
  more: Record<string, unknown> = {},
): OpenRequest | undefined {
  const { steptemplate, stepname, Inlayer } = setstep
  if (!steptemplate || Inlayer) return undefined
  return {
    url: withQuery(steptemplate, urlParam),
    id: pageName(steptemplate),
    extras: { reloaddo: 'vm.loadinfo()', deletedo: 'goback()', fliter, pagesetName, stepname, ...more },
  }
}

export interface MasterHeader {
  title: string
  right: string
  /** The lines under the title, with the values they show. */
  details: FormItem[]
  data: Record<string, unknown>
  /** A built-in master keeps its name and can't be deleted. */
  isFixed: boolean
}

/** The master's card. Without a record it names what the list shows. */
export function masterHeader(step: Step, record?: Row, shorten = childRows.filters.ellipsis): MasterHeader {
  const { setstep = {}, infotitle_right: right = '', form_item = [], getinfoApiname, infoAction } = step
  const header = { right, details: [], data: {}, isFixed: false }
  if (!getinfoApiname) return { ...header, title: setstep.infotitle ?? '' }
  if (!record) return { ...header, title: step.title ?? '' }

  const title = shorten(record[String(setstep.field_value)])
  const isFixed = infoAction === 'BuiltIn' && isOn(record.BuiltIn)
  if (setstep.Inlayer) return { ...header, title, isFixed }

  const data: Record<string, unknown> = {}
  for (const { field_value = '', field_text = field_value } of form_item) {
    for (const name of [field_value, field_text]) data[name] = isGiven(record[name]) ? record[name] : ''
  }
  const shares = form_item.filter(({ addAction }) => addAction)
  data.addResult = shares.reduce((sum, { field_value = '' }) => add_sum(sum, data[field_value] as Amount), 0)
  const details = form_item.filter(
    ({ showtype, showlink }) => showtype !== 'hidden' && (!showlink || isOn(record[showlink])),
  )
  return { ...header, title, isFixed, data, details }
}

/** A registration category has neither assistants nor negotiators, so no sum of shares either. */
function forRegistrations(step: Step, title: string, isForm: boolean): Step {
  const form_item = step.form_item?.filter(({ DepartmentCode }) => DepartmentCode !== 'REGISTER')
  return { ...step, title, form_item, ...(isForm && { NoteExplain: '', linkcheck: undefined }) }
}
