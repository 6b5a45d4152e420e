import ReconnectingSocket from 'partysocket/ws'
import { shallowRef } from 'vue'
import { socketUrl } from './server'

export type Frame = Readonly<Record<string, unknown>>

interface Listener {
  /** The line is there, for the first time or again. */
  opened: () => void
  arrived: (frame: Frame) => void
}

/** The app's one line to the chat server. It comes back by itself: after growing pauses, and at once when the network or the user does. */
export class ChatConnection {
  readonly isOpen = shallowRef(false)
  /** Whom the server is told at the next connection. */
  visitorid = '0'
  private readonly socket: ReconnectingSocket
  private readonly ends: (() => void)[] = []

  constructor({ opened, arrived }: Listener) {
    // What isn't sent waits in its conversation, which knows what has arrived meanwhile.
    this.socket = new ReconnectingSocket(() => socketUrl(this.visitorid), [], { maxEnqueuedMessages: 0, minReconnectionDelay: 500, maxReconnectionDelay: 30_000, connectionTimeout: 8000 })
    this.socket.addEventListener('open', () => {
      this.isOpen.value = true
      opened()
    })
    this.socket.addEventListener('close', () => (this.isOpen.value = false))
    this.socket.addEventListener('message', ({ data }) => {
      const frame = parsed(data)
      // The server asks whether anybody is there.
      if (frame?.heart) this.send(frame)
      else if (frame) arrived(frame)
    })

    const back = () => document.hidden || this.isOpen.value || this.socket.reconnect()
    for (const [target, event] of [[window, 'online'], [document, 'visibilitychange']] as const) {
      target.addEventListener(event, back)
      this.ends.push(() => target.removeEventListener(event, back))
    }
  }

  /** Answers whether it went out. */
  send(frame: Frame): boolean {
    if (!this.isOpen.value) return false
    this.socket.send(JSON.stringify(frame))
    return true
  }

  end(): void {
    for (const end of this.ends) end()
    this.isOpen.value = false
    this.socket.close()
  }
}

function parsed(data: unknown): Frame | undefined {
  try {
    return JSON.parse(String(data)) as Frame
  } catch {
    return undefined
  }
}
