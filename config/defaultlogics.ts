import type { Table } from './types'

/** The patient-side business. */
export const defaultlogics: Table = {}
