import ReconnectingSocket from 'partysocket/ws'
import { shallowRef } from 'vue'
import { hasEnded } from '../../platform/ending'
import { readChat, socketUrl } from './server'

export type Frame = Readonly<Record<string, unknown>> & { datatype?: number }

interface Listener {
  /** The line is there, for the first time or again. */
  opened: () => void
  arrived: (frame: Frame) => void
}

/** While the phone rests for longer than this, its lines die without anybody noticing. */
const shortRest = 10_000

/** The app's one line to the chat server. It comes back by itself: after growing pauses, and at once when the network or the user does. */
export class ChatConnection {
  readonly isOpen = shallowRef(false)
  /** Whom the server is told at the next connection. */
  visitorid = '0'
  private socket: ReconnectingSocket
  private readonly ends = new AbortController()

  constructor(private readonly listener: Listener) {
    this.socket = this.connect()
    const { signal } = this.ends
    // The old line doesn't know yet that its network is gone.
    for (const event of ['online', 'offline']) addEventListener(event, () => this.renew(), { signal })
    let left = 0
    document.addEventListener('visibilitychange', () => {
      if (document.hidden) left = Date.now()
      else if (!this.isOpen.value || Date.now() - left > shortRest) this.renew()
    }, { signal })
  }

  private connect(): ReconnectingSocket {
    // What isn't sent waits in its conversation, which knows what has arrived meanwhile.
    const socket = new ReconnectingSocket(() => socketUrl(this.visitorid), [], { maxEnqueuedMessages: 0, minReconnectionDelay: 500, maxReconnectionDelay: 30_000, connectionTimeout: 8000 })
    socket.addEventListener('open', () => {
      this.isOpen.value = true
      this.listener.opened()
    })
    socket.addEventListener('close', () => (this.isOpen.value = false))
    socket.addEventListener('message', ({ data }) => {
      const frame = parsed(data)
      // The server asks whether anybody is there.
      if (frame?.heart) this.send(frame)
      else if (frame) this.listener.arrived(frame)
    })
    return socket
  }

  /** A new line now, however long the next pause would have been. */
  renew(): void {
    this.socket.close()
    this.socket = this.connect()
  }

  /** Answers whether it went out. */
  send(frame: Frame): boolean {
    return this.isOpen.value && !hasEnded() && this.socket.send(JSON.stringify(frame))
  }

  end(): void {
    this.ends.abort()
    this.socket.close()
  }
}

function parsed(data: unknown): Frame | undefined {
  try {
    return readChat(String(data)) as Frame
  } catch {
    return undefined
  }
}
