import { displayFilters } from '../config/display-filters'
import type { ListFilter } from '../config/list-types'
import type { OpenRequest, Row } from '../config/row-types'
import type { Prompt, Step } from '../config/types'
import type { Params } from '../core/catalogue'
import { isOn } from '../core/values'
import type { Session } from '../core/session'
import { masterHeader, openMaster, type MasterExtras, type MasterHeader } from './master-page'
import { mayUse } from './may-use'
import { follow, openRow } from './route'
import { childRows, rowLayout } from './row-layout'
import { stepOf } from './step'

export type ChildListExtras = MasterExtras

/** The second generation of a record with its list: its header may hold two plain texts. */
export function childListPage(extras: ChildListExtras, session: Session) {
  const step = stepOf(extras)
  const { fliter = {}, extra_fliter = {} } = extras
  const { listfliter_field } = step
  const ofMaster = listfliter_field ? { [listfliter_field]: fliter.ID } : {}

  return {
    step,
    title: extras.pagetitle || step.title || '',
    buttons: {
      edit: mayUse(step, 'info_edit', session),
      delete: mayUse(step, 'btn_del', session),
      add: mayUse(step, 'btn_add', session),
      open: mayUse(step, 'list_tap', session),
    },
    header: (record?: Row) => childListHeader(step, fliter, record),
    params: (filter: ListFilter): Params => ({ ...filter.fliters, ...ofMaster, ...extra_fliter }),
    received: (rows: readonly Row[]) => [...rows],
    content: rowLayout(step, childRows, session),
    open: (row: Row, filter: ListFilter): OpenRequest | string => openRow(row, step, { extras, session, filter }),
    openAdd: () => (step.addstep?.Inlayer ? undefined : follow(step.addstep, { hiddenItem: ofMaster })),
    openEdit: () => openMaster(step, fliter),

    /** What the prompts send: a new child, the master's new name. */
    addParams: (text: string): Params => ({ ...typed(step.addstep, text), ...extra_fliter }),
    renameParams: (text: string): Params => ({ [String(step.setstep?.field_value)]: text, ID: fliter.ID }),
  }
}

const typed = (prompt: Prompt | undefined, text: string) => ({ [prompt?.field_value ?? '']: text })

const shorten = displayFilters({ ellipsis: 16 }).ellipsis

/** A master that can't be edited shows two texts: fields of its record, or the texts themselves. */
function childListHeader(step: Step, fliter: Params, record?: Row): MasterHeader {
  const header = masterHeader(step, record, shorten)
  const { field_value } = step.setstep ?? {}
  if (typeof field_value !== 'object') return header
  const { left, right } = field_value
  if (!step.getinfoApiname) return { ...header, title: left, right: String(fliter.title || right) }
  if (!record) return header
  const read = (name: string) => (isOn(record[name]) ? String(record[name]) : name)
  return { ...header, title: shorten(read(left)), right: read(right) }
}
