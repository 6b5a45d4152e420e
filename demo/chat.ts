/*
 * Plays the server side of a guest chat, over WebSocket and HTTP. Frames from the app pass through
 * `read` to `receive`, which stores new messages with `add` and sends them to all connected
 * sockets with `tell`; a timer then lets the guest reply through `hear`. `answer` serves the list
 * of talks and their history over HTTP from the same `talks`. Everything lies in memory, and the
 * clinic supplies the time and the format of numbers. Sockets can connect only after `listen` has
 * been given an HTTP server.
 */
import type { IncomingMessage, Server } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { conversationKey, type ChatMessage, type ConversationRow } from '../records/chat'
import type { Clinic } from './clinic'
import { dateTime } from './clock'

interface Kept extends ChatMessage {
  id: number
  content: string
}

interface Talk extends ConversationRow {
  messages: Kept[]
}

/** Guests by their account on the messaging platform. */
const followers: Readonly<Record<string, number>> = { 'wx-zhang': 1, 'wx-li': 2, 'wx-chen': 3 }
export const chatToken = 'demo0000'

/** The clinic's guests with these accounts. */
export const followersOf = ({ patients }: Clinic, accounts = ''): Record<string, object> => Object.fromEntries(accounts.split(',').flatMap((id) => {
  // An account without a guest is left out, so the result can have fewer entries than the accounts
  // asked for.
  const guest = patients.find(followers[id])
  if (!guest) return []
  const { ID, PatientName, Sex, FileDirectory, PhotoThumbnailFile } = guest
  return [[id, { ID, PatientName, Sex, FileDirectory, PhotoThumbnailFile }]]
}))

/** The texts and numbers in a frame. Other values are dropped, because some of them can't be converted to texts. */
function read(frame: string): Record<string, unknown> {
  try {
    // The text `null` is valid JSON, but Object.entries throws on it, so it ends in the catch like
    // broken JSON. Nested objects must go because `receive` calls String on the values, and String
    // throws on one like {"toString":0}.
    return Object.fromEntries(Object.entries(JSON.parse(frame) as object).filter(([, value]) => /^(string|number)$/.test(typeof value)))
  } catch {
    return {}
  }
}

/** The chat server, with guests who reply. */
export class ChatServer {
  readonly talks: Talk[] = []
  /** The delay of a guest's reply in milliseconds. Undefined: no reply. */
  thinks: number | undefined = 1500
  /** The last received frames, oldest first. */
  readonly frames: Readonly<Record<string, unknown>>[] = []
  private readonly sockets = new Set<WebSocket>()
  private readonly server = new WebSocketServer({ noServer: true, maxPayload: 100_000 })
  private isGone = false
  /**
   * Shared by all talks, so IDs are unique and rise within each talk. Paging by the last message
   * in `answer` relies on this.
   */
  private lastID = 0

  constructor(private readonly clinic: Clinic) {
    this.hear('wx-zhang', '你好，我想预约洗牙')
    this.hear('wx-li', '昨天补的牙还有点酸，正常吗？')
    this.hear('wx-new', '请问矫正大概多少钱？', '小雨')
  }

