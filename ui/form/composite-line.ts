/*
 * Turns a field's configuration and a record into one or two lines of text. The first is always
 * returned; the second depends on the configuration and, if linked, on a value of the record.
 */
import { isOn } from '../../core/lists'
import type { Field, FormData } from '../../screens/form-fields'

type Line = { left: string; right: string }

/** The lines of a composite field: texts with the record's values between them, to the left and to the right. */
export function compositeLines(item: Field, record: FormData): Line[] {
  const read = (name = '') => String(record[name] ?? '')
  // Prefixes and suffixes belong to the names by position, and appear even if the value is empty.
  const joined = (names: readonly string[] = [], around: Field['leftbefore'] = []) =>
    names.map((name, at) => (around[at]?.prefix ?? '') + read(name) + (around[at]?.Suffix ?? '')).join('')

  const first = {
    left: item.label + read(item.field_label) + joined(item.labelfield, item.leftbefore),
    right: joined(item.rightfield, item.rightbefore) + read(item.field_text),
  }
  const { line_label, line_labelfield, linefield, line_dynamic, dynamic } = item
  const hasSecond = line_dynamic ? linefield && isOn(record[line_dynamic]) : linefield || line_labelfield
  if (!hasSecond) return [first]

  // An empty text or null also converts to 0 and counts as none; an absent value doesn't.
  const isNone = dynamic && Number(record[dynamic]) === 0
  const last = isNone ? item.dynamic_text ?? '' : (item.line_prefix ?? '') + read(item.field_line)
  return [first, {
    left: line_label ? line_label + joined(line_labelfield, item.lineLabelbefore) : '',
    right: joined(linefield, item.linebefore) + (line_dynamic ? '' : last),
  }]
}
