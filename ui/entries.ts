import { reactive } from 'vue'
import { joinedTexts, merge, namesOf, whereTheyDiffer, type Together } from '../lib/merge'
import { saysSame } from '../lib/values'
import { copy } from '../lib/plain-data'
import { choose, stop } from '../platform/dialogs'
import { keepDraft } from './draft'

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
  const textOf = shown ?? ((values: Values) => (texts?.length ? texts : fields).map((name) => values[name]).filter((text) => text && typeof text !== 'object').join(' '))
  const [there, here] = [textOf(theirs), textOf(mine)]
  const offered = isLong && fields.length === 1 && there && here ? ['theirs', 'both', 'mine'] as const : ['theirs', 'mine'] as const
  const [theirText, ownText] = isLong ? whereTheyDiffer(there, here) : [there, here]
  const message = `对方改为：\n${theirText || '（空）'}\n\n您填写的是：\n${ownText || '（空）'}`
  // Highlights the answer that keeps both, if there is one.
  const chosen = await choose(message, `“${label}”刚被他人修改`, offered.map((answer) => answers[answer]), { primary: 1 })
  return offered[chosen ?? -1] ?? stop('', true)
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
    for (const name of namesOf(entry)) {
      if (stays === 'theirs') merged[name] = stored[name]
      if (stays === 'both') merged[name] = joinedTexts((read as Values)[name], stored[name], merged[name])
    }
  }
  return { ...mine, ...merged }
}

/**
 * The user's changes in `entered`, to a record that others may change at the same time. Each is a pair: what it started from,
 * and what the user entered. If a long text or a list is among them, the phone keeps them as a draft.
 */
export function useEntries<Entered extends object>(entered: Entered, entries: readonly Entry[]) {
  const values = entered as Values
  /** What the changes started from: the form's initial values, then the stored record. */
  const from: Values = reactive(copy({ ...values }))
  let stored: Values = {}

  function show(): void {
    const { merged, both } = merge(from, values, stored, entries)
    Object.assign(values, merged)
    for (const [name, value] of Object.entries(stored)) if (!both.includes(name)) from[name] = copy(value)
  }

  const changed = () => entries.filter((entry) => namesOf(entry).some((name) => !saysSame(values[name], from[name])))
  const isAtLength = ({ isLong, fields }: Entry) => isLong || fields.some((name) => Array.isArray(values[name]))
  const changesIn = (all: Values): Values => Object.fromEntries(changed().flatMap(namesOf).map((name) => [name, all[name]]))
  const bringBack = keepDraft(() => (changed().some(isAtLength) ? { from: changesIn(from), mine: changesIn(values) } : undefined), (draft) => {
    Object.assign(from, draft.from)
    Object.assign(values, draft.mine)
    show()
  })

  /** Shows the stored values, except where the user has made changes. The first call restores the draft. */
  function take(now: object): void {
    stored = now as Values
    show()
    bringBack()
  }

  return {
    take,
    /** Applies what follows from the entries, e.g. a total. It never counts as a change by itself. */
    follow(derive: (values: Values) => Values): void {
      Object.assign(values, derive(values))
      Object.assign(from, derive(from))
    },
    /** Merges the user's changes with the stored record. Call it before saving. */
    async settle(now: Partial<Entered>): Promise<void> {
      Object.assign(values, await settled(from, values, now, entries))
      Object.assign(from, copy(now))
    },
    /** The same for a value that is saved as soon as it is selected. Returns the values to save. */
    async settleOne<Chosen extends Partial<Entered>>(now: Partial<Entered>, chosen: Chosen): Promise<Chosen> {
      const all = await settled(from, { ...values, ...chosen }, now, entries)
      take(now)
      return Object.fromEntries(Object.keys(chosen).map((name) => [name, all[name as keyof typeof all]])) as Chosen
    },
    isChanged: (): boolean => changed().length > 0,
  }
}
