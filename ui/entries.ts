import { onScopeDispose, reactive, ref, watchEffect } from 'vue'
import { ownValue, type Subject } from '../core/own-storage'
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

/** A user's changes to a record. */
interface Changes {
  /** What they started from. */
  from: Values
  mine: Values
  /** What their last save has sent, if it had no reply. */
  sent?: Values
}

/** Merges the changes with the stored record. Returns the names of values that somebody else has changed as well. */
function meet({ from, mine, sent = {} }: Changes, stored: Values, entries: readonly Entry[]): string[] {
  const long = entries.filter(({ isLong }) => isLong).flatMap(({ fields }) => fields)
  for (const [name, own] of Object.entries(sent).filter(([one]) => one in stored)) {
    const now = stored[name]
    // What is stored as it was sent is nobody else's change. The server sets the time of a new state.
    if (isStored(now, own) || asNumber(now) === asNumber(own) || (!own && /time$/i.test(name))) {
      if (saysSame(mine[name], own)) mine[name] = now
      from[name] = now
    // Others may have continued a long text since.
    } else if (long.includes(name) && holdsAddition(from[name], own, now)) from[name] = own
  }
  const { merged, both } = merge(from, mine, stored, entries)
  Object.assign(mine, merged)
  for (const [name, value] of Object.entries(stored)) {
    if (!both.includes(name)) from[name] = copy(value)
    if (saysSame(mine[name], value)) delete sent[name]
  }
  return both
}

/**
 * The changes, merged with the stored record. If somebody else has changed the same value, the user is asked, and the record is
 * read again: it may have changed while they answered.
 */
export async function merged(changes: Changes, read: () => Promise<object>, entries: readonly Entry[]): Promise<{ stored: Values; mine: Values }> {
  const stored = await read() as Values
  const [from, mine, sent] = [changes.from, changes.mine, changes.sent].map((one) => ({ ...one })) as [Values, Values, Values]
  const both = meet({ from, mine, sent }, stored, entries)
  const disputed = entries.filter(({ label, fields, isLong }) => label && fields.some((name) => both.includes(name))
    && !(isLong && fields.every((name) => holdsAddition(from[name], stored[name], mine[name]))))
  for (const entry of disputed) {
    const stays = await whoseStays(entry, stored, mine)
    for (const name of namesOf(entry)) {
      if (stays === 'theirs') mine[name] = stored[name]
      if (stays === 'both') mine[name] = joinedTexts(from[name], stored[name], mine[name])
      delete sent[name]
    }
  }
  return disputed.length ? merged({ from: stored, mine, sent }, read, entries) : { stored, mine }
}

/**
 * The user's changes in `entered`, to a record that others may change at the same time. Each is a pair: what it started from,
 * and what the user entered. If a long text or a list is among them, the phone keeps them as a draft until the user leaves the
 * page, in case the phone ends the app. It also stays if they leave after a save without a connection. `about`: what the
 * entries are written to.
 */
export function useEntries<Entered extends object>(entered: Entered, entries: readonly Entry[], about?: Subject) {
  const { doubt } = usePage()
  const mine = entered as Values
  /** What the changes started from: the form's initial values, then the stored record. */
  const from: Values = reactive(copy({ ...mine }))
  /** What the last save has changed. */
  const sent = ref<Values>({})
  const changes = () => ({ from, mine, sent: doubt.isOpen ? sent.value : {} })

  /** Reads all values, so that the draft follows every change. */
  const isNew = (entry: Entry) => namesOf(entry).filter((name) => !saysSame(mine[name], from[name])).length > 0
  /** What the user has set back may be stored as they sent it before. */
  const changed = () => entries.filter((entry) => isNew(entry) || entry.fields.some((name) => name in changes().sent))
  const isAtLength = ({ isLong, fields }: Entry) => isLong || fields.some((name) => Array.isArray(mine[name]))

  const draft = about && ownValue<Record<string, { from?: unknown; mine?: unknown; sent?: unknown }>>('drafts', about)
  const names = entries.flatMap(namesOf)
  /** Replaces the draft. Other pages may keep changes of the same record's other fields. */
  function keepDraft(kept: readonly Entry[]): void {
    const others = Object.entries(draft?.read() ?? {}).filter(([name]) => !names.includes(name))
    const own = kept.flatMap(namesOf).map((name) => [name, { from: from[name], mine: mine[name], sent: changes().sent[name] }] as const)
    draft?.write(others.length + own.length ? Object.fromEntries([...others, ...own]) : undefined)
  }
  let isBack = false
  onScopeDispose(() => isBack && !doubt.isOpen && keepDraft([]))

  /** Shows the stored values, except where the user has made changes. The first call for an open record restores the draft. */
  function take(stored: object, isOpen = true): void {
    const kept = isOpen && !isBack ? Object.entries(draft?.read() ?? {}).filter(([name]) => names.includes(name)) : []
    sent.value = changes().sent
    for (const [name, change] of kept) {
      [from[name], mine[name]] = [change.from, change.mine]
      if ('sent' in change) sent.value[name] = change.sent
    }
    meet({ from, mine, sent: sent.value }, stored as Values, entries)
    if (!isOpen || isBack) return
    isBack = true
    // The server may have received it after all.
    if (kept.length && changed().length) toast('已恢复上次填写的内容')
    watchEffect(() => keepDraft(changed().some(isAtLength) ? changed() : []))
  }

  /** What the last `mergeOne` has returned. */
  let chosenLast: Values = {}

  return {
    take,
    /** Applies what follows from the entries, e.g. a total. It never counts as a change by itself. */
    follow(derive: (values: Values) => Values): void {
      Object.assign(mine, derive(mine))
      Object.assign(from, derive(from))
    },
    /** Merges the user's changes with the stored record. Call it before saving. */
    async merge(read: () => Promise<Partial<Entered>>): Promise<void> {
      const now = await merged(changes(), read, entries)
      Object.assign(mine, now.mine)
      Object.assign(from, copy(now.stored))
      sent.value = copy(Object.fromEntries(entries.filter(isNew).flatMap(namesOf).map((name) => [name, mine[name]])))
    },
    /** The same for a value that is saved as soon as it is selected. Returns the values to save. */
    async mergeOne<Chosen extends Partial<Entered>>(read: () => Promise<Partial<Entered>>, chosen: Chosen): Promise<Chosen> {
      const now = await merged({ from, mine: { ...mine, ...chosen }, sent: doubt.isOpen ? chosenLast : {} }, read, entries)
      take(now.stored)
      chosenLast = Object.fromEntries(Object.keys(chosen).map((name) => [name, now.mine[name]]))
      return chosenLast as Chosen
    },
    isChanged: (): boolean => changed().length > 0,
  }
}
