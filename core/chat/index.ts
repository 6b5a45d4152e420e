/*
 * Keeps one chat alive for the signed-in user and connects three things: the socket, the list of
 * conversations and the conversations opened so far. Frames from the socket go to receive, which
 * passes messages to their conversation or updates the rows. Whatever the frames leave open is
 * fetched again with load. A page gets the chat from useChat, takes a conversation with with, then
 * calls enter and later leave, because the open conversation decides what counts as read. Each new
 * connection reloads the list and enters the open conversation again.
 */
import { computed, shallowRef, watch } from 'vue'
import { onForeground } from '../../platform/app'
import { playReceived } from '../../platform/sounds'
import { conversationKey, withUnread, joinedRows, type ChatMessage, type ConversationRow } from '../../records/chat'
import type { PatientRow } from '../../records/patient'
import type { User } from '../../records/user'
import { ask } from '../ask'
import { signedIn } from '../user'
import { localStorageUtils } from '../storage'
import { ChatConnection, type Frame } from './connection'
import { Conversation, type ChatGuest } from './conversation'
import { askChat, customerCode } from './server'

export { draftsAt, getPatientMsgInput, setPatientMsgInput, unsentAt } from './drafts'

type Known = Pick<PatientRow, 'ID' | 'PatientName' | 'Sex' | 'FileDirectory' | 'PhotoThumbnailFile'>

/** A new message to announce. */
interface News {
  row: ConversationRow
  name: string
}

/** The chat of one user in one organisation. It stays active while the user works on other pages. */
class Chat {
  readonly orgID = signedIn().CurrentOrgID
  readonly rows = shallowRef<ConversationRow[]>([])
  readonly state = shallowRef<'loading' | 'ready' | 'failed'>('loading')
  /** The clinic's guests by their account on the messaging platform. */
  readonly guests = shallowRef<Readonly<Record<string, Known>>>({})
  /**
   * Counts conversations with status 0, not their single messages.
   */
  readonly unread = computed(() => this.rows.value.filter(({ status }) => status === 0).length)
  readonly news = shallowRef<News>()
  /** The user's photo for their messages. */
  readonly user = shallowRef<Pick<User, 'FileDirectory' | 'ImageFile'>>()
  /**
   * Keyed like the message frames, so that spread can find the receiver. Conversations stay here
   * after leave, which keeps their unsent messages and timers going.
   */
  private readonly conversations = new Map<string, Conversation>()
  private open: Conversation | undefined
  private readonly accountID = localStorageUtils.getParam('WeChatOpenID') ?? ''
  private telephone = ''
  /**
   * The number of the latest request for the list; shown is that of the displayed reply. If
   * request 2 answers first, shown becomes 2 and the late reply 1 is dropped.
   */
  private loads = 0
  private shown = 0
  private soon?: ReturnType<typeof setTimeout>

  readonly connection = new ChatConnection({
    opened: () => {
      void this.load()
      ask('UserInfo', { ID: signedIn().UserID }, { quiet: true }).then(({ data }) => (this.user.value = data), () => {})
      ask('OrgInfo', { ID: this.orgID }, { quiet: true }).then(({ data }) => (this.telephone = data.Telephone), () => {})
      // Clears the marks of the old connection first, since only unmarked messages are posted
      // again. The open conversation is left out here because enter makes it catch up.
      for (const one of this.conversations.values()) {
        one.lineOpened()
        if (one !== this.open && one.unsent.value.some(({ state }) => state === 'sending')) void one.catchUp()
      }
      if (this.open) this.enter(this.open)
    },
    arrived: (frame) => this.receive(frame),
  })
  // Messages that arrived in the background are marked as read on return.
  private readonly stopListening = onForeground(() => this.open && this.enter(this.open))

  /**
   * The list is requested at once, so it can appear even while the socket is still connecting.
   */
  constructor() {
    void this.load()
  }

  load = async (): Promise<void> => {
    const load = ++this.loads
    try {
      const { list = [] } = await askChat<{ list?: ConversationRow[] }>('/msguser/list', { orgid: this.orgID })
      // Ignores replies that are older than the displayed one.
      if (load < this.shown) return
      this.shown = load
      this.show(joinedRows([], list.map((row) => ({ ...row, orgid: row.orgid ?? this.orgID })), this.orgID))
      this.state.value = 'ready'
      await this.readGuests(list)
    } catch {
      // Once a list has been shown, a failed reload leaves it in place.
      if (this.state.value !== 'ready') this.state.value = 'failed'
    }
  }

  /** Loads the list once for several messages in a row. */
  private loadSoon(): void {
    // A running timer is kept, not restarted: messages at 0, 200 and 400 ms cause one load at 500
    // ms.
    this.soon ??= setTimeout(() => {
      this.soon = undefined
      void this.load()
    }, 500)
  }

  /** Shows the list. The open conversation counts as read, even if the server doesn't know yet. */
  private show(rows: ConversationRow[]): void {
    this.rows.value = rows.map((row) => (this.isReading(row.visitorid) ? { ...row, status: 1, readnum: 0 } : row))
  }
  /**
   * In a hidden page nothing counts as being read, so rows stay unread until the return to the
   * foreground enters the conversation again.
   */
  private readonly isReading = (visitorid: string) => !document.hidden && this.open?.guest.visitorid === visitorid

