/*
 * Prepares the forms for a new and for a stored record from a configured step. Both resolve the
 * step and its fields for the session, then share `form` for cards, visibility, totals and
 * choices. A new record runs from `start` through `save` to `next`; a stored one is requested with
 * `params`, passed to `load` for its data and buttons, and written by `save` or `saveField`. The
 * caller holds the data and hands it in with each call.
 */
import type { Params } from '../core/catalogue'
import { looseEq } from '../core/lists'
import { hasRight, type Rights } from '../records/rights'
import { findStep, type StepExtras } from './find-step'
import { cards, formFields, isShown, total, type Field, type FormData } from './form-fields'
import { saveField, saveNew, saveRecord, type SaveExtras, type SaveNewExtras } from './form-save'
import { choose, firstChoice, followingChoice, loadedRecord, newRecord, type StartExtras } from './form-start'
import { withQuery } from './row-route'
import type { OpenRequest, Row } from './row-types'
import { mayUse, type Session } from './session'
import type { Step, Table } from './types'

/** What adding and changing a record have in common. */
function form(step: Step, fields: Field[]) {
  return {
    step,
    fields,
    cards: cards(fields),
    isShown,
    /** To be written into the data after each change. */
    total: (data: FormData) => (step.addResult ? total(fields, data) : {}),
    // The following choice is spread last, so its values win where both set the same field.
    choose: (field: Field, chosen: Parameters<typeof choose>[1], data: FormData): FormData => ({
      ...choose(field, chosen),
      ...followingChoice(field, chosen, step, data),
    }),
  }
}

export interface AddFormExtras extends StepExtras, StartExtras, SaveNewExtras {
  successMsg?: string
}

/** The form for one new record. */
export function addForm(extras: AddFormExtras, table: Table, session: Session) {
  const step = findStep(extras, table)
  const fields = formFields(step.form_item, session)
  // `info_edit` counts here as it is configured. Only `recordForm` weighs it against the user
  // through `mayUse`.
  return {
    ...form(step, fields),
    title: step.title ?? '',
    canEdit: Boolean(step.info_edit),
    canSave: Boolean(step.info_edit) && isSavedWhole(step),
    start: () => newRecord(fields, extras, session),
    // Binds the opener's extras as a third argument, whereas `recordForm` passes the function on
    // without them.
    firstChoice: (field: Field, choices: Parameters<typeof firstChoice>[1]) => firstChoice(field, choices, extras),
    save: (data: FormData, FileDirectory?: string) => saveNew({ step, fields, data, FileDirectory }, extras),
    successText: extras.successMsg || '新建成功!',
    next: (reply: { ID?: unknown }) => openAfterAdd(step, extras, reply),
  }
}

/**
 * A step without `updateType` is saved as a whole. With another value the submit button is off,
 * unless the rule for 'KeepAccount' sets it again.
 */
const isSavedWhole = ({ updateType = 'altogether' }: Step) => updateType === 'altogether'

/** The page that a new record goes on to; none where the form returns to its opener. */
function openAfterAdd({ gotoview, updateApiname }: Step, extras: AddFormExtras, reply: { ID?: unknown }): OpenRequest | undefined {
  if (!gotoview) return undefined
  // Defaults are resolved from left to right, so `id` can fall back on the `stepname` read just
  // before it. Without a `pagesetName` the next page stays in the form's own area.
  const { url, urlParam = '', stepname, id = stepname, pagesetName = extras.pagesetName } = gotoview
  const isOrder = updateApiname === 'OutmadeNew'
  // The guest is taken from the filter the form was opened with, not from the reply. For an order
  // with reply ID 12 and an opening PatientID 3, this gives { ID: 12, PatientID: 3 }; for other
  // operations just { ID: 12 }.
  const fliter = { ID: reply.ID, ...(isOrder && { PatientID: extras.fliter?.PatientID }) }
  return {
    url: withQuery(url, urlParam),
    id,
    extras: { fliter, pagesetName, stepname, ...(updateApiname === 'UserNew' && { Action: 'add' }) },
  }
}

