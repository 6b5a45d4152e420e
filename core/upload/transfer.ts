import { shallowReactive } from 'vue'
import { complain } from '../../platform/dialogs'
import { isTold } from '../../platform/told'
import { NoAnswer } from '../request'
import { faultOf, send, type Stored } from './sending'
import { Unusable, type Parts } from './store'

/** Puts a stored file where it belongs. Where that fails, the user can try again as if the upload had failed. */
export type Keep = (stored: Stored, file: File) => unknown

/** A file on its way. It stays on show until it is stored and kept, or the user gives it up. */
export interface Transfer {
  readonly file: File
  /** What it is for. */
  readonly place: unknown
  /** The picture as it lies on the phone. */
  readonly picture: string | undefined
  /** How much has left the phone, from 0 to 1. */
  share: number
  /** Why it has not arrived. */
  fault: string
  /** Another try. */
  again(): void
  giveUp(): unknown
}

/** One after the other, in the order in which they are asked for. */
export function inTurn() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(work: () => Result | Promise<Result>): Promise<Result> => {
    const mine = last.then(work)
    last = mine.catch(() => {})
    return mine
  }
}

/** A phone has no room for many open pictures. */
const preparing = inTurn()

export interface Order {
  file: File
  prepare: () => Promise<Parts>
  keep: Keep
  place?: unknown
}

/** Sends a file at once, and shows it in `list` for as long as it is on its way. */
export function startTransfer(list: Transfer[], { file, prepare, keep, place }: Order) {
  let parts: Promise<Parts> | undefined
  let stored: Stored | undefined
  let end = new AbortController()
  let running = Promise.resolve()

  const prepared = () => (parts ??= preparing(prepare).catch((error: unknown) => {
    parts = undefined
    throw error
  }))

  async function deliver() {
    end = new AbortController()
    Object.assign(transfer, { share: 0, fault: '' })
    try {
      const ready = await prepared()
      if (!isOnItsWay()) return
      stored ??= await send(ready, end, (share) => (transfer.share = share))
      // `moveTo` may have given it another `keep` while the last one ran.
      for (let kept; isOnItsWay() && kept !== keep;) {
        kept = keep
        await kept(stored, file)
      }
      remove()
    } catch (error) {
      Object.assign(transfer, { fault: faultOf(error), isRefused: isTold(error) && !(error instanceof NoAnswer) })
      if (!isOnItsWay() || !(error instanceof Unusable)) return
      complain(error.text)
      remove()
    }
  }
  const isOnItsWay = () => list.includes(transfer)
  function leave() {
    if (isOnItsWay()) list.splice(list.indexOf(transfer), 1)
  }
  function remove() {
    leave()
    if (transfer.picture) URL.revokeObjectURL(transfer.picture)
  }

  const transfer = shallowReactive({
    file,
    place,
    picture: file.type.startsWith('image/') ? URL.createObjectURL(file) : undefined,
    share: 0,
    fault: '',
    /** The server has refused the file: sending it again by itself is of no use. */
    isRefused: false,
    again: () => void (transfer.fault && (running = deliver())),
    giveUp() {
      remove()
      end.abort()
    },
    /** Resolves when it has arrived or failed. */
    ended: () => running,
    /** All that is stored of it. */
    parts: prepared,
    /** It goes on elsewhere: the page that it was taken on needn't wait. */
    moveTo(other: Transfer[], order: Pick<Order, 'keep' | 'place'>) {
      leave()
      list = other
      keep = order.keep
      transfer.place = order.place
      list.push(transfer)
      transfer.again()
    },
  })
  list.push(transfer)
  running = deliver()
  return transfer
}

export type OwnTransfer = ReturnType<typeof startTransfer>
