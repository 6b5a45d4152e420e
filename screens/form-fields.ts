import type { FormItem } from '../config/form-types'
import type { Row } from '../config/row-types'
import { add_sum, type Amount } from '../core/money'
import type { Session } from '../core/session'
import { hasRight } from '../records/rights'

/** A form's values and their texts, by field name. */
export type FormData = Record<string, unknown>

/** A field as a form holds it: its two names are always there. */
export type Field = FormItem & { field_value: string; field_text: string }

/** What a kind of field means for the form's values. */
export interface FieldRules {
  /** What a new record's form holds beside the field's own value. */
  start?(field: Field, opened: StartExtras): FormData
  /** The same for a stored record. */
  stored?(field: Field, record: Row): FormData
  /** What the user reads who hasn't chosen one for a new record. */
  missing?: string
  /** Its list is asked for before the user taps. */
  hasChoices?: boolean
  /** A text that can hold what two people have written. */
  isLong?: boolean
  /** What else of the record changes with it. */
  beside?: readonly string[]
  /** What the user reads of it where somebody else has changed it, too; its text unless given. */
  inWords?: string
}
export type RulesOf = (showtype: string) => FieldRules

export interface StartExtras {
  /** Values from the opener. They prevail over the fields' own defaults. */
  defaults?: FormData
  PatientselectInfo?: Row
  PatientID?: number
}

/** A step's fields as this user gets them: without the right to change one, he only reads it. */
export function formFields(items: readonly FormItem[] = [], { rights }: Session): Field[] {
  return items.map((item) => ({
    ...item,
    field_value: item.field_value ?? '',
    field_text: item.field_text ?? item.field_value ?? '',
    ...(item.isAuth_edit && !hasRight(rights, item.isAuth_edit) && { showtype: 'justshow' as const }),
  }))
}

/** Fields stand in cards, by their group's number. A field may also begin a card within its group. */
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

/** Whether the linked field holds the item's value, or one of its values. An empty field counts as 0. */
const isLinkMet = ({ showlink, showvalue = 0 }: Linked, data: FormData): boolean =>
  [showvalue].flat().some((one) => (one || 0) === (data[showlink ?? ''] || 0))

export const isHidden = (item: Linked, data: FormData): boolean =>
  item.showtype === 'hidden' || Boolean(item.showlink && isLinkMet(item, data) !== Boolean(item.linkShows))

/** Whether a field shows. `showlink` hides fields of the first card only, those without `group_no`. */
export const isShown = (field: Field, data: FormData): boolean => Boolean(field.group_no) || !isHidden(field, data)

/** The form's sum, for the field that holds it. */
export function total(fields: readonly Field[], data: FormData): FormData {
  const result = fields.findLast(({ addResult }) => addResult)
  if (!result) return {}
  const shares = fields.filter(({ addAction }) => addAction)
  const sum = shares.reduce((so_far, { field_value }) => add_sum(so_far, (data[field_value] ?? 0) as Amount), 0)
  return { [result.field_value]: sum, [result.field_text]: sum }
}
