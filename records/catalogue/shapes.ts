/*
 * Derives the row, reply and parameter types of an operation from its name, using the table
 * descriptions in `ServerTables` and the separate `operations`. `TableOf` leads from an operation
 * name to its table. `Read` then builds the returned record, which `Single` and `Row` finish for
 * `AnswerOf` and `RowOf`, while `ParamsOf` collects what may be sent. An explicit entry in
 * `Answers` takes precedence over the derived shape, and the general `OperationName` falls back to
 * loose types.
 */
import type { OperationName } from '.'
import type { Stamps } from '../fields'
import type { Answers, operations, Referred, textNames } from '../operations'

type TableName = keyof ServerTables
type Stem<Of extends TableName> = ServerTables[Of]['stem']
type Fields<Of extends TableName> = ServerTables[Of]['record']
/**
 * A detail that a table may leave out. `NonNullable` removes the `undefined` of an optional one.
 */
type Detail<Of extends TableName, Key extends 'takes' | 'adds' | 'lists'> = NonNullable<ServerTables[Of][Key]>

/** The table of each operation. */
type TableOf = { [Of in TableName as `${Stem<Of>}${ServerTables[Of]['verbs'][number]}`]: Of } & {
  /**
   * Operations outside the tables take part only if they name a table in `of`. Mapping the key to
   * `never` drops the others.
   */
  [Name in keyof Others as Others[Name] extends { of: TableName } ? Name : never]: Others[Name] extends { of: infer Of } ? Of : never
}
type Others = typeof operations

/**
 * Gives `never` if the table itself adds the text under the name in `textNames`, so that the
 * generated string doesn't compete with the table's own type.
 */
type TextName<Name extends string, Added> = Name extends keyof typeof textNames ? (typeof textNames)[Name] extends keyof Added ? never : `${Name}_Name` : `${Name}_Name`
/** Texts such as `DoctorID_Name` for `DoctorID`, unless the table defines another name. */
type Texts<Record, Added> = { [Name in keyof Record & string as Record[Name] extends number ? TextName<Name, Added> : never]: string }
/**
 * `unknown` disappears in an intersection, so a record without this field stays unchanged.
 */
type Beside<Record, Name extends keyof Referred> = Name extends keyof Record ? Referred[Name] : unknown
/**
 * Fields in `More` replace those of the same name instead of being intersected with them. The
 * tuple keeps the test for `never` from distributing over a union.
 */
type With<Record, More> = [keyof More] extends [never] ? Record : Omit<Record, keyof More> & More
/** Simplifies a type, so that it is assignable to general rows. */
type Plain<Record> = { [Name in keyof Record]: Record[Name] }

/**
 * `Added` only decides which texts are left out. `Row` passes the list's fields there too, because
 * it merges them in afterwards.
 */
type Read<Of extends TableName, Added = Detail<Of, 'adds'>> = With<Fields<Of>, Detail<Of, 'adds'>> & Stamps & Texts<Fields<Of> & Stamps, Added>
  & Beside<Fields<Of>, 'PatientID'> & Beside<Fields<Of>, 'CustomerID'>
/** A record as returned alone and in lists. */
type Single<Of extends TableName> = Plain<Read<Of>>
type Row<Of extends TableName> = Plain<With<Read<Of, Detail<Of, 'adds'> & Detail<Of, 'lists'>>, Detail<Of, 'lists'>>>

/** Lists within a visit's record. */
interface FullVisit extends Row<'visits'> {
  FeeList: RowOf<'FeeList'>[]
  Predatep: RowOf<'PredatepList'>[]
  ServiceRecordImage: RowOf<'ServiceRecordImageList'>[]
  Referral_Name: string
}

/** A row of a list operation. */
export type RowOf<Name extends OperationName> = OperationName extends Name ? Record<string, unknown>
  : Name extends 'PatientALLRecordsInfoList' ? FullVisit
    : Name extends keyof Answers ? Answers[Name] extends { items?: (infer One)[] } ? One : never
      : Name extends keyof TableOf ? Row<TableOf[Name]> : Record<string, unknown>

/** The `data` of a reply. */
export type AnswerOf<Name extends OperationName> = OperationName extends Name ? unknown
  : Name extends keyof Answers ? Answers[Name]
    : Name extends keyof TableOf
      ? Name extends `${string}${'List' | 'list'}` | keyof Others ? { items?: RowOf<Name>[] } : Name extends `${string}${'Info' | 'info'}` ? Single<TableOf[Name]> : unknown
      : unknown

/**
 * The verb is what remains of the name after the stem: with the stem `SterilizeManage`,
 * `SterilizeManageNew` gives `New`, whose `takes` are added to the table's fields.
 */
type Taken<Name extends keyof TableOf, Of extends TableName = TableOf[Name]> = keyof Fields<Of>
  | (Name extends `${Stem<Of>}${infer Verb}` ? Verb extends keyof Detail<Of, 'takes'> ? (Detail<Of, 'takes'>[Verb] & readonly string[])[number] : never : never)
type Own<Name extends keyof Others> = Others[Name] extends { reads: readonly (infer Parameter)[] } | { changes: readonly (infer Parameter)[] } ? Parameter : never
type Paging = 'page' | 'rows' | 'sidx' | 'sord' | 'KeyWord'

/** The fields that an update must contain. */
type Needed<Name> = OperationName extends Name ? never : Name extends keyof TableOf & `${string}${'Update' | 'update'}`
  ? ServerTables[TableOf[Name]] extends { whole?: infer Whole } ? true extends Whole ? Exclude<keyof Fields<TableOf[Name]>, `${string}ID`> : never : never
  : never

/** The parameters of an operation. Operations without a description accept any. */
export type ParamsOf<Name extends OperationName> = {
  /**
   * These are optional, but a field that is also in `Needed` becomes required through the
   * intersection.
   */
  [Parameter in (Name extends keyof TableOf ? Taken<Name> : never) | (Name extends keyof Others ? Own<Name> : never) | keyof Stamps | Paging]?: unknown
} & { [Field in Needed<Name>]: unknown }
