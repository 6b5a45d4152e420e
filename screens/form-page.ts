import type { OpenRequest, Row } from '../config/row-types'
import type { Step } from '../config/types'
import type { Session } from '../core/session'
import type { Chosen } from '../lib/pickers'
import type { Fliter } from '../records/catalogue'
import type { Whose } from '../records/patient-record'
import { ownersIn } from '../records/new-record'
import { cards, formFields, isFieldShown, formTotal, type Field, type FormData, type RulesOf, type StartExtras } from './form-fields'
import { recordID, saveField, saveNew, saveRecord, type SaveNewExtras } from './form-save'
import { chosenData, firstChoice, loadedRecord, newRecord } from './form-start'
import { mayUse } from './may-use'
import { routePage } from './route'
import { stepOf, type Shown } from './step'

/** The common part of forms for new and stored records. */
function form(step: Step, fields: Field[], rulesOf: RulesOf) {
  return {
    step,
    fields,
    rulesOf,
    cards: cards(fields),
    isFieldShown,
    /** Derived values, to be written into the data after every change. */
    total: (data: FormData): FormData => ({ ...(step.addResult && formTotal(fields, data)), ...step.derive?.(data) }),
    choose: (field: Field, chosen: Chosen, data: FormData): FormData => ({
      ...chosenData(field, chosen),
      ...field.follows?.(chosen, data),
    }),
  }
}

export type AddFormExtras = Shown & StartExtras & SaveNewExtras & { pagetitle?: string }

/** A form for a new record. */
export function addForm(extras: AddFormExtras, session: Session, rulesOf: RulesOf) {
  const step = stepOf(extras)
  const fields = formFields(step.form_item, session)
  const start = () => newRecord(fields, extras, session, rulesOf)
  return {
    ...form(step, fields, rulesOf),
    /** What a draft belongs to. */
    about: { ...start(), ...extras.hiddenItem, ...extras.fliter },
    title: extras.pagetitle || step.title || '',
    canSave: Boolean(step.info_edit) && isSavedWhole(step),
    /** The records that the new one belongs to. */
    owners: ownersIn({ ...extras.hiddenItem, ...extras.fliter }),
    start,
    firstChoice: (field: Field, choices: Parameters<typeof firstChoice>[1]) => firstChoice(field, choices, extras),
    save: (data: FormData, FileDirectory?: string) => saveNew({ step, fields, data, FileDirectory }, extras, rulesOf),
    successText: step.successMsg || '新建成功!',
    next: (reply: { ID?: number }) => pageAfterAdd(step, extras, reply),
  }
}

const isSavedWhole = ({ updateType = 'altogether' }: Step) => updateType === 'altogether'

/** The page that opens after saving a new record. Undefined if the form returns to its opener. */
const pageAfterAdd = ({ gotoview }: Step, { fliter = {} }: AddFormExtras, { ID = 0 }: { ID?: number }): OpenRequest | undefined =>
  routePage(gotoview, { fliter: { ID }, ...gotoview?.extras?.(ID, fliter) })

export type RecordFormExtras = Shown & {
  fliter?: Fliter
  pagetitle?: string
  titlenav?: string | Whose
  /** The user's own record. */
  isOwn?: boolean
}

/** A form for viewing or editing a stored record. */
export function recordForm(extras: RecordFormExtras, session: Session, rulesOf: RulesOf) {
  const step = stepOf(extras)
  const fields = formFields(step.form_item, session).map((field) => (extras.isOwn && field.isOwnFixed ? readOnly(field) : field))
  return {
    ...form(step, fields, rulesOf),
    about: { ...extras.fliter, ID: recordID(step, extras.fliter, session) },
    title: extras.pagetitle || step.title || '',
    savesWhole: isSavedWhole(step),
    /** The parameters for loading the record. */
    params: { ...extras.fliter },
    load: (record: Row) => ({
      data: loadedRecord(fields, record, step, session, rulesOf),
      buttons: recordButtons(step, record, session),
    }),
    firstChoice,
    /** `stored`: the record's current version on the server. */
    save: (data: FormData, FileDirectory?: string, stored?: Row) => saveRecord({ step, fields, data, FileDirectory }, extras.fliter, session, stored),
    saveField: (name: string, value: unknown) => saveField(step, name, value, extras.fliter, session),
  }
}

const readOnly = (field: Field): Field => ({ ...field, showtype: 'justshow', isSubmit: true })

export interface RecordButtons {
  btn_del: boolean
  /** Shows the submit button. */
  btn_update: boolean
  /** Fields can be edited. */
  info_edit: boolean
  btn_cancel: boolean
  btn_print: boolean
}

/** The buttons that the user may use on this record. */
function recordButtons(step: Step, record: Row, session: Session): RecordButtons {
  const info_edit = mayUse(step, 'info_edit', session)
  const buttons: RecordButtons = {
    btn_del: mayUse(step, 'btn_del', session),
    btn_update: info_edit && isSavedWhole(step),
    info_edit,
    btn_cancel: mayUse(step, 'btn_cancel', session),
    btn_print: mayUse(step, 'btn_print', session),
  }
  if (step.mayChange) {
    const mayChange = step.mayChange(record, session)
    Object.assign(buttons, { btn_del: mayChange && Boolean(step.btn_del), btn_update: mayChange, info_edit: mayChange })
  }
  return buttons
}
