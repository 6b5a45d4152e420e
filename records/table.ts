type Verb = 'List' | 'Info' | 'New' | 'Update' | 'Delete'
/** Two old tables have their operations in small letters. */
type SmallVerb = 'list' | 'info' | 'new' | 'update' | 'del'

const allVerbs: readonly Verb[] = ['List', 'Info', 'New', 'Update', 'Delete']

/** What a list takes that shows the records behind a statistic's figure. */
export const behindCounts = ['StaticsKey', 'TimeStaticsChoice'] as const

/**
 * A table of the clinic's server. Its operations follow from the name that they begin with: `table('Patient', patient)`
 * stands for `PatientList`, `PatientInfo`, `PatientNew`, `PatientUpdate` and `PatientDelete`. The type check and the
 * demonstration clinic find it in what a file of this folder exports as `tables`.
 */
/* @__NO_SIDE_EFFECTS__ */
export function table<
  Stem extends string, Fields extends object, Has extends Verb | SmallVerb = Verb,
  const Takes extends { readonly [Of in Verb]?: readonly string[] } = object, Adds extends object = object, Lists extends object = object,
>(stem: Stem, record: Fields, more: {
  /** The field that names a record where others refer to it. */
  title?: keyof Fields & string
  /** Where the server hasn't all five. */
  verbs?: readonly Has[]
  /** What they take beside the record's fields. Lists also take a page, an order and a `KeyWord`. */
  takes?: Takes
  /** Members that the server adds to a record when it is read; among them the texts of its codes that have a name of their own (`textNames`). */
  adds?: Adds
  /** Members that lists give in another form than the record: a name in place of a number. */
  lists?: Lists
} = {}) {
  return { stem, record, ...more, verbs: more.verbs ?? (allVerbs as readonly Has[]) }
}

export interface AnyTable {
  stem: string
  record: object
  verbs: readonly (Verb | SmallVerb)[]
  title?: string
  takes?: Readonly<Record<string, readonly string[]>>
  adds?: object
  lists?: object
}
