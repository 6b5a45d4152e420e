import type { Row } from '../config/row-types'
import type { Step } from '../config/types'
import type { Session } from '../core/session'
import { isGiven, isOn, looseEq } from '../lib/values'
import { fractionOf } from '../lib/money'
import { firstFailure, firstLinkedFailure, type CheckEntry } from '../lib/verify'
import type { Fliter, Params } from '../records/catalogue'
import { isFieldShown, type Field, type FormData, type RulesOf } from './form-fields'

/** The parameters to send, or a message and the field that it concerns. */
export type Save = { params: Params; fault?: undefined } | Fault
interface Fault {
  fault: string
  field?: string
  params?: undefined
}

/** A filled form. */
interface Filled {
  step: Step
  fields: readonly Field[]
  data: FormData
  /** The folder of the record's files. */
  FileDirectory?: string
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

/** Whether "无" is selected, which sends nothing. Names that contain it are normal choices. */
const isNone = ({ haveNulldata, field_value, field_text }: Field, data: FormData) =>
  haveNulldata === true && data[field_text] === '无' && data[field_value] === 0

const isLeftOut = ({ haveNulldata, field_value }: Field, data: FormData) => haveNulldata === 'leftOut' && data[field_value] === -1

/** The values of the fields. Hidden and unset ones are undefined, so that no default replaces them. */
function collect({ fields, data }: Filled, stored: Row = {}): Params {
  const params: Params = {}
  for (const field of fields) {
    const { field_value: name, levelparam = [], showtype, isSubmit, isFormOnly, isSecret } = field
    if (!name || isFormOnly || (showtype === 'justshow' && !isSubmit)) continue
    const shown = isFieldShown(field, data)
    for (const level of levelparam) if (level.refer) params[level.field] = shown ? data[level.field] : undefined
    const value = isSecret ? data[name] || stored[name] : data[name]
    params[name] = !shown || isLeftOut(field, data) ? undefined : isNone(field, data) ? '' : (value ?? undefined)
  }
  return params
}

function check({ step, fields, data }: Filled, params: Params, isChecked: (field: Field) => boolean): Fault | undefined {
  const checked = fields.filter((field) =>
    field.checktype && isChecked(field) && isFieldShown(field, data) && isGivenOrEmpty(data[field.field_value])
    && (!field.isSecret || data[field.field_value]))
  const entries = checked.map((field): CheckEntry => ({
    value: isNone(field, data) ? '' : data[field.field_value],
    check: { type: field.checktype, msg: `请输入正确${field.label}`, errorMsg: field.errorMsg },
  }))
  const failure = firstFailure(entries)
  if (failure) return { fault: failure.message, field: checked[entries.indexOf(failure.entry)]!.field_value }

  const linked = [step.linkcheck ?? []].flat()
  const applies = linked.filter(({ dynamic = [] }) => !dynamic.some((name) => isEmpty(params[name]) || looseEq(params[name], 0)))
  const linkedFailure = firstLinkedFailure(applies.map((one) => ({ ...one, info_data: data })))
  return linkedFailure ? { fault: linkedFailure.msg } : step.fault?.(data)
}

const isGivenOrEmpty = (value: unknown) => value !== undefined && value !== null

/** Adds the folder of the files and converts percentages to the fractions that the server stores. */
function asStored({ step: { DiscountNum = '' }, FileDirectory }: Filled, params: Params): Params {
  const percent = params[DiscountNum]
  return {
    ...(FileDirectory && { FileDirectory }),
    ...(isGiven(percent) && { [DiscountNum]: fractionOf(percent) }),
  }
}

export interface SaveNewExtras {
  /** Parameters without a field, e.g. the ID of the parent record. */
  hiddenItem?: Params
  fliter?: Fliter
}

export function saveNew(form: Filled, { hiddenItem, fliter = {} }: SaveNewExtras, rulesOf: RulesOf): Save {
  const { data, step } = form
  const product = step.selectProduct?.field_value
  const params = { ...collect(form), ...(product && { [product]: data[product] }) }
  const fault = missingProduct(form) ?? check(form, params, () => true) ?? missingChoice(form, rulesOf)
  if (fault) return fault
  const wanted = Object.entries(fliter).filter(([, value]) => value !== -1)
  return {
    params: {
      ...params,
      ...hiddenItem,
      ...Object.fromEntries(wanted),
      ...step.alsoSent?.(params, data),
      ...asStored(form, params),
    },
  }
}

/** The message if a form for a guest has no guest. Fields with a placeholder of their own are optional without 'require'. */
const missingChoice = ({ fields, data }: Filled, rulesOf: RulesOf): Fault | undefined =>
  fields.flatMap(({ showtype, field_value: field, defaulttext, checktype }) => {
    const { missing: fault } = rulesOf(showtype)
    const isOptional = defaulttext !== undefined && !checktype?.includes('require')
    return fault && !isOptional && !isOn(data[field]) ? { fault, field } : []
  })[0]

/** The message if no product is selected. It marks no field, because the product is in a row above the form. */
const missingProduct = ({ step: { selectProduct }, data }: Filled): Fault | undefined =>
  selectProduct && !data[selectProduct.field_value] ? { fault: '您还没有选择产品' } : undefined

/** The record's ID. For organisations it is the user's current one. */
export const recordID = ({ updateApiname }: Step, fliter: Fliter = {}, { user }: Session): number | undefined =>
  updateApiname === 'OrgUpdate' ? user.CurrentOrgID : fliter.ID

export function saveRecord(form: Filled, fliter: Fliter | undefined, session: Session, stored?: Row): Save {
  const { step, data } = form
  const params = collect(form, stored)
  const fault = check(form, params, ({ showtype }) => Boolean(step.checksAll) || showtype !== 'justshow')
  if (fault) return fault
  return {
    params: {
      ...params,
      ID: recordID(step, fliter, session),
      ...fliter,
      ...asStored(form, params),
      ...(step.RelevService_Setion && { ServerRecordID: data.ServerRecordID }),
      ...step.alsoSent?.(params, data, stored),
    },
  }
}

/** The parameters for saving a single changed field. */
export const saveField = (step: Step, name: string, value: unknown, fliter: Fliter | undefined, session: Session): Params => ({
  ID: recordID(step, fliter, session),
  [name]: step.DiscountNum === name ? fractionOf(value) : value,
})
