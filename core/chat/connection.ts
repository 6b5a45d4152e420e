import ReconnectingSocket from 'partysocket/ws'
import { shallowRef } from 'vue'
import { hasEnded } from '../../platform/ending'
import { readChat, socketUrl } from './server'

export type Frame = Readonly<Record<string, unknown>> & { datatype?: number }

interface Listener {
  /** Called whenever the connection opens. */
  opened: () => void
  arrived: (frame: Frame) => void
}

/** After a longer time in the background, in milliseconds, connections may be dead without notice. */
const shortRest = 10_000

/** The app's only connection to the chat server. It reconnects with growing pauses, and at once when the network or the user returns. */
export class ChatConnection {
  readonly isOpen = shallowRef(false)
  /** The guest to announce at the next connection. */
  visitorid = '0'
  private socket: ReconnectingSocket
  private readonly ends = new AbortController()

  constructor(private readonly listener: Listener) {
    this.socket = this.connect()
    const { signal } = this.ends
    // The old connection doesn't notice that its network is gone.
    for (const event of ['online', 'offline']) addEventListener(event, () => this.renew(), { signal })
    let left = 0
    document.addEventListener('visibilitychange', () => {
      if (document.hidden) left = Date.now()
      else if (!this.isOpen.value || Date.now() - left > shortRest) this.renew()
    }, { signal })
  }

  private connect(): ReconnectingSocket {
    // Unsent messages aren't queued here: their conversation knows which ones have arrived.
    const socket = new ReconnectingSocket(() => socketUrl(this.visitorid), [], { maxEnqueuedMessages: 0, minReconnectionDelay: 500, maxReconnectionDelay: 30_000, connectionTimeout: 8000 })
    socket.addEventListener('open', () => {
      this.isOpen.value = true
      this.listener.opened()
    })
    socket.addEventListener('close', () => (this.isOpen.value = false))
    socket.addEventListener('message', ({ data }) => {
      const frame = parsed(data)
      // Answers the server's heartbeat.
      if (frame?.heart) this.send(frame)
      else if (frame) this.listener.arrived(frame)
    })
    return socket
  }

  /** Reconnects at once, without waiting for the next pause to end. */
  renew(): void {
    this.socket.close()
    this.socket = this.connect()
  }

  /** Returns whether the frame was sent. */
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
