/*
 * Works out what a page with a master record and its list of children shows, requests and opens,
 * from the step in the configuration table, the page's extras and the user's rights. The step is
 * found once and shared by the returned functions, which keep no state of their own between calls.
 * A caller sends `params` for the list, passes the rows through `received`, and takes the next
 * page from `open`, `openAdd` or `openEdit`. What is typed or deleted on the page itself is sent
 * with the parameters from the functions for adding, renaming, editing and deleting.
 */
import type { Params } from '../core/catalogue'
import { looseEq } from '../core/lists'
import { hasRight } from '../records/rights'
import { displayFilters } from './display-filters'
import { findStep } from './find-step'
import type { ListFilter } from './list-request'
import { masterHeader, openMaster, type MasterExtras, type MasterHeader } from './master-page'
import { pageName, type ModuleQuery } from './pages'
import { childRows, rowLayout } from './row-layout'
import { openEditor, withQuery } from './row-route'
import type { OpenRequest, Row } from './row-types'
import { mayUse, type Session } from './session'
import type { Prompt, Step, Table } from './types'
import { isOn } from './values'

export interface ChildListExtras extends Omit<MasterExtras, 'DepartmentCode' | 'DepartmentID' | 'callbackmethods'> {
  pagetitle?: string
  /** Sent with the children's request and with every new or changed child. */
  extra_fliter?: Params
  /** The organisation left out of a list of organisations. */
  fliter_Org?: { OrgID: unknown }
  /** "mycenter": the user looks at his own record. */
  formpage?: string
}

/** The second generation of a record with its list: children can also be changed and deleted in their rows. */
export function childListPage(extras: ChildListExtras, table: Table, session: Session, urlParam: ModuleQuery = '') {
  const { pagesetName, fliter = {}, extra_fliter = {}, fliter_Org } = extras
  const step = findStep(extras, table)
  const { listApiname, listfliter_field, authset = {} } = step
  const isOrgList = listApiname === 'OrgList'
  // Ties the children to their master: with a `listfliter_field` of 'X' and a master ID of 7 this
  // is { X: 7 }. Without that setting it is empty and adds nothing to a request.
  const ofMaster = listfliter_field ? { [listfliter_field]: fliter.ID } : {}
  const isOwnRecord = extras.formpage === 'mycenter' && pagesetName === 'User_manage'
  // A button needs both the step's flag and the right that `authset` names for it; a missing flag
  // counts as false.
  const may = (flag: boolean | undefined, right: 'btn_add' | 'btn_del' | 'info_edit') =>
    Boolean(flag) && hasRight(session.rights, authset[right])

  return {
    step,
    title: extras.pagetitle || step.title || '',
    buttons: {
      edit: mayUse(step, 'info_edit', session),
      delete: mayUse(step, 'btn_del', session),
      add: mayUse(step, 'btn_add', session),
      open: mayUse(step, 'list_tap', session),
      addAbove: may(step.Whole_add, 'btn_add') && !isOwnRecord,
      deleteRow: may(step.part_del, 'btn_del') && !isOwnRecord,
      editRow: may(step.part_edit, 'info_edit'),
      switchRow: may(step.part_switch, 'info_edit'),
    },
    header: (record?: Row) => childListHeader(step, fliter, record),
    // Later parts win: the master's ID replaces a filter of the same name, and `extra_fliter`
    // replaces both. A list of organisations is requested without the master's ID.
    params: (filter: ListFilter): Params => ({ ...filter.fliters, ...(!isOrgList && ofMaster), ...extra_fliter }),
    received: (rows: readonly Row[]) =>
      step.other_userOrg ? rows.filter(({ ID }) => !looseEq(ID, fliter_Org?.OrgID)) : [...rows],
    content: rowLayout(step, childRows, session),

    open(row: Row): OpenRequest | string {
      const { nextstep: next = {} } = step
      if (next.isEdit && !next.special) return openEditor(row, step, next)
      const { steptemplate = 'app/common/comm_info', stepname = 'page_info', title_field } = next
      // For these two pages the id gets a suffix, so that comm_listwithinfo becomes
      // comm_listwithinfo_new; other page names serve as the id unchanged.
      const isMaster = ['comm_listwithinfo', 'comm_infoList'].includes(pageName(steptemplate))
      return {
        url: withQuery(steptemplate, urlParam),
        id: pageName(steptemplate) + (isMaster ? '_new' : ''),
        extras: {
          fliter,
          pagesetName,
          stepname,
          pagetitle: title_field && row[title_field],
          ...(isOrgList && {
            fliter_Org: { OrgID: row.ID },
            fliters: { UserID: fliter.ID, OrgID: row.ID },
            otherOrgName: row.OrgName,
          }),
        },
      }
    },

    openAdd(): OpenRequest | undefined {
      const { steptemplate, stepname, Inlayer } = step.addstep ?? {}
      // Undefined means that there is no page to open: the step names no template, or `Inlayer` is
      // set.
      if (!steptemplate || Inlayer) return undefined
      // The master's ID travels with the new child as a hidden item, here for a list of
      // organisations too, unlike in `params`.
      const extras = { pagesetName, stepname, hiddenItem: ofMaster }
      return { url: withQuery(steptemplate, urlParam), id: pageName(steptemplate), extras }
    },

    openEdit: () => openMaster(step, extras, urlParam),

    /** What the prompts send: a new child, the master's new name, a child's new name. */
    addParams: (text: string): Params => ({ ...typed(step.addstep, text), ...extra_fliter }),
    renameParams: (text: string): Params => ({ [String(step.setstep?.field_value)]: text, ID: fliter.ID }),
    editParams: (text: string, row: Row): Params => ({
      ...typed(step.updatestep, text),
      ...extra_fliter,
      [step.updateApi_fliter ?? 'ID']: row.ID,
    }),
    deleteParams(row: Row): Params {
      const { delfliter_extra = {}, delfliter_field } = step
      // `delfliter_extra` maps a parameter to a field of the row: { A: 'B' } and a row whose B is
      // 12 send A: 12. The row's ID is not added by itself, so the step has to name what
      // identifies the row. The master's ID comes last and wins over a parameter of the same name.
      const ofRow = Object.entries(delfliter_extra).map(([name, field]) => [name, row[field]])
      return { ...Object.fromEntries(ofRow), ...(delfliter_field && { [delfliter_field]: fliter.ID }) }
    },
    isSwitchedOn: (row: Row) => looseEq(row[step.switch_flied ?? ''], 1),
  }
}

const typed = (prompt: Prompt | undefined, text: string) => ({ [prompt?.field_value ?? '']: text })

const shorten = displayFilters({ ellipsis: 16 }).ellipsis

/** A master that can't be edited shows two texts: fields of its record, or the texts themselves. */
function childListHeader(step: Step, fliter: Params, record?: Row): MasterHeader {
  const header = masterHeader(step, record, shorten)
  const { field_value } = step.setstep ?? {}
  // Only a pair of left and right is handled below; a single field name, or none, keeps the usual
  // header of a master.
  if (typeof field_value !== 'object') return header
  const { left, right } = field_value
  // With no operation to read a record, left and right are the texts themselves, and a title
  // handed over in `fliter` goes before the right one.
  if (!step.getinfoApiname) return { ...header, title: left, right: String(fliter.title || right) }
  if (!record) return header
  // A field that `isOn` turns down shows its own name instead, so a fixed text can stand where a
  // field name is expected.
  const read = (name: string) => (isOn(record[name]) ? String(record[name]) : name)
  return { ...header, title: shorten(read(left)), right: read(right) }
}
