import type { Code } from '../lib/values'

/** The fields that the server adds to every record. */
export type Stamps = {
  ID: number
  OrgID: number
  CreateUser: number
  Createtime: string
}

/** The texts of codes. */
export type CodeList = Readonly<Record<Code, string>>

/** The code list of a record's states. */
/* @__NO_SIDE_EFFECTS__ */
export const codeListOf = (states: readonly { value: number; text: string }[]): CodeList => Object.fromEntries(states.map(({ value, text }) => [value, text]))

/**
 * The tables and code lists that fields refer to, if their names don't tell: `{ Borrower: 'users' }`. Files in this folder
 * export theirs as `refers`.
 */
export type Refers = Readonly<Record<string, keyof ServerTables | CodeList>>

export const YesOrNo: CodeList = { 0: '否', 1: '是' }

export const refers = { CreateUser: 'users', UpdateUser: 'users' } satisfies Refers
