import { onScopeDispose, reactive, watchEffect } from 'vue'
import { ownNote, type Subject } from '../core/own-storage'
import { usePage } from '../core/page'
import { holdsAddition, joinedTexts, merge, namesOf, whereTheyDiffer, type Together } from '../lib/merge'
import { asNumber, isStored, saysSame } from '../lib/values'
import { copy } from '../lib/plain-data'
import { choose, stop, toast } from '../platform/dialogs'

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

/** The link of a record to a visit, for questions. */
export const linkText = ({ ServerRecordID }: Values): string => (ServerRecordID ? '已关联' : '不关联')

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
 * What the user's changes continue from: what their last save has `tried` to change, where that is stored, and `from` elsewhere.
 * Others may have continued a long text since.
 */
function continuedFrom(from: Values, tried: Values, stored: Values, entries: readonly Entry[]): Values {
  const isFound = (name: string) => !(name in tried) || isStored(stored[name], asNumber(tried[name]))
  const own = entries.filter(({ fields, isLong }) => fields.some((name) => name in tried)
    && fields.every((name) => isFound(name) || (isLong && holdsAddition(from[name], tried[name], stored[name]))))
  const names = own.flatMap(namesOf).filter((name) => name in stored)
  return { ...from, ...Object.fromEntries(names.map((name) => [name, (isFound(name) ? stored : tried)[name]])) }
}

/**
 * Merges the user's changes in `mine`, which started from `from`, with the stored record. If somebody else has changed the
 * same value, the user is asked, and the record is read again: it may have changed while they answered. `tried`: what their
 * last save has sent, if it had no reply.
 */
export async function merged<Of extends object>(from: object, mine: Of, read: () => Promise<object>, entries: readonly Entry[], tried: object = {}) {
  for (let seen = from as Values, own = mine as Values, sent = tried as Values; ;) {
    const stored = await read() as Values
    seen = continuedFrom(seen, sent, stored, entries)
    const { merged, both } = merge(seen, own, stored, entries)
    const disputed = entries.filter(({ label, fields, isLong }) => label && fields.some((name) => both.includes(name))
      && !(isLong && fields.every((name) => holdsAddition(seen[name], stored[name], merged[name]))))
    for (const entry of disputed) {
      const stays = await whoseStays(entry, stored, merged)
      for (const name of namesOf(entry)) {
        if (stays === 'theirs') merged[name] = stored[name]
        if (stays === 'both') merged[name] = joinedTexts(seen[name], stored[name], merged[name])
      }
    }
    [seen, own, sent] = [stored, { ...own, ...merged }, {}]
    if (!disputed.length) return { stored, mine: own as Of }
  }
}

/**
 * The user's changes in `entered`, to a record that others may change at the same time. Each is a pair: what it started from,
 * and what the user entered. If a long text or a list is among them, the phone keeps them as a draft until the user leaves the
 * page, in case the phone ends the app. It also stays if they leave after a save without a connection. `about`: what the
 * entries are written to.
 */
export function useEntries<Entered extends object>(entered: Entered, entries: readonly Entry[], about?: Subject) {
  const values = entered as Values
  /** What the changes started from: the form's initial values, then the stored record. */
  const from: Values = reactive(copy({ ...values }))
  let stored: Values = {}
  const { doubt } = usePage()
  /** What the last save has changed, as long as nobody knows whether it has counted. */
  let tried = (): Values => ({})
  function noteSent(all: Values): void {
    const sent = Object.fromEntries(Object.entries(copy(all)).filter(([name, value]) => !saysSame(value, from[name])))
    tried = () => (doubt.isOpen ? sent : {})
  }

  function show(): void {
    Object.assign(from, copy(continuedFrom(from, tried(), stored, entries)))
    const { merged, both } = merge(from, values, stored, entries)
    Object.assign(values, merged)
    for (const [name, value] of Object.entries(stored)) {
      if (!both.includes(name)) from[name] = copy(value)
      if (saysSame(values[name], value)) delete tried()[name]
    }
  }

  /** Reads all values, so that the draft follows every change. What the user has set back may be stored as they sent it before. */
  const changed = () => entries.filter((entry) => namesOf(entry)
    .filter((name) => !saysSame(values[name], from[name]) || (name in tried() && !saysSame(values[name], tried()[name]))).length)
  const isAtLength = ({ isLong, fields }: Entry) => isLong || fields.some((name) => Array.isArray(values[name]))

  const draft = about && ownNote<Record<string, { from?: unknown; mine?: unknown; tried?: unknown }>>('drafts', about)
  const names = entries.flatMap(namesOf)
  /** Replaces the draft. Other pages may keep changes of the same record's other fields. */
  function keepDraft(changes: readonly Entry[]): void {
    const others = Object.entries(draft?.read() ?? {}).filter(([name]) => !names.includes(name))
    const own = changes.flatMap(namesOf).map((name) => [name, { from: from[name], mine: values[name], tried: tried()[name] }] as const)
    draft?.write(others.length + own.length ? Object.fromEntries([...others, ...own]) : undefined)
  }
  let isBack = false
  function bringBack(): void {
    if (isBack) return
    isBack = true
    const kept = Object.entries(draft?.read() ?? {}).filter(([name]) => names.includes(name))
    for (const [name, change] of kept) [from[name], values[name]] = [change.from, change.mine]
    const sent = Object.fromEntries(kept.filter(([, change]) => 'tried' in change).map(([name, change]) => [name, change.tried]))
    tried = () => sent
    show()
    // The server may have received it after all.
    if (kept.length && changed().length) toast('已恢复上次填写的内容')
    watchEffect(() => keepDraft(changed().some(isAtLength) ? changed() : []))
  }
  onScopeDispose(() => isBack && !doubt.isOpen && keepDraft([]))

  /** Shows the stored values, except where the user has made changes. The first call for an open record restores the draft. */
  function take(now: object, isOpen = true): void {
    stored = now as Values
    show()
    if (isOpen) bringBack()
  }

  return {
    take,
    /** Applies what follows from the entries, e.g. a total. It never counts as a change by itself. */
    follow(derive: (values: Values) => Values): void {
      Object.assign(values, derive(values))
      Object.assign(from, derive(from))
    },
    /** Merges the user's changes with the stored record. Call it before saving. */
    async merge(read: () => Promise<Partial<Entered>>): Promise<void> {
      const now = await merged(from, values, read, entries, tried())
      Object.assign(values, now.mine)
      Object.assign(from, copy(now.stored))
      noteSent({ ...values })
    },
    /** The same for a value that is saved as soon as it is selected. Returns the values to save. */
    async mergeOne<Chosen extends Partial<Entered>>(read: () => Promise<Partial<Entered>>, chosen: Chosen): Promise<Chosen> {
      const now = await merged(from, { ...values, ...chosen }, read, entries, tried())
      take(now.stored)
      const sent = Object.fromEntries(Object.keys(chosen).map((name) => [name, now.mine[name]])) as Chosen
      noteSent(sent)
      return sent
    },
    isChanged: (): boolean => changed().length > 0,
  }
}
