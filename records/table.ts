export type Verb = 'List' | 'Info' | 'New' | 'Update' | 'Delete'
/** Two older tables have operations with lower-case verbs. */
type SmallVerb = 'list' | 'info' | 'new' | 'update' | 'del'

const allVerbs: readonly Verb[] = ['List', 'Info', 'New', 'Update', 'Delete']
const smallVerbs: Readonly<Record<Verb, SmallVerb>> = { List: 'list', Info: 'info', New: 'new', Update: 'update', Delete: 'del' }

interface Parts {
  /** The table, or what else the operation is about. */
  stem: string
  /** What the operation does. Undefined if its name doesn't end in a verb. */
  verb?: Verb
  isSmall: boolean
}

/** The parts of an operation's name: `Patient` and `List` for `PatientList`. */
export function partsOf(operation: string): Parts {
  for (const verb of allVerbs) {
    for (const ending of [verb, smallVerbs[verb]]) {
      if (operation.endsWith(ending)) return { stem: operation.slice(0, -ending.length), verb, isSmall: ending !== verb }
    }
  }
  return { stem: operation, isSmall: false }
}

/** Another operation on the same table: `PatientList` for `PatientNew`. */
export function siblingOf(operation: string, verb: Verb): string {
  const { stem, isSmall } = partsOf(operation)
  return stem + (isSmall ? smallVerbs[verb] : verb)
}

/** The parameters of lists that show the records behind a statistic. */
export const behindCounts = ['StaticsKey', 'TimeStaticsChoice'] as const

/**
 * Describes a table of the clinic's server. The operations are named after it: `table('Patient', patient)` describes
 * `PatientList`, `PatientInfo`, `PatientNew`, `PatientUpdate` and `PatientDelete`. Files in this folder export their tables
 * as `tables`, where the type check and the demonstration clinic find them.
 */
/* @__NO_SIDE_EFFECTS__ */
export function table<
  Stem extends string, Fields extends object, Has extends Verb | SmallVerb = Verb,
  const Takes extends { readonly [Of in Verb]?: readonly string[] } = object, Adds extends object = object, Lists extends object = object,
  Whole extends boolean = false,
>(stem: Stem, record: Fields, more: {
  /** The field whose text stands for the record in references. */
  title?: keyof Fields & string
  /** The existing operations, if not all five. */
  verbs?: readonly Has[]
  /** Additional parameters. Lists also accept a page, an order and a `KeyWord`. */
  takes?: Takes
  /** Fields that the server adds when a record is read, e.g. texts of codes with irregular names (`textNames`). */
  adds?: Adds
  /** Fields with another type in lists, e.g. a name instead of a number. */
  lists?: Lists
  /** An update replaces the record: every field that it doesn't contain is lost, except for IDs. */
  whole?: Whole
  /** Whether somebody has cancelled the record. */
  isCancelled?(record: Partial<Fields>): boolean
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
  whole?: boolean
  isCancelled?(record: object): boolean
}
