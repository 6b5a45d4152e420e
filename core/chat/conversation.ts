import { computed, shallowRef } from 'vue'
import { storage } from '../../platform/storage'
import { conversationKey, joined, unanswered, type ChatMessage, type Unsent } from '../../records/chat'
import { currentTimes } from '../dates'
import { signedIn } from '../member'
import type { Frame } from './connection'
import { askChat, customerCode } from './server'

/** After that long without an echo the user is told, and may send again. */
const patience = 60_000
const pageSize = 10

export interface Guest {
  visitorid: string
  name: string
  /** The conversation's row in the list, where there is one. */
  rowID?: number | string
}

export interface Line {
  send: (frame: Frame) => boolean
  accountID: () => string
  telephone: () => string
}

interface History {
  list?: ChatMessage[]
  hasNextPage?: boolean
}

/** What was written and never arrived outlives the app. */
const unsentKey = (key: string) => `draft:chat:${signedIn().UserID}:${key}`

/** The messages of one guest and the organisation: what the server has, and what is still on its way to it. */
export class Conversation {
  readonly known = shallowRef<ChatMessage[]>([])
  readonly unsent = shallowRef<Unsent[]>([])
  readonly messages = computed<(ChatMessage | Unsent)[]>(() => [...this.known.value, ...this.unsent.value])
  readonly hasOlder = shallowRef(false)
  readonly orgID = signedIn().CurrentOrgID
  readonly key: string
  private readonly timers = new Map<string, ReturnType<typeof setTimeout>>()

  constructor(readonly guest: Guest, private readonly line: Line) {
    this.key = conversationKey(guest.visitorid, this.orgID)
    const kept = JSON.parse(storage.get(unsentKey(this.key)) ?? '[]') as Unsent[]
    this.unsent.value = kept.map((message) => ({ ...message, state: 'failed' }))
  }

  /** The latest messages, or those before one: the server is also told how many pages there are by now. */
  private readonly history = (before?: ChatMessage, pages = 0): Promise<History> => askChat('/msg/list', {
    visitorid: this.guest.visitorid, pageNum: pages + 1, pageSize, orderBy: 'ms.sendtime desc', ...(before && { id: before.id! }),
  })

  /** What was said since, or the latest messages of a conversation that wasn't read yet. Then what hasn't arrived goes out again, in its order. */
  async catchUp(): Promise<void> {
    const before = this.known.value
    const ids = new Set(before.map(({ id }) => String(id)))
    const found: ChatMessage[] = []
    let page = await this.history()
    const isFirst = !before.length
    for (;;) {
      const list = page.list ?? []
      found.push(...list)
      const isJoined = isFirst || list.some(({ id }) => ids.has(String(id)))
      if (isJoined || !page.hasNextPage || !list.length) break
      page = await this.history(list.at(-1), found.length / pageSize)
    }
    if (isFirst) this.hasOlder.value = Boolean(page.hasNextPage)
    this.take(found)
    for (const message of this.unsent.value) if (message.state === 'sending') this.post(message)
  }

  async older(): Promise<void> {
    const { list = [], hasNextPage } = await this.history(this.known.value[0], Math.ceil(this.known.value.length / pageSize))
    this.known.value = joined(this.known.value, list)
    this.hasOlder.value = Boolean(hasNextPage && list.length)
  }

  /** Answers those that the user hasn't seen before. */
  take(arrived: readonly ChatMessage[]): ChatMessage[] {
    const ids = new Set(this.known.value.map(({ id }) => String(id)))
    const marks = new Set(this.unsent.value.map(({ msgsign }) => msgsign))
    this.known.value = joined(this.known.value, arrived)
    this.keep(unanswered(this.unsent.value, arrived))
    return arrived.filter(({ id, sendtime, msgsign }) => !ids.has(String(id ?? sendtime)) && !(msgsign && marks.has(msgsign)))
  }

  write(content: string): void {
    const msgsign = String(Math.random()).slice(2, 5).padEnd(3, '1') + Date.now()
    const message: Unsent = { type: 0, content, contenttype: 'text', sendtime: currentTimes(), msgsign, state: 'sending' }
    this.keep([...this.unsent.value, message])
    this.post(message)
  }

  /** The same message, with its own mark: the server knows it if it has arrived after all. */
  writeAgain(message: Unsent): void {
    this.turn(message.msgsign, 'sending')
    this.post(message, { orgmobile: this.line.telephone() })
  }

  /** To be sent to the server about this conversation: it was read, somebody has it open or leaves it. */
  names() {
    const { CurrentOrgName } = signedIn()
    return { orgid: this.orgID, orgname: CurrentOrgName, visitorname: this.guest.name }
  }

  private post({ content, contenttype, msgsign }: Unsent, more: Frame = {}): void {
    const { UserID, UserName } = signedIn()
    const isGone = this.line.send({
      visitorid: this.guest.visitorid, accountid: this.line.accountID(), content, contenttype, accountuserid: UserID, accountusername: UserName,
      salecustomcode: customerCode(), msgsign, ...this.names(), ...more,
    })
    // Without a line it waits for the next one.
    if (!isGone) return
    clearTimeout(this.timers.get(msgsign))
    this.timers.set(msgsign, setTimeout(() => this.turn(msgsign, 'failed'), patience))
  }

  private turn(msgsign: string, state: Unsent['state']): void {
    this.keep(this.unsent.value.map((message) => (message.msgsign === msgsign ? { ...message, state } : message)))
  }

  private keep(unsent: Unsent[]): void {
    if (!unsent.length && !this.unsent.value.length) return
    this.unsent.value = unsent
    if (unsent.length) storage.set(unsentKey(this.key), JSON.stringify(unsent))
    else storage.remove(unsentKey(this.key))
  }
}
