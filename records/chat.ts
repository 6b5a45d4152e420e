import dayjs from 'dayjs'
import { weekday } from './day-span'

/** A guest's conversation with an organisation, as in the chat server's list. */
export interface ConversationRow {
  id: number
  /** The guest's account on the messaging platform. */
  visitorid: string
  orgid?: number
  /** 0: has unread messages. */
  status: number
  /** The latest message. */
  precontent?: string
  updatetime: string
  wxnickname?: string
  readnum?: number
}

export interface ChatMessage {
  id?: number
  /** 0: from the clinic, 1: from the guest. */
  type: number
  content?: string
  /** "text", "img", or 1 for a voice message. */
  contenttype?: string | number
  /** A picture with its size, or a sound with its length, e.g. "00:06". */
  msg?: { content?: { url?: string; w?: number; h?: number; length?: string } }
  /** The employee who wrote the message. */
  UserID?: number
  sendtime: string
  /** A mark by the sender. The server's echo repeats it. */
  msgsign?: string
}

/** A message by the user that the server hasn't echoed yet. */
export interface Unsent extends ChatMessage {
  content: string
  msgsign: string
  state: 'sending' | 'failed'
}

export const conversationKey = (visitorid: string, orgid: unknown): string => `${visitorid}~${orgid}`

const wasLater = (a: ChatMessage, b: ChatMessage) =>
  (a.sendtime === b.sendtime ? a.id && b.id ? a.id - b.id : 0 : a.sendtime < b.sendtime ? -1 : 1)
/** Identifies live messages, which have no `id` until the history is read. */
const unnumbered = ({ sendtime, type, content }: ChatMessage) => [sendtime, type, content].join(' ')

/**
 * Identifies a message before and after its echo. Only marks in this app's format count, because other programs use the
 * same mark for all messages.
 */
export const messageKey = (message: ChatMessage): string =>
  (/^\d{12,}$/.test(message.msgsign ?? '') ? message.msgsign! : String(message.id ?? unnumbered(message)))

/** Merges messages in order and without duplicates. Changed ones replace the known version. */
export function joined(known: readonly ChatMessage[], arrived: readonly ChatMessage[]): ChatMessage[] {
  const all = new Map(known.map((message) => [messageKey(message), message]))
  for (const message of arrived) {
    if (message.id) all.delete(unnumbered(message))
    else if (known.some((one) => unnumbered(one) === unnumbered(message))) continue
    all.set(messageKey(message), message)
  }
  return [...all.values()].sort(wasLater)
}

/** The unsent messages that are still missing after these have arrived. */
export const unanswered = (unsent: readonly Unsent[], arrived: readonly ChatMessage[]): Unsent[] => {
  const marks = new Set(arrived.filter(({ type }) => type === 0).map(({ msgsign }) => msgsign))
  return unsent.filter(({ msgsign }) => !marks.has(msgsign))
}

/** Merges changed rows of the organisation into the list, latest first. */
export function joinedRows(shown: readonly ConversationRow[], arrived: readonly ConversationRow[], orgID: number): ConversationRow[] {
  const fresh = arrived.filter(({ orgid }) => (orgid ?? 0) === orgID)
  const others = shown.filter(({ visitorid }) => !fresh.some((row) => row.visitorid === visitorid))
  return [...fresh, ...others].sort((a, b) => (a.updatetime < b.updatetime ? 1 : -1))
}

type Counts = Record<string, { readnum: number }>

/** Adds the number of unread messages to each conversation. */
export const withUnread = (rows: readonly ConversationRow[], counts: Counts, orgID: unknown): ConversationRow[] => rows.map((row) => {
  const count = counts[conversationKey(row.visitorid, row.orgid ?? orgID)]
  return count ? { ...row, readnum: count.readnum, status: count.readnum > 0 ? 0 : 1 } : row
})

/** A message's time in words: 今天 09:30, 昨天 18:02, 星期三 11:40, 3月05日 10:00. */
export function messageTime(time: string | undefined, now: dayjs.ConfigType = new Date()): string {
  const [at, present] = [dayjs(time || null), dayjs(now)]
  if (!at.isValid()) return ''
  const clock = at.format('HH:mm')
  if (at.isSame(present, 'day')) return `今天 ${clock}`
  if (at.isSame(present.subtract(1, 'day'), 'day')) return `昨天 ${clock}`
  if (!at.isSame(present, 'year')) return `${at.format('YYYY年M月DD日')} ${clock}`
  return `${present.diff(at, 'day') <= 7 ? weekday(at.format('YYYY-MM-DD')).replace('周', '星期') : at.format('M月DD日')} ${clock}`
}

/** Shows the time above a message that follows the previous one by more than a minute. The first one is compared with the current time. */
export const showsTime = ({ sendtime }: ChatMessage, before: ChatMessage | undefined): boolean =>
  dayjs(sendtime || null).diff(before?.sendtime) > 60_000
