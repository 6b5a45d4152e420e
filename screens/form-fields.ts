import type { FormItem } from '../config/form-types'
import type { Row } from '../config/row-types'
import type { Session } from '../core/session'
import { add_sum, type Amount } from '../lib/money'
import { hasRight } from '../records/rights'

/** The values of a form and their texts, by field name. */
export type FormData = Record<string, unknown>

/** A field of a form, where both names are set. */
export type Field = FormItem & { field_value: string; field_text: string }

/** The rules that a kind of field adds to the form's values. */
export interface FieldRules {
  /** Additional values for a new record. */
  start?(field: Field, opened: StartExtras): FormData
  /** Additional values for a stored record. */
  stored?(field: Field, record: Row): FormData
  /** The message if a new record lacks the choice. */
  missing?: string
  /** The choices load before the user taps the field. */
  hasChoices?: boolean
  /** Long texts: the versions of two users can be merged. */
  isLong?: boolean
  /** Other fields that change together with it. */
  beside?: readonly string[]
  /** The text to show if another user has changed the value as well; by default the field's text. */
  inWords?: string
}
export type RulesOf = (showtype: string) => FieldRules

export interface StartExtras {
  /** Values from the opening page. They override the fields' defaults. */
  defaults?: FormData
  PatientselectInfo?: Row
  PatientID?: number
}

/** The step's fields for this user. Fields without the right to edit are read-only. */
export function formFields(items: readonly FormItem[] = [], { rights }: Session): Field[] {
  return items.map((item) => ({
    ...item,
    field_value: item.field_value ?? '',
    field_text: item.field_text ?? item.field_value ?? '',
    ...(item.isAuth_edit && !hasRight(rights, item.isAuth_edit) && { showtype: 'justshow' as const }),
  }))
}

/** Groups the fields into cards by `group_no`. A field can also start a new card within its group. */
export function cards(fields: readonly Field[]): Field[][] {
  const group = ({ group_no = 0 }: Field) => group_no
  const all: Field[][] = []
  for (const field of fields.toSorted((a, b) => group(a) - group(b))) {
    const card = all.at(-1)
    if (card && group(card[0]!) === group(field) && !field.marginTop && !field.isblock) card.push(field)
    else all.push([field])
  }
  return all
}

type Linked = Pick<FormItem, 'showlink' | 'showvalue' | 'linkShows'> & { showtype?: string }

/** Whether the linked field has the item's value, or one of them. Empty fields count as 0 unless there are several. */
function isLinkMet({ showlink, showvalue = 0 }: Linked, data: FormData): boolean {
  const value = data[showlink ?? ''] ?? ''
  return Array.isArray(showvalue) ? showvalue.includes(value) : (showvalue || 0) === (value || 0)
}

export const isFieldHidden = (item: Linked, data: FormData): boolean =>
  item.showtype === 'hidden' || Boolean(item.showlink && isLinkMet(item, data) !== Boolean(item.linkShows))

/** Whether the field is visible. `showlink` only hides fields of the first card, i.e. without `group_no`. */
export const isFieldShown = (field: Field, data: FormData): boolean => Boolean(field.group_no) || !isFieldHidden(field, data)

/** The sum of the form's amounts, as a value of the field for it. */
export function formTotal(fields: readonly Field[], data: FormData): FormData {
  const result = fields.findLast(({ addResult }) => addResult)
  if (!result) return {}
  const shares = fields.filter(({ addAction }) => addAction)
  const sum = shares.reduce((so_far, { field_value }) => add_sum(so_far, (data[field_value] ?? 0) as Amount), 0)
  return { [result.field_value]: sum, [result.field_text]: sum }
}
