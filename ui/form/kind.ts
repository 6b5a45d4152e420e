import type { Component } from 'vue'
import type { Row } from '../../config/row-types'
import type { Field, FieldRules } from '../../screens/form-fields'
import type { Form } from './form'

/** What a kind of field has of its own. Without anything it is a row of label and text that only shows. */
export interface FieldKind extends FieldRules {
  /** Drawn in place of the row. */
  component?: Component
  /** Lets the user change the field: writes what travels under the field's own names. */
  tap?(field: Field, form: Form): unknown
  /** What an ordinary row shows; the field's text unless given. */
  text?(field: Field, form: Form): unknown
  /** Stands in a row that is still empty. */
  placeholder?: string
  /** After a save: takes the files out of the store that it doesn't name any more. */
  drop?(record: Row, before: string, after: string): void
}

const rows = import.meta.glob<FieldKind>('./kinds/*.ts', { eager: true, import: 'default' })
const components = import.meta.glob<{ default: Component; kind?: FieldKind }>('./kinds/*.vue', { eager: true })

/** Each kind is a file named after it: a component, or what it has of its own as a row. */
export function kindOf(showtype: string): FieldKind {
  const { default: component, kind } = components[`./kinds/${showtype}.vue`] ?? {}
  return rows[`./kinds/${showtype}.ts`] ?? { component, ...kind }
}