  private async readGuests(rows: readonly ConversationRow[]): Promise<void> {
    if (!rows.length) return
    const { data } = await ask('PatientListByOpenID', { OpenIDList: rows.map(({ visitorid }) => visitorid).join(',') }, { quiet: true })
    // Merged into the earlier guests, because a call may cover only a few rows.
    if (data.items && Object.keys(data.items).length) this.guests.value = { ...this.guests.value, ...data.items }
  }

  nameOf = ({ visitorid, wxnickname }: Pick<ConversationRow, 'visitorid' | 'wxnickname'>): string =>
    this.guests.value[visitorid]?.PatientName || wxnickname || '咨询客人'

  with(guest: ChatGuest): Conversation {
    const key = conversationKey(guest.visitorid, this.orgID)
    const known = this.conversations.get(key) ?? new Conversation(guest, {
      // These functions look the values up at each call, so a telephone number that arrives later
      // is still used.
      isOpen: () => this.connection.isOpen.value, isRead: () => this.open?.key === key, send: (frame) => this.connection.send(frame), renew: () => this.connection.renew(),
      accountID: () => this.accountID, telephone: () => this.telephone,
    })
    this.conversations.set(key, known)
    return known
  }

  /** Marks the conversation as read on the server. */
  private tellRead(conversation: Conversation): void {
    const { guest } = conversation
    this.connection.send({
      readvisitorid: guest.visitorid, readaccountid: this.accountID, salecustomcode: customerCode(), ...conversation.names(), ...(guest.rowID && { readid: guest.rowID }),
    })
    // Passes the rows through show again, which sets the open conversation to status 1 and readnum
    // 0.
    this.show(this.rows.value)
  }

  private tellPlace(conversation: Conversation, chattingtag: 0 | 1): void {
    this.connection.send({
      chattingvisitorid: conversation.guest.visitorid, chattingaccountid: this.accountID, chattingsalecustomcode: customerCode(),
      chattingaccountuserid: signedIn().UserID, chattingtag, ...conversation.names(),
    })
  }

  /** Called when the user opens the conversation. */
  enter(conversation: Conversation): void {
    // Must come before tellRead, whose call of show depends on the open conversation. The
    // visitorid below only affects the address of the next connection.
    this.open = conversation
    this.connection.visitorid = conversation.guest.visitorid
    this.tellRead(conversation)
    this.tellPlace(conversation, 1)
    void conversation.catchUp()
  }

  leave(conversation: Conversation): void {
    // If another conversation has been entered meanwhile, a late leave of the old one must not
    // close it.
    if (this.open !== conversation) return
    this.tellRead(conversation)
    this.tellPlace(conversation, 0)
    this.open = undefined
    this.connection.visitorid = '0'
    void this.load()
  }

  private receive({ datatype, data = {} }: Frame): void {
    const values = data as Record<string, never>
    switch (datatype) {
      // Brings single messages into the form of case 4: { key: message } becomes { key: [message]
      // }.
      case 1: return this.spread(Object.fromEntries(Object.entries(values).map(([key, message]) => [key, [message]])))
      case 4: return this.spread(values)
      case 5: return void this.open?.catchUp()
      case 3: return void this.listed(Object.values(values))
      case 6: this.show(withUnread(this.rows.value, values, this.orgID))
    }
  }

  private spread(messages: Record<string, ChatMessage[]>): void {
    for (const [key, arrived] of Object.entries(messages)) {
      const conversation = this.conversations.get(key)
      const isNew = conversation?.take(arrived)
      // Conversations that aren't open get their row from a reload. In the open one, only messages
      // it didn't hold yet play the sound.
      if (!conversation || conversation !== this.open) this.loadSoon()
      else if (isNew && !document.hidden) {
        playReceived()
        this.tellRead(conversation)
      }
    }
  }

  private async listed(rows: ConversationRow[]): Promise<void> {
    // Taken before show replaces the rows, to compare old and new below.
    const before = new Map(this.rows.value.map((row) => [row.visitorid, row]))
    const own = rows.filter(({ orgid }) => (orgid ?? 0) === this.orgID)
    this.show(joinedRows(this.rows.value, own, this.orgID))
    // At most one row per frame is announced: the first unread one that is new, has a later
    // updatetime or a different precontent. A repeated row stays silent.
    const row = own.find(({ visitorid, status, updatetime, precontent }) => {
      const known = before.get(visitorid)
      return status === 0 && !this.isReading(visitorid) && (!known || updatetime > known.updatetime || precontent !== known.precontent)
    })
    if (!row) return
    playReceived()
    // Fetches the guest's name first. If that fails, nameOf falls back to the nickname.
    await this.readGuests(own).catch(() => {})
    this.news.value = { row, name: this.nameOf(row) }
  }

  end(): void {
    this.stopListening()
    this.connection.end()
  }
}

let chat: Chat | undefined
let chatUser = ''

/** The signed-in user's chat. Created on first use and again for another user or organisation. */
export function useChat(): Chat {
  const { UserID, CurrentOrgID } = signedIn()
  const now = [customerCode(), UserID, CurrentOrgID].join(' ')
  if (!chat || now !== chatUser) {
    // Closes the old connection before the new chat opens its own.
    endChat()
    chatUser = now
    chat = new Chat()
    // Not every platform has app badges, hence the optional calls. A count of 0 clears the badge.
    watch(chat.unread, (count) => void (count ? navigator.setAppBadge?.(count) : navigator.clearAppBadge?.())?.catch(() => {}), { immediate: true })
  }
  return chat
}

/** Ends the chat after a sign-out or a change of organisation. */
export function endChat(): void {
  chat?.end()
  chat = undefined
}
