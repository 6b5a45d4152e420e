import { merge, type Together } from '../core/merge'
import { saysSame } from '../core/values'
import { choose, stop } from '../platform/dialogs'
import { copy } from '../platform/plain-data'

type Values = Record<string, unknown>

/** Something that the user can change on a page. */
export interface Entry extends Together {
  /** Without it nobody is asked: what he entered stays. */
  label?: string
  /** A text that can hold what both have written. */
  isLong?: boolean
  /** What the user reads of it; its texts or values unless told. */
  shown?(values: Values): string
}

const answers = { theirs: '用对方的', both: '都保留', mine: '用我的' } as const

/** The user sees what somebody else has made of the same entry, and decides. Who leaves the question saves nothing. */
async function whoseStays({ label, fields, texts, isLong, shown }: Entry, theirs: Values, mine: Values): Promise<keyof typeof answers> {
  const textOf = shown ?? ((values: Values) => (texts?.length ? texts : fields).map((name) => values[name]).filter(Boolean).join(' '))
  const [there, here] = [textOf(theirs), textOf(mine)]
  const offered = isLong && there && here ? ['theirs', 'both', 'mine'] as const : ['theirs', 'mine'] as const
  const message = `对方改为：\n${there || '（空）'}\n\n您填写的是：\n${here || '（空）'}`
  const chosen = await choose(message, `“${label}”刚被他人修改`, offered.map((answer) => answers[answer]))
  return offered[chosen ?? -1] ?? stop('', true)
}

/** Both texts, one below the other. Where I have written on, what stood there before isn't said twice. */
function joined(read: unknown, theirs: unknown, mine: unknown): string {
  const [before, text] = [String(read ?? ''), String(mine)]
  const own = text.startsWith(before) && String(theirs).includes(before) ? text.slice(before.length).replace(/^[\s，。；、,;]+/, '') : text
  return `${String(theirs)}\n${own}`
}

/**
 * What is to be saved of a record that others have changed since it was `read`: `mine` where the user has changed it, the
 * others' everywhere else. Where both have changed the same, he is asked.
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

/** What the user enters into `entered` over a stored record that others change, too. */
export function useEntries<Entered extends object>(entered: Entered, entries: readonly Entry[]) {
  const values = entered as Values
  /**
   * The record as he saw it when he began to change it. The values that a form begins with, before the record is there,
   * count as unchanged.
   */
  const read: Values = copy({ ...values })

  /** Shows what is stored, but where the user has changed it. */
  function take(stored: object): void {
    const { merged, both } = merge(read, values, stored as Values, entries)
    Object.assign(values, merged)
    for (const [name, value] of Object.entries(stored)) if (!both.includes(name)) read[name] = copy(value)
  }

  const namesOf = ({ fields, texts = [] }: Entry) => [...fields, ...texts]
  const changed = () => entries.filter((entry) => namesOf(entry).some((name) => !saysSame(values[name], read[name])))
  /** A text, or lines. */
  const isAtLength = ({ isLong, fields }: Entry) => isLong || fields.some((name) => Array.isArray(values[name]))

  return {
    take,
    /** To be called with the record read again, before anything is sent. */
    async settle(stored: Partial<Entered>): Promise<void> {
      Object.assign(values, await settled(read, values, stored, entries))
      Object.assign(read, copy(stored))
    },
    /** The same for something that is saved as soon as it is `chosen`. Answers what to save. */
    async settleOne<Chosen extends Partial<Entered>>(stored: Partial<Entered>, chosen: Chosen): Promise<Chosen> {
      const all = await settled(read, { ...values, ...chosen }, stored, entries)
      take(stored)
      return Object.fromEntries(Object.keys(chosen).map((name) => [name, all[name as keyof typeof all]])) as Chosen
    },
    isChanged: (): boolean => changed().length > 0,
    /** The user's own of it, once he has written something at length. */
    written: (): Partial<Entered> | undefined =>
      changed().some(isAtLength) ? Object.fromEntries(changed().flatMap(namesOf).map((name) => [name, values[name]])) as Partial<Entered> : undefined,
  }
}
