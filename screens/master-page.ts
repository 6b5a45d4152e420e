import type { FormItem } from '../config/form-types'
import type { ListExtras, ListFilter } from '../config/list-types'
import type { Row } from '../config/row-types'
import type { Step } from '../config/types'
import type { Session } from '../core/session'
import { isGiven, isOn } from '../lib/values'
import { add_sum, type Amount } from '../lib/money'
import type { Fliter, Params } from '../records/catalogue'
import { mayUse } from './may-use'
import { routePage, rowPage } from './route'
import { childRows, oldChildRows, rowLayout, signRows } from './row-layout'
import { stepOf, type Shown } from './step'

export type MasterExtras = Shown & ListExtras & {
  /** `ID`: the master's. */
  fliter?: Fliter
  /** Additional parameters, which the request for the children includes. */
  extra_fliter?: Params
}

/** A record (the master) with the list of its children. */
export function masterPage(extras: MasterExtras, session: Session) {
  const step = stepOf(extras)
  const { fliter = {}, extra_fliter } = extras
  const { setstep = {}, listfliter_field } = step
  const ofMaster = listfliter_field ? { [listfliter_field]: fliter.ID } : {}

  return {
    step,
    title: step.title ?? '',
    buttons: {
      edit: mayUse(step, 'info_edit', session),
      delete: mayUse(step, 'btn_del', session),
      add: mayUse(step, 'btn_add', session),
    },
    header: (record?: Row) => masterHeader(step, record),
    params: (filter: ListFilter): Params => ({ ...fliter, ...filter.fliters, ...ofMaster, ...extra_fliter }),
    received: (rows: readonly Row[]) => signRows(rows, step.addSign),
    content: rowLayout(step, oldChildRows, session),
    rowPage: (row: Row, filter: ListFilter) => rowPage(row, step, { extras, session, filter }),
    addPage: () => (step.addstep?.Inlayer ? undefined : routePage(step.addstep, { hiddenItem: ofMaster })),
    editPage: () => editMasterPage(step, fliter),

    emptyName: '请输入内容！',
    /**
     * The parameters for renaming the master. They include `OrderNumber`, because the server would otherwise reset its
     * position in the list.
     */
    renameParams: (text: string, record?: Row): Params => ({
      [String(setstep.field_value)]: text,
      ID: fliter.ID,
      OrderNumber: record?.OrderNumber || '0',
    }),
  }
}

/** The page for editing the master. Undefined if a prompt is used. */
export const editMasterPage = ({ setstep }: Step, fliter: Fliter) => (setstep?.Inlayer ? undefined : routePage(setstep, { fliter }))

export interface MasterHeader {
  title: string
  right: string
  /** The lines below the title with their values. */
  details: FormItem[]
  data: Record<string, unknown>
  /** Built-in masters can't be renamed or deleted. */
  isFixed: boolean
}

/** The content of the master's card. Without a record it describes the list. */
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
