import { computed, shallowRef, watch } from 'vue'
import { conversationKey, counted, joinedRows, type ChatMessage, type ConversationRow } from '../../records/chat'
import type { PatientRow } from '../../records/patient'
import { ask } from '../ask'
import { looseEq } from '../lists'
import { signedIn } from '../member'
import { ChatConnection, type Frame } from './connection'
import { Conversation, type Guest } from './conversation'
import { askChat, customerCode } from './server'

export { Conversation, type Guest } from './conversation'
export { getPatientMsgInput, removePatientMsgInput, setPatientMsgInput } from './drafts'

type Known = Pick<PatientRow, 'ID' | 'PatientName' | 'Sex' | 'PhotoThumbnailFile'>

/** A message that the user may want to hear of. */
export interface News {
  row: ConversationRow
  name: string
}

/** The chat of one user in one organisation. It goes on while he works on other pages. */
class Chat {
  readonly orgID = signedIn().CurrentOrgID
  readonly rows = shallowRef<ConversationRow[]>([])
  readonly state = shallowRef<'loading' | 'ready' | 'failed'>('loading')
  /** Guests of the clinic by their account at the messaging platform. */
  readonly guests = shallowRef<Readonly<Record<string, Known>>>({})
  readonly unread = computed(() => this.rows.value.filter(({ status }) => looseEq(status, 0)).length)
  readonly news = shallowRef<News>()
  private readonly conversations = new Map<string, Conversation>()
  private open: Conversation | undefined
  private accountID = ''
  private telephone = ''

  readonly connection = new ChatConnection({
    opened: () => {
      void this.load()
      if (this.open) this.enter(this.open)
      for (const one of this.conversations.values()) if (one === this.open || one.unsent.value.length) one.catchUp().catch(() => {})
    },
    arrived: (frame) => this.receive(frame),
  })

  constructor() {
    void this.load()
    ask('AppSetupInfo', {}, { quiet: true }).then(({ data }) => (this.accountID = data.WeChatOpenID), () => {})
    ask('OrgInfo', { ID: this.orgID }, { quiet: true }).then(({ data }) => (this.telephone = data.Telephone), () => {})
  }

  async load(): Promise<void> {
    try {
      const { list = [] } = await askChat<{ list?: ConversationRow[] }>('/msguser/list', {})
      this.rows.value = joinedRows([], list.map((row) => ({ ...row, orgid: row.orgid ?? this.orgID })), this.orgID)
      this.state.value = 'ready'
      await this.readGuests()
    } catch {
      if (this.state.value !== 'ready') this.state.value = 'failed'
    }
  }

  private async readGuests(): Promise<void> {
    const unknown = this.rows.value.map(({ visitorid }) => visitorid).filter((id) => !(id in this.guests.value))
    if (!unknown.length) return
    const { data } = await ask('PatientListByOpenID', { OpenIDList: unknown.join(',') }, { quiet: true })
    this.guests.value = { ...this.guests.value, ...data.items }
  }

  nameOf = ({ visitorid, wxnickname }: Pick<ConversationRow, 'visitorid' | 'wxnickname'>): string =>
    this.guests.value[visitorid]?.PatientName || wxnickname || '咨询客人'

  with(guest: Guest): Conversation {
    const key = conversationKey(guest.visitorid, this.orgID)
    const known = this.conversations.get(key) ?? new Conversation(guest, {
      send: (frame) => this.connection.send(frame), accountID: () => this.accountID, telephone: () => this.telephone,
    })
    this.conversations.set(key, known)
    return known
  }

  private tell(conversation: Conversation, tag: 0 | 1): void {
    const { guest } = conversation
    const [names, salecustomcode] = [conversation.names(), customerCode()]
    this.connection.send({ readvisitorid: guest.visitorid, readaccountid: this.accountID, salecustomcode, ...names, ...(guest.rowID && { readid: guest.rowID }) })
    this.connection.send({
      chattingvisitorid: guest.visitorid, chattingaccountid: this.accountID, chattingsalecustomcode: salecustomcode, chattingaccountuserid: signedIn().UserID, chattingtag: tag, ...names,
    })
  }

  /** The user reads it: the server counts its messages as read. */
  enter(conversation: Conversation): void {
    this.open = conversation
    this.connection.visitorid = conversation.guest.visitorid
    this.tell(conversation, 1)
    this.rows.value = this.rows.value.map((row) => (row.visitorid === conversation.guest.visitorid ? { ...row, status: 1, readnum: 0 } : row))
  }

  leave(conversation: Conversation): void {
    if (this.open !== conversation) return
    this.tell(conversation, 0)
    this.open = undefined
    this.connection.visitorid = '0'
    void this.load()
  }

  private receive({ datatype, data = {} }: Frame): void {
    const values = data as Record<string, never>
    switch (Number(datatype)) {
      case 1: return this.spread(Object.fromEntries(Object.entries(values).map(([key, message]) => [key, [message]])))
      case 4: return this.spread(values)
      case 5: return void this.open?.catchUp().catch(() => {})
      case 3: return void this.listed(Object.values(values))
      case 6: this.rows.value = counted(this.rows.value, values, this.orgID)
    }
  }

  private spread(messages: Record<string, ChatMessage[]>): void {
    for (const [key, arrived] of Object.entries(messages)) {
      const conversation = this.conversations.get(key)
      conversation?.take(arrived)
      if (conversation === this.open && conversation) this.enter(conversation)
      else void this.load()
    }
  }

  private async listed(rows: ConversationRow[]): Promise<void> {
    const before = new Map(this.rows.value.map((row) => [row.visitorid, row.updatetime]))
    const own = rows.filter(({ orgid }) => looseEq(orgid ?? 0, this.orgID))
    this.rows.value = joinedRows(this.rows.value, own, this.orgID)
    await this.readGuests().catch(() => {})
    const row = own.find(({ visitorid, status, updatetime }) =>
      looseEq(status, 0) && updatetime > (before.get(visitorid) ?? '') && visitorid !== this.open?.guest.visitorid)
    if (row) this.news.value = { row, name: this.nameOf(row) }
  }
}

let chat: Chat | undefined
let whose = ''

/** The chat of whoever is signed in. It begins when it is first asked for, and anew with another user or organisation. */
export function useChat(): Chat {
  const { UserID, CurrentOrgID } = signedIn()
  const now = [customerCode(), UserID, CurrentOrgID].join(' ')
  if (!chat || now !== whose) {
    chat?.connection.end()
    whose = now
    chat = new Chat()
    watch(chat.unread, (count) => void (count ? navigator.setAppBadge?.(count) : navigator.clearAppBadge?.())?.catch(() => {}), { immediate: true })
  }
  return chat
}
