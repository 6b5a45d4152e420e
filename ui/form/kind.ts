import type { Component } from 'vue'
import type { Field } from '../../screens/form-fields'
import type { Form } from './form'

/** A kind of field. What it doesn't say is as with most: a row of label and text that only shows. */
export interface FieldKind {
  /** Drawn in place of the ordinary row. */
  component?: Component
  /** Lets the user change the field: writes what travels under the field's own names. */
  tap?(field: Field, form: Form): unknown
  /** What an ordinary row shows; the field's text unless given. */
  text?(field: Field, form: Form): unknown
  /** Stands in a row that is still empty. */
  placeholder?: string
}

const files = import.meta.glob<FieldKind>('./kinds/*.ts', { eager: true, import: 'default' })

/** Each kind is a file named after it. Those that only a page of its own draws are missing. */
export const kindOf = (showtype: string): FieldKind => files[`./kinds/${showtype}.ts`] ?? {}
