import { displayFilters } from '../config/display-filters'
import type { ListFilter } from '../config/list-types'
import type { Row } from '../config/row-types'
import type { Prompt, Step } from '../config/types'
import type { Session } from '../core/session'
import { isOn } from '../lib/values'
import type { Fliter, Params } from '../records/catalogue'
import { editMasterPage, masterHeader, type MasterExtras, type MasterHeader } from './master-page'
import { mayUse } from './may-use'
import { routePage, rowPage } from './route'
import { childRows, rowLayout } from './row-layout'
import { stepOf } from './step'

export type ChildListExtras = MasterExtras & {
  /** The organisation that a list of the others leaves out. */
  fliter_Org?: { OrgID: unknown }
  /** The user's own record: adding and deleting are disabled. */
  isOwn?: boolean
}

/** The second version of a record with its list: the header can contain two plain texts. */
export function childListPage(extras: ChildListExtras, session: Session) {
  const step = stepOf(extras)
  const { fliter = {}, extra_fliter = {}, fliter_Org, isOwn } = extras
  const { listfliter_field, updatestep, switch_flied = '', updateApi_fliter = 'ID' } = step
  const ofMaster = listfliter_field ? { [listfliter_field]: fliter.ID } : {}
  /** The parameters of pages that open from a row. Rows of organisations add the organisation. */
  const opened = ({ ID: OrgID, OrgName: otherOrgName }: Row) =>
    ({ fliter, ...(step.listApiname === 'OrgList' && { fliter_Org: { OrgID }, fliters: { UserID: fliter.ID, OrgID }, otherOrgName }) })

  return {
    step,
    title: extras.pagetitle || step.title || '',
    buttons: {
      edit: mayUse(step, 'info_edit', session),
      delete: mayUse(step, 'btn_del', session),
      add: mayUse(step, 'btn_add', session) || (!isOwn && mayUse(step, 'Whole_add', session, 'btn_add')),
      open: mayUse(step, 'list_tap', session),
    },
    /** The buttons of rows that open no page. */
    rowButtons: {
      delete: !isOwn && mayUse(step, 'part_del', session, 'btn_del'),
      edit: mayUse(step, 'part_edit', session, 'info_edit'),
      switch: mayUse(step, 'part_switch', session, 'info_edit'),
    },
    header: (record?: Row) => childListHeader(step, fliter, record),
    params: (filter: ListFilter): Params => ({ ...filter.fliters, ...(step.listApiname !== 'OrgList' && ofMaster), ...extra_fliter }),
    received: (rows: readonly Row[]) => (step.other_userOrg ? rows.filter(({ ID }) => ID !== fliter_Org?.OrgID) : [...rows]),
    content: rowLayout(step, childRows, session),
    rowPage: (row: Row, filter: ListFilter) => rowPage(row, { ...step, nextstep: { extras: opened, ...step.nextstep } }, { extras, session, filter }),
    addPage: () => (step.addstep?.Inlayer ? undefined : routePage(step.addstep, { hiddenItem: ofMaster })),
    editPage: () => editMasterPage(step, fliter),

    /** The parameters for saving texts from prompts: a new child, or the master's new name. */
    addParams: (text: string): Params => ({ ...typed(step.addstep, text), ...extra_fliter }),
    renameParams: (text: string): Params => ({ [String(step.setstep?.field_value)]: text, ID: fliter.ID }),
    /** The parameters of the row buttons' requests. */
    deleteParams: (row: Row): Params => ({
      ...Object.fromEntries(Object.entries(step.delfliter_extra ?? {}).map(([name, field]) => [name, row[field]])),
      ...(step.delfliter_field && { [step.delfliter_field]: fliter.ID }),
    }),
    editParams: (row: Row, text: string): Params => ({ ...typed(updatestep, text), ...extra_fliter, [updateApi_fliter]: row.ID }),
    isOn: (row: Row): boolean => row[switch_flied] === 1,
    turnParams: (row: Row): Params => ({ [switch_flied]: row[switch_flied] === 1 ? 0 : 1, [updateApi_fliter]: row.ID }),
  }
}

const typed = (prompt: Prompt | undefined, text: string) => ({ [prompt?.field_value ?? '']: text })

const shorten = displayFilters({ ellipsis: 16 }).ellipsis

/** The header of a read-only master: two fields of its record, or two fixed texts. */
function childListHeader(step: Step, fliter: Fliter, record?: Row): MasterHeader {
  const header = masterHeader(step, record, shorten)
  const { field_value } = step.setstep ?? {}
  if (typeof field_value !== 'object') return header
  const { left, right } = field_value
  if (!step.getinfoApiname) return { ...header, title: left, right: String(fliter.title || right) }
  if (!record) return header
  const read = (name: string) => (isOn(record[name]) ? String(record[name]) : name)
  return { ...header, title: shorten(read(left)), right: read(right) }
}
