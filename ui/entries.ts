import { merge, type Together } from '../lib/merge'
import { saysSame } from '../lib/values'
import { copy } from '../lib/plain-data'
import { choose, stop } from '../platform/dialogs'

type Values = Record<string, unknown>

/** A value that the user can change on a page. */
export interface Entry extends Together {
  /** The name for questions about conflicting changes. Without it the user's value is kept without a question. */
  label?: string
  /** Long texts: the versions of two users can be merged. */
  isLong?: boolean
  /** The text for questions; by default the value's texts or the value. */
  shown?(values: Values): string
}

const answers = { theirs: '用对方的', both: '都保留', mine: '用我的' } as const

/** Asks which version to keep if another user has changed the same value. Rejects if the user leaves the question. */
async function whoseStays({ label, fields, texts, isLong, shown }: Entry, theirs: Values, mine: Values): Promise<keyof typeof answers> {
  const textOf = shown ?? ((values: Values) => (texts?.length ? texts : fields).map((name) => values[name]).filter(Boolean).join(' '))
  const [there, here] = [textOf(theirs), textOf(mine)]
  const offered = isLong && there && here ? ['theirs', 'both', 'mine'] as const : ['theirs', 'mine'] as const
  const message = `对方改为：\n${there || '（空）'}\n\n您填写的是：\n${here || '（空）'}`
  const chosen = await choose(message, `“${label}”刚被他人修改`, offered.map((answer) => answers[answer]))
  return offered[chosen ?? -1] ?? stop('', true)
}

/** Joins both texts. Text that is part of both appears only once. */
function joined(read: unknown, theirs: unknown, mine: unknown): string {
  const [before, text] = [String(read ?? ''), String(mine)]
  const own = text.startsWith(before) && String(theirs).includes(before) ? text.slice(before.length).replace(/^[\s，。；、,;]+/, '') : text
  return String(theirs).includes(own) ? String(theirs) : `${String(theirs)}\n${own}`
}

/**
 * Merges the user's changes with those that others have saved since the record was `read`. If both changed the same value,
 * the user is asked.
 */
export async function settled<Of extends object>(read: object, mine: Of, theirs: object, entries: readonly Entry[]): Promise<Of> {
  const stored = theirs as Values
  const { merged, both } = merge(read as Values, mine as Values, stored, entries)
  for (const entry of entries) {
    if (!entry.label || !entry.fields.some((name) => both.includes(name))) continue
    const stays = await whoseStays(entry, stored, merged)
    for (const name of [...entry.fields, ...entry.texts ?? []]) {
      if (stays === 'theirs') merged[name] = stored[name]
      if (stays === 'both') merged[name] = joined((read as Values)[name], stored[name], merged[name])
    }
  }
  return { ...mine, ...merged }
}

/** Tracks the user's changes in `entered` to a record that others may change at the same time. */
export function useEntries<Entered extends object>(entered: Entered, entries: readonly Entry[]) {
  const values = entered as Values
  /**
   * The values when the user began to change them. The form's initial values, before the record has loaded, count as
   * unchanged.
   */
  const read: Values = copy({ ...values })

  /** Shows the stored values, except where the user has made changes. */
  function take(stored: object): void {
    const { merged, both } = merge(read, values, stored as Values, entries)
    Object.assign(values, merged)
    for (const [name, value] of Object.entries(stored)) if (!both.includes(name)) read[name] = copy(value)
  }

  const namesOf = ({ fields, texts = [] }: Entry) => [...fields, ...texts]
  const changed = () => entries.filter((entry) => namesOf(entry).some((name) => !saysSame(values[name], read[name])))
  /** Whether the entry is a long text or a list. */
  const isAtLength = ({ isLong, fields }: Entry) => isLong || fields.some((name) => Array.isArray(values[name]))

  return {
    take,
    /** Merges the user's changes with the stored record. Call it before saving. */
    async settle(stored: Partial<Entered>): Promise<void> {
      Object.assign(values, await settled(read, values, stored, entries))
      Object.assign(read, copy(stored))
    },
    /** The same for a value that is saved as soon as it is selected. Returns the values to save. */
    async settleOne<Chosen extends Partial<Entered>>(stored: Partial<Entered>, chosen: Chosen): Promise<Chosen> {
      const all = await settled(read, { ...values, ...chosen }, stored, entries)
      take(stored)
      return Object.fromEntries(Object.keys(chosen).map((name) => [name, all[name as keyof typeof all]])) as Chosen
    },
    isChanged: (): boolean => changed().length > 0,
    /** The user's changes, if they include a long text or a list. */
    written: (): Partial<Entered> | undefined =>
      changed().some(isAtLength) ? Object.fromEntries(changed().flatMap(namesOf).map((name) => [name, values[name]])) as Partial<Entered> : undefined,
  }
}
