import type { Component } from 'vue'
import type { Field } from '../../screens/form-fields'
import type { Form } from './form'

/** A kind of field that is a row of label and text, with what it has of its own. Without anything it only shows. */
export interface FieldKind {
  /** Drawn in place of the row. */
  component?: Component
  /** Lets the user change the field: writes what travels under the field's own names. */
  tap?(field: Field, form: Form): unknown
  /** What an ordinary row shows; the field's text unless given. */
  text?(field: Field, form: Form): unknown
  /** Stands in a row that is still empty. */
  placeholder?: string
}

const rows = import.meta.glob<FieldKind>('./kinds/*.ts', { eager: true, import: 'default' })
const components = import.meta.glob<Component>('./kinds/*.vue', { eager: true, import: 'default' })

/** Each kind is a file named after it: a component, or what it has of its own as a row. */
export const kindOf = (showtype: string): FieldKind => rows[`./kinds/${showtype}.ts`] ?? { component: components[`./kinds/${showtype}.vue`] }
