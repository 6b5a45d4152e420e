import { computed, shallowRef } from 'vue'
import { currentTimes } from '../../lib/dates'
import { conversationKey, joined, messageKey, unanswered, type ChatMessage, type Unsent } from '../../records/chat'
import { signedIn } from '../user'
import type { Frame } from './connection'
import { keeperOfUnsent, unsentAt } from './drafts'
import { askChat, customerCode } from './server'

/** Milliseconds without an echo before a message is marked as failed and can be sent again. */
const patience = 60_000
/** Milliseconds without an echo before the connection counts as dead. */
const echoTime = 15_000
const pageSize = 10
const [shortestDelay, longestDelay] = [5000, 30_000]

export interface ChatGuest {
  visitorid: string
  name: string
  /** The conversation's row in the list, if there is one. */
  rowID?: number | string
}

interface Line {
  isOpen: () => boolean
  /** Whether the user has the conversation open. */
  isRead: () => boolean
  /** Returns whether the frame was sent. */
  send: (frame: Frame) => boolean
  /** Replaces a connection that seems dead. */
  renew: () => void
  accountID: () => string
  telephone: () => string
}

interface History {
  list?: ChatMessage[]
  hasNextPage?: boolean
}

/** The conversation of a guest with the organisation: the server's messages and those that aren't sent yet. */
export class Conversation {
  readonly known = shallowRef<ChatMessage[]>([])
  readonly unsent = shallowRef<Unsent[]>([])
  readonly messages = computed<(ChatMessage | Unsent)[]>(() => [...this.known.value, ...this.unsent.value])
  /** True until the first message of the history has been read. */
  readonly hasOlder = shallowRef(true)
  readonly state = shallowRef<'loading' | 'ready' | 'failed'>('loading')
  readonly orgID = signedIn().CurrentOrgID
  readonly key: string
  private readonly keepUnsent: (unsent: readonly Unsent[]) => void
  private readonly timers = new Map<string, ReturnType<typeof setTimeout>>()
  /**
   * `tried`: the marks of messages that were sent at least once. `gone`: the marks of those sent over the current
   * connection.
   */
  private readonly tried: Set<string>
  private readonly gone = new Set<string>()
  private reads = 0
  /** The time of the latest message when the history was last read. There is no gap before it. */
  private readUntil?: string
  private retry?: ReturnType<typeof setTimeout>
  private echo?: ReturnType<typeof setTimeout>
  /** Milliseconds until the next attempt to read. They grow while attempts fail. */
  private delay = shortestDelay

  constructor(readonly guest: ChatGuest, private readonly line: Line) {
    this.key = conversationKey(guest.visitorid, this.orgID)
    this.keepUnsent = keeperOfUnsent(guest.visitorid, this.orgID)
    const kept = unsentAt(this.orgID)(guest.visitorid)
    this.unsent.value = kept.map((message) => ({ ...message, state: 'failed' }))
    this.tried = new Set(kept.map(({ msgsign }) => msgsign))
  }

  /** The latest messages, or those before a given one. The server also needs the number of full pages so far. */
  private readonly history = (before?: ChatMessage, known = 0): Promise<History> => askChat('/msg/list', {
    orgid: this.orgID, visitorid: this.guest.visitorid, pageNum: Math.floor(known / pageSize) + 1, pageSize, orderBy: 'ms.sendtime desc', ...(before?.id && { id: before.id }),
  })

  /** Reads the messages since the last known one. Repeats on failure. */
  async catchUp(): Promise<void> {
    clearTimeout(this.retry)
    const read = ++this.reads
    let isKnown = false
    try {
      await this.readNew()
      isKnown = true
      this.delay = shortestDelay
      this.state.value = 'ready'
    } catch {
      if (read !== this.reads) return
      if (this.state.value === 'loading') this.state.value = 'failed'
      // A new connection triggers another attempt itself.
      const isAwaited = this.line.isRead() || this.unsent.value.some(({ state }) => state === 'sending')
      if (this.line.isOpen() && isAwaited) this.retry = setTimeout(() => void this.catchUp(), this.delay)
      this.delay = Math.min(2 * this.delay, longestDelay)
    }
    if (read !== this.reads) return
    // Sends the missing messages again, in order. If the history couldn't be read, only those before one that may have arrived.
    for (const message of this.unsent.value.filter(this.isWaiting)) {
      if (!isKnown && this.tried.has(message.msgsign)) break
      this.post(message)
    }
  }

