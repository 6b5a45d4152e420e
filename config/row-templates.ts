import * as member from './row-templates/member'
import * as operations from './row-templates/operations'
import * as patient from './row-templates/patient'
import * as settings from './row-templates/settings'

/** Rows with a drawing of their own, by the name that `list_template` gives. */
export const rowTemplates = { ...settings, ...operations, ...patient, ...member }

export type RowTemplateName = keyof typeof rowTemplates

export const isRowTemplate = (name: string): name is RowTemplateName => Object.hasOwn(rowTemplates, name)
