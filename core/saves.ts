import { choose, stop } from '../platform/dialogs'
import { isHandled } from '../platform/handled'
import { pauseWaiting } from '../platform/waiting'
import type { OperationName, Params } from '../records/catalogue'
import type { Ask } from './ask'
import type { ownStorage } from './own-storage'
import { NoAnswer, type Reply, type SendOptions } from './request'

/** The time-out of a save. It is long, because a slow reply is better than none. */
const patience = 30_000

/** Holds a save from the moment before it is sent until it is known what became of it. */
type Note<Sent> = ReturnType<typeof ownStorage<Sent>>

export interface Way {
  request: Ask<SendOptions>
  /** Makes the page inert until the returned function is called. */
  rest: () => () => void
  /** Whether nobody knows yet if the page's last change has counted. */
  doubt: { isOpen: boolean }
}

interface SaveOptions<Sent> extends SendOptions {
  note: Note<Sent>
  /** Runs before the save is sent. Returns what is needed to find it later. */
  prepare: () => Promise<Sent>
  /** Whether an earlier save, which is only found now, leaves nothing to send. "left": the user doesn't want to send the current entries. */
  isDone: (earlier: Sent) => boolean | 'left' | Promise<boolean | 'left'>
}

/** Whether the user selects the second answer. Rejects if the page closes before they have decided. */
export const agreed = async (question: string, answers: readonly string[], primary = 1): Promise<boolean> =>
  (await choose(question, '操作提示', answers, { needsAnswer: true, primary }).finally(pauseWaiting()) ?? stop('', true)) === 1

/** Asks whether the current entries are to be sent after an `earlier` save, which has counted. `isSame`: they are the same ones. */
export async function isEnough(earlier: string, isSame: boolean): Promise<boolean | 'left'> {
  const now = isSame ? '现在填写的内容相同，还要再提交一次吗？' : '现在填写的内容也要提交吗？'
  const wantsMore = await agreed(`上次网络中断前提交的已经成功：\n\n${earlier}\n\n${now}`, ['不提交', '提交'], isSame ? 0 : 1)
  return !wantsMore && (isSame || 'left')
}

/** Saves that must count only once. `look` finds out whether one without a reply has counted, and may add to what it knows of it. */
export function createSaves<Sent>({ request, rest, doubt }: Way, look: (sent: Sent) => Promise<boolean>) {
  let isSaving = false

  async function hasCounted(sent: Sent, note: Note<Sent>): Promise<boolean> {
    const isFound = await look(sent).catch((error: unknown) => {
      if (!isHandled(error)) throw error
      if (error instanceof NoAnswer) stop(error.saveText('网络不通，还不知道刚才的操作是否成功。请联网后再次提交，不会重复'))
      // Without the right to read there is no way to find out.
      note.write(undefined)
      return stop('刚才的操作可能已经成功，请核对后再继续')
    })
    if (!isFound) note.write(sent)
    return isFound
  }

  /** Whether an earlier save without a reply has counted, and leaves nothing to send. */
  async function isCovered(note: Note<Sent>, isDone: SaveOptions<Sent>['isDone']): Promise<boolean> {
    const earlier = note.read()
    if (!earlier || !await hasCounted(earlier, note)) return false
    const answer = await isDone(earlier)
    // Nobody has to look for it again.
    note.write(undefined)
    return answer === 'left' ? stop('', true) : answer
  }

  async function send(operation: OperationName, params: Params, { note, prepare, ...options }: Omit<SaveOptions<Sent>, 'isDone'>): Promise<Reply | undefined> {
    const earlier = note.read()
    const sent = await prepare()
    note.write(sent)
    try {
      const reply = await (request as Ask<object>)(operation, params, { ...options, quiet: 'unanswered', timeout: patience })
      note.write(undefined)
      return reply
    } catch (error) {
      if (!(error instanceof NoAnswer)) {
        // A refused save never counts, but an earlier one without a reply can still arrive: the next save looks for that one.
        note.write(earlier)
        throw error
      }
      if (!await hasCounted(sent, note)) stop(error.saveText('网络中断，刚才的操作没有成功，请重试'))
      note.write(undefined)
      return undefined
    }
  }

  /** Undefined if there was no reply and the save has counted. If it hasn't, or nobody knows, the promise rejects. */
  return async function save(operation: OperationName, params: Params, { isDone, ...options }: SaveOptions<Sent>): Promise<Reply | undefined> {
    if (isSaving) stop('正在提交，请稍候')
    isSaving = true
    const release = rest()
    try {
      return await isCovered(options.note, isDone) ? undefined : await send(operation, params, options)
    } finally {
      doubt.isOpen = Boolean(options.note.read())
      release()
      isSaving = false
    }
  }
}