  /**
   * Reads back from the latest message to those of the last read, or only the latest page if there was none. Messages that
   * have arrived live since then may follow a gap.
   */
  private async readNew(): Promise<void> {
    const isFirst = this.state.value !== 'ready'
    const until = this.readUntil ?? this.known.value[0]?.sendtime
    const found: ChatMessage[] = []
    let page = await this.history()
    for (;;) {
      const list = page.list ?? []
      found.push(...list)
      if (until === undefined || list.some(({ sendtime }) => sendtime < until) || !page.hasNextPage || !list.length) break
      page = await this.history(list.at(-1), found.length)
    }
    if (isFirst) this.hasOlder.value = Boolean(page.hasNextPage)
    this.take(found)
    this.readUntil = found[0]?.sendtime ?? ''
  }

  async older(): Promise<void> {
    const { list = [], hasNextPage } = await this.history(this.known.value[0], this.known.value.length)
    this.take(list)
    this.hasOlder.value = Boolean(hasNextPage && list.length)
  }

  /** Adds messages. Returns whether any of them is new to the user. */
  take(arrived: readonly ChatMessage[]): boolean {
    const before = new Set(this.messages.value.map(messageKey))
    this.known.value = joined(this.known.value, arrived)
    this.keep(unanswered(this.unsent.value, arrived))
    return arrived.some((message) => !before.has(messageKey(message)))
  }

  write(content: string): void {
    // Doesn't start with 0, because servers may treat it as a number.
    const msgsign = `${Math.floor(100 + Math.random() * 900)}${Date.now()}`
    const message: Unsent = { type: 0, content, contenttype: 'text', sendtime: currentTimes(), msgsign, state: 'sending' }
    this.keep([...this.unsent.value, message])
    this.sendOff(message)
  }

  /** Sends the message again with the same mark, so that the server recognises a duplicate. */
  writeAgain(message: Unsent): void {
    this.gone.delete(message.msgsign)
    this.change(message.msgsign, { state: 'sending' })
    this.sendOff(message)
  }

  /** Called for a new connection. It is unknown which messages arrived over the old one. */
  lineOpened(): void {
    this.gone.clear()
    this.delay = shortestDelay
  }

  /** The parameters of requests about this conversation: read, opened or left. */
  names() {
    const { CurrentOrgName } = signedIn()
    return { orgid: this.orgID, orgname: CurrentOrgName, visitorname: this.guest.name }
  }

  private readonly isWaiting = ({ state, msgsign }: Unsent) => state === 'sending' && !this.gone.has(msgsign)

  private sendOff(message: Unsent): void {
    const { msgsign } = message
    clearTimeout(this.timers.get(msgsign))
    this.timers.set(msgsign, setTimeout(() => this.change(msgsign, { state: 'failed' }), patience))
    // Sent only if no earlier message is waiting.
    if (!this.unsent.value.some((one) => one.msgsign !== msgsign && this.isWaiting(one))) this.post(message)
  }

  private post({ content, contenttype, msgsign }: Unsent): void {
    const { UserID, UserName } = signedIn()
    const isGone = this.line.send({
      visitorid: this.guest.visitorid, accountid: this.line.accountID(), content, contenttype, accountuserid: UserID, accountusername: UserName,
      salecustomcode: customerCode(), msgsign, ...this.names(), ...(this.tried.has(msgsign) && { orgmobile: this.line.telephone() }),
    })
    // Without a connection the message waits for the next one.
    if (!isGone) return
    this.tried.add(msgsign)
    this.gone.add(msgsign)
    clearTimeout(this.echo)
    this.echo = setTimeout(() => {
      if (this.unsent.value.some(({ state, msgsign }) => state === 'sending' && this.gone.has(msgsign))) this.line.renew()
    }, echoTime)
  }

  private change(msgsign: string, change: Partial<Unsent>): void {
    this.keep(this.unsent.value.map((message) => (message.msgsign === msgsign ? { ...message, ...change } : message)))
  }

  private keep(unsent: Unsent[]): void {
    if (!unsent.length && !this.unsent.value.length) return
    this.unsent.value = unsent
    this.keepUnsent(unsent)
  }
}
