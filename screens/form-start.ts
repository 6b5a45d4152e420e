import type { Value } from '../config/form-types'
import type { Row } from '../config/row-types'
import type { Step } from '../config/types'
import type { Session } from '../core/session'
import { currentTimes, dayOf, get_currentDate } from '../lib/dates'
import { isGiven } from '../lib/values'
import { percentOf } from '../lib/money'
import type { Choice, Chosen } from '../lib/pickers'
import { hasRight } from '../records/rights'
import { formTotal, type Field, type FormData, type RulesOf, type StartExtras } from './form-fields'

type Preset = [value: unknown, text?: unknown]

/** Resolves defaults such as the current user or day. */
function workOut({ defaultvalue, defaulttext, auth }: Field, { user, rights }: Session): Preset | undefined {
  const self: Preset = [user.UserID, user.UserName]
  switch (defaultvalue) {
    case 'Member': return self
    case 'userAuth': return hasRight(rights, auth) ? self : ['', defaulttext]
    case 'currentOrg':
    case 'currentOrgName': return [user.OrgID, user.OrgName]
    case 'currentDate': return [get_currentDate()]
    case 'nextDate': return [get_currentDate(2)]
    case 'currentTimes': return [currentTimes()]
    // Set when the choices have loaded.
    case 'firstData': return ['', defaulttext ?? '']
  }
}

/** The properties of a field that affect its choice. */
export type Choosing = Pick<Field, 'field_value' | 'field_text' | 'layer' | 'levelparam' | 'defaultvalue'>

const write = ({ field_value, field_text }: Choosing, [value, text = value]: Preset): FormData =>
  field_value ? { [field_text]: text, [field_value]: value } : {}

/** The initial values of a new record. */
export function newRecord(fields: readonly Field[], extras: StartExtras, session: Session, rulesOf: RulesOf): FormData {
  const data: FormData = {}
  for (const field of fields) {
    const { defaultvalue, defaulttext } = field
    const plain: Preset = defaultvalue === undefined ? ['', defaulttext ?? ''] : [defaultvalue, defaulttext]
    Object.assign(data, write(field, workOut(field, session) ?? plain), rulesOf(field.showtype).start?.(field, extras))
  }
  return { ...data, ...formTotal(fields, data), ...extras.defaults }
}

/** Selects the first choice when the list has loaded, unless the opening page has set a value. */
export function firstChoice(field: Choosing, choices: readonly Choice[], { defaults = {} }: StartExtras = {}): FormData {
  if (field.defaultvalue !== 'firstData' || !choices.length || isGiven(defaults[field.field_value])) return {}
  const branch: Choice[] = []
  for (let level: readonly Choice[] = choices; level.length && branch.length < (field.layer ?? 1); level = level[0]!.children ?? []) {
    branch.push(level[0]!)
  }
  return chosenData(field, branch)
}

/** The form values for a choice: value and text, or each level's value and the joined texts. An empty level stands for all of it. */
export function chosenData(field: Choosing, chosen: Chosen): FormData {
  const { field_text, layer = 1, levelparam = [] } = field
  if (layer === 1) return write(field, [chosen.at(-1)?.value, chosen.at(-1)?.text])
  const levels = levelparam.slice(0, chosen.length).flatMap(({ field: name, fieldname }, level) => [
    [name, chosen[level]!.value ?? -1],
    [fieldname, chosen[level]!.text ?? ''],
  ])
  const texts = chosen.map(({ text }) => text).filter(Boolean)
  return { ...Object.fromEntries(levels), [field_text]: texts.join(' - ') }
}

/** The form values for a stored record. A configured default replaces the stored value. */
export function loadedRecord(fields: readonly Field[], record: Row, step: Step, session: Session, rulesOf: RulesOf): FormData {
  const { DiscountNum } = step
  const data: FormData = {}
  for (const field of fields) {
    for (const { field: name, fieldname } of field.levelparam ?? []) {
      Object.assign(data, { [name]: record[name] ?? '', [fieldname]: record[fieldname] ?? '' })
    }
    Object.assign(data, write(field, workOut(field, session) ?? configured(field) ?? stored(field, record)), rulesOf(field.showtype).stored?.(field, record))
  }
  // `undefined` for records without a visit, because 0 would remove a link on the server.
  const link = step.RelevService_Setion && { ServerRecordID: record.ServerRecordID || undefined }
  return { ...data, ...link, ...formTotal(fields, data), ...(DiscountNum && { [DiscountNum]: percentOf(data[DiscountNum]) }) }
}

/** Whether a default such as "所有技师" stands for all choices. */
export const meansAll = (defaultvalue?: Value): boolean => /所有|全部/.test(String(defaultvalue))

const configured = ({ defaultvalue, defaulttext }: Field): Preset | undefined =>
  defaultvalue === undefined ? undefined : [meansAll(defaultvalue) ? '' : defaultvalue, defaulttext]

/** The item of the field's own list. The server doesn't know the texts of these choices. */
const ownChoice = (field: Field, value: unknown) =>
  field.dic_type === 'GetDictionary_Custom' ? field.choices.find((choice) => String(choice.value) === String(value))?.text : undefined

function stored(field: Field, record: Row): Preset {
  const { field_value, field_text, layer = 1, levelparam = [] } = field
  if (field.isSecret || field.isEmpty) return ['']
  const value = record[field_value] ?? ''
  if (field.haveNulldata === 'leftOut' && value === -1) return [value, '无']
  if (field.inBrackets) return [String(record[field_text] ?? '').replace(/^【(.*)】$/s, '$1')]
  if (field.haveNulldata && !value) return [value, '无']
  // The server may return a day with a time.
  if (field.checktype?.includes('date')) return [dayOf(value)]
  if (layer === 1 || !levelparam.length) return [value, record[field_text] ?? ownChoice(field, value) ?? '']
  return [value, levelparam.map(({ fieldname }) => record[fieldname]).filter(Boolean).join(' - ')]
}

/** The selected item's current name in the list. */
export function fromList(field: Field, data: FormData, choices: readonly Choice[]): FormData {
  const value = data[field.field_value]
  if (!field.followsList || !(Number(value) > 0)) return {}
  return chosenData(field, [choices.find((choice) => choice.value === value) ?? { value: 0, text: field.haveNulldata ? '无' : '' }])
}