  listen(http: object): void {
    const server = http as Server
    server.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
      if (this.isGone || !request.url?.startsWith('/chat/msg/')) return void socket.destroy()
      this.server.handleUpgrade(request, socket, head, (client) => {
        this.sockets.add(client)
        client.on('close', () => this.sockets.delete(client))
        client.on('message', (text) => this.receive(read(String(text))))
        // An invalid frame only closes its own connection. Without a listener it would end the process.
        client.on('error', () => {})
      })
    })
  }

  /** Closes all connections and refuses new ones until `back` is called. */
  cut(): void {
    // Set before the connections end, so that a client that reconnects at once is already refused.
    this.isGone = true
    for (const socket of this.sockets) socket.terminate()
  }
  back(): void {
    this.isGone = false
  }

  /** Handles requests over HTTP. */
  answer(path: string, asked: Record<string, string>, token: string | undefined): { code: number; msg?: string; data?: unknown } {
    if (token !== chatToken) return { code: 401, msg: 'token' }
    if (this.isGone) return { code: 500, msg: 'gone' }
    if (path === 'msguser/list') {
      return { code: 1200, data: { list: this.talks.filter(({ orgid }) => String(orgid) === asked.orgid).map(({ messages: _, ...row }) => row) } }
    }
    // A guest without a talk gets an empty list, not an error. IDs of organisations are compared
    // as texts because the parameters arrive as texts.
    const messages = this.talks.find(({ visitorid, orgid }) => visitorid === asked.visitorid && String(orgid) === asked.orgid)?.messages ?? []
    const [size, page] = [Number(asked.pageSize), Number(asked.pageNum)]
    if (!Number.isInteger(page)) return { code: 400, msg: 'pageNum' }
    // Some servers page by number, others by the last message.
    const from = this.clinic.dialect === 'texts' ? (page - 1) * size : messages.filter(({ id }) => asked.id && id >= Number(asked.id)).length
    // Newest first. With messages 1 to 5 and `asked.id` 3, three messages have an ID of 3 or more,
    // so `from` is 3 and the list continues with 2 and 1. By number, page 2 of size 2 skips (2 -
    // 1) * 2 = 2 messages.
    const found = messages.toReversed().slice(from)
    return { code: 1200, data: { list: found.slice(0, size), hasNextPage: found.length > size } }
  }

  /** Some servers write numbers as texts. */
  written(reply: object): string {
    return JSON.stringify(reply, (_name, value: unknown) => (typeof value === 'number' && this.clinic.dialect === 'texts' ? String(value) : value))
  }

  /** Adds a message from a guest. */
  hear(visitorid: string, content: string, wxnickname = ''): Kept {
    // This must come before `talkWith`: it creates a missing talk with the nickname, while the
    // call below would create it without one.
    const message = this.add(visitorid, { type: 1, content, contenttype: 'text', msgsign: '' }, wxnickname)
    const talk = this.talkWith(visitorid)
    Object.assign(talk, { status: 0, readnum: (talk.readnum ?? 0) + 1 })
    this.tell({ datatype: 1, data: { [conversationKey(visitorid, 1)]: message } })
    const { messages: _, ...row } = talk
    this.tell({ datatype: 3, data: { [conversationKey(visitorid, 1)]: row } })
    return message
  }

  close(): void {
    for (const socket of this.sockets) socket.terminate()
    this.server.close()
  }

  private talkWith(visitorid: string, wxnickname = ''): Talk {
    const known = this.talks.find((talk) => talk.visitorid === visitorid)
    if (known) return known
    // The number of talks can serve as the ID because this class never removes one.
    const talk: Talk = { id: this.talks.length + 1, visitorid, orgid: 1, status: 1, updatetime: '', wxnickname, messages: [] }
    this.talks.push(talk)
    return talk
  }

  private add(visitorid: string, message: Omit<Kept, 'id' | 'sendtime'>, wxnickname = ''): Kept {
    const talk = this.talkWith(visitorid, wxnickname)
    const kept: Kept = { ...message, id: ++this.lastID, sendtime: dateTime(this.clinic.now()) }
    talk.messages.push(kept)
    Object.assign(talk, { precontent: kept.content, updatetime: kept.sendtime })
    return kept
  }

  private tell(frame: object): void {
    for (const socket of this.sockets) socket.send(this.written(frame))
  }

  private receive(frame: Record<string, unknown>): void {
    // `push` returns the new length, so the 101st frame drops the oldest. Invalid frames are kept
    // too, as empty objects.
    if (this.frames.push(frame) > 100) this.frames.shift()
    if (frame.readvisitorid) {
      // Reading marks the talk as read and tells all sockets, so other windows of the app can
      // reset their count as well. A talk is created if the guest has none.
      const { visitorid, orgid, readnum } = Object.assign(this.talkWith(String(frame.readvisitorid)), { status: 1, readnum: 0 })
      this.tell({ datatype: 6, data: { [conversationKey(visitorid, orgid)]: { readnum, salecustomcode: frame.salecustomcode, orgid } } })
    }
    if (!frame.msgsign || !frame.visitorid) return
    const [visitorid, msgsign] = [String(frame.visitorid), String(frame.msgsign)]
    // A repeated message has the same mark.
    const isKnown = this.talkWith(visitorid).messages.find((message) => message.msgsign === msgsign)
    // A repeated message isn't stored again, but the stored one is sent out once more, so a sender
    // that missed the first frame still gets it. Messages from guests have an empty mark and can't
    // match here.
    const message = isKnown ?? this.add(visitorid, { type: 0, content: String(frame.content), contenttype: 'text', msgsign, UserID: Number(frame.accountuserid) })
    this.tell({ datatype: 1, data: { [conversationKey(visitorid, frame.orgid)]: message } })
    // Only a new message gets a reply. `unref` lets the process end while a reply is still
    // waiting.
    if (!isKnown && this.thinks !== undefined) setTimeout(() => this.hear(visitorid, '好的，谢谢！'), this.thinks).unref()
  }
}