export interface RecordFormExtras extends StepExtras {
  fliter?: Params
  pagetitle?: string
  titlenav?: string
  /** "mycenter": the user looks at his own record. */
  formpage?: string
}

/** One stored record, to read or to change. */
export function recordForm(extras: RecordFormExtras, table: Table, session: Session) {
  const step = findStep(extras, table)
  const fields = formFields(step.form_item, session).map((field) => (isOwnFixed(field, extras) ? readOnly(field) : field))
  return {
    ...form(step, fields),
    title: extras.pagetitle || step.title || '',
    savesWhole: isSavedWhole(step),
    /** Asked for with the record. */
    params: { ...extras.fliter },
    // The buttons are worked out together with the data because they depend on the record's own
    // fields, not just on the step and the user.
    load: (record: Row) => ({
      data: loadedRecord(fields, record, step, session),
      buttons: recordButtons(step, record, extras.pagesetName, session),
    }),
    firstChoice,
    // `more` is spread after `extras`, so what is given at the moment of saving wins over what the
    // page was opened with.
    save: (data: FormData, more: Omit<SaveExtras, 'pagesetName' | 'fliter'> & { FileDirectory?: string } = {}) =>
      saveRecord({ step, fields, data, FileDirectory: more.FileDirectory }, { ...extras, ...more }, session),
    saveField: (name: string, value: unknown) => saveField(step, name, value, extras, session),
  }
}

/** Nobody renames himself or moves himself to another organisation. */
const isOwnFixed = ({ field_value }: Field, { pagesetName, formpage }: RecordFormExtras) =>
  pagesetName === 'User_manage' && formpage === 'mycenter' && ['UserName', 'OrgID'].includes(field_value)

/**
 * `isSubmit` keeps the value in the request although the field can't be edited. The copy leaves
 * the original field untouched.
 */
const readOnly = (field: Field): Field => ({ ...field, showtype: 'justshow', isSubmit: true })

export interface RecordButtons {
  btn_del: boolean
  /** The submit button. */
  btn_update: boolean
  /** Fields react to taps. */
  info_edit: boolean
  btn_cancel: boolean
  btn_print: boolean
}

/** What the user may do with this very record. */
function recordButtons(step: Step, record: Row, pagesetName: string, session: Session): RecordButtons {
  // The permissions are built in three passes whose order matters: the step's rights, then
  // ownership in the book of accounts, then the links to the record's state. If ownership came
  // last, it could switch on again what a link had switched off.
  const info_edit = mayUse(step, 'info_edit', session)
  const buttons: RecordButtons = {
    btn_del: mayUse(step, 'btn_del', session),
    btn_update: info_edit && isSavedWhole(step),
    info_edit,
    btn_cancel: mayUse(step, 'btn_cancel', session),
    btn_print: mayUse(step, 'btn_print', session),
  }
  // Ownership replaces the earlier result for these three rather than narrowing it, so it can also
  // grant what `mayUse` denied. Cancel and print keep their values.
  if (pagesetName === 'KeepAccount') {
    const mayChange = ownsEntry(record, session.rights, session.member.UserID)
    Object.assign(buttons, { btn_del: mayChange, btn_update: mayChange, info_edit: mayChange })
  }
  for (const [name, { field, value }] of Object.entries(step.btn_link ?? {})) {
    // A link only takes away. With btn_del linked to field `State` and value 0, a record with
    // State 1 loses the button, while State 0 leaves it as it was.
    if (!looseEq(record[field], value)) buttons[name as keyof RecordButtons] = false
  }
  return buttons
}

/** An entry in the book of accounts belongs to whoever wrote, handled or approved it. */
const ownsEntry = (entry: Row, rights: Rights, userID: number) =>
  hasRight(rights, 'KeepAccountsEdit') ||
  [entry.Operator, entry.ChargePerson, entry.CreateUser].some((id) => looseEq(id, userID))
