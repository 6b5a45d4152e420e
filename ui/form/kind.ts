import type { Component } from 'vue'
import type { Row } from '../../config/row-types'
import type { Field, FieldRules } from '../../screens/form-fields'
import type { Form } from './form'

/** The properties of a kind of field. All are optional: the default is a read-only row with a label and a text. */
export interface FieldKind extends FieldRules {
  /** Replaces the row. */
  component?: Component
  /** Lets the user change the field and writes its values. */
  tap?(field: Field, form: Form): unknown
  /** The displayed text; by default the field's text. */
  text?(field: Field, form: Form): unknown
  /** The text of an empty row. */
  placeholder?: string
  /** Called after a save. Deletes files from the store that are no longer in use. */
  drop?(record: Row, before: string, after: string): void
}

const rows = import.meta.glob<FieldKind>('./kinds/*.ts', { eager: true, import: 'default' })
const components = import.meta.glob<{ default: Component; kind?: FieldKind }>('./kinds/*.vue', { eager: true })

/** The kind with the given name. Each is a file: a component, or the properties of its row. */
export function fieldKind(showtype: string): FieldKind {
  const { default: component, kind } = components[`./kinds/${showtype}.vue`] ?? {}
  return rows[`./kinds/${showtype}.ts`] ?? { component, ...kind }
}
