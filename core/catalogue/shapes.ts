import type { OperationName } from '.'
import type { Kept } from '../../records/kept'
import type { Added, Answers, Listed, parameters, records, Referred } from '../../records/operations'

type Records = typeof records
type Stem = keyof Records

/** `DoctorID_Name` beside `DoctorID`. */
type Texts<Fields> = { [Name in keyof Fields & string as Fields[Name] extends number ? `${Name}_Name` : never]: string }
type Beside<Fields, Name extends keyof Referred> = Name extends keyof Fields ? Referred[Name] : unknown

/** Rows of other lists that stand in a record. */
interface Held {
  PatientALLRecordsInfo: { FeeList: RowOf<'FeeList'>[]; Predatep: RowOf<'PredatepList'>[]; ServiceRecordImage: RowOf<'ServiceRecordImageList'>[] }
}

type Read<Of extends Stem> = Of extends keyof Added ? Omit<Records[Of], keyof Added[Of]> & Added[Of] : Records[Of]

/** A record as the server shows it. */
type Shown<Of extends Stem> = Read<Of> & Kept & Texts<Records[Of] & Kept>
  & Beside<Records[Of], 'PatientID'> & Beside<Records[Of], 'CustomerID'> & Beside<Records[Of], 'ProductID'>
  & (Of extends keyof Held ? Held[Of] : unknown)
type Row<Of extends Stem> = Of extends keyof Listed ? Omit<Shown<Of>, keyof Listed[Of]> & Listed[Of] : Shown<Of>

/** One plain object type, which fits wherever rows of any kind do. */
type Plain<Fields> = { [Name in keyof Fields]: Fields[Name] }
type Infos = { [Of in Stem as `${Of}Info` | `${Of}info`]: Plain<Shown<Of>> }
type Rows = { [Of in Stem as `${Of}List` | `${Of}list` | Of]: Plain<Row<Of>> }

type Verb = 'List' | 'Info' | 'New' | 'Update' | 'Delete' | 'list' | 'info' | 'new' | 'update' | 'del'
type Fields = { [Of in Stem as `${Of}${Verb}` | Of]: keyof Records[Of] }
type Own = { [Name in keyof typeof parameters]: (typeof parameters)[Name][number] }
type Paging = 'page' | 'rows' | 'sidx' | 'sord' | 'KeyWord'

/* eslint-disable @typescript-eslint/no-explicit-any -- operations that aren't described yet, and names known only at run time */
/** One row of what a list operation answers. */
export type RowOf<Name extends OperationName> = OperationName extends Name ? any
  : Name extends keyof Answers ? Answers[Name] extends { items?: (infer Row)[] } ? Row : never
    : Name extends keyof Rows ? Rows[Name] : Record<string, unknown>

/** The `data` of an operation's reply. */
export type AnswerOf<Name extends OperationName> = OperationName extends Name ? any
  : Name extends keyof Answers ? Answers[Name]
    : Name extends keyof Infos ? Infos[Name]
      : Name extends keyof Rows ? { items?: Rows[Name][] }
        : any
/* eslint-enable @typescript-eslint/no-explicit-any */

/** What an operation takes. Those that aren't described yet take anything. */
export type ParamsOf<Name extends OperationName> = {
  [Parameter in Name extends keyof Fields | keyof Own ? Fields[Name & keyof Fields] | Own[Name & keyof Own] | keyof Kept | Paging : string]?: unknown
}
