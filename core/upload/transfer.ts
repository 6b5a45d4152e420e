import { shallowReactive } from 'vue'
import { complain } from '../../platform/dialogs'
import { isHandled } from '../../platform/handled'
import { NoAnswer } from '../request'
import { uploadFault, send, type Stored } from './sending'
import { Unusable, type StoredParts } from './store'

/** Saves a stored file in its record. If that fails, the user can retry as after a failed upload. */
export type SaveFile = (stored: Stored, file: File) => unknown

/** A file on its way. It stays visible until it is stored and saved, or the user gives up. */
export interface Transfer {
  readonly file: File
  /** The field or record that the file belongs to. */
  readonly place: unknown
  /** The address of the picture on the phone. */
  readonly picture: string | undefined
  /** The uploaded share, from 0 to 1. */
  share: number
  /** The reason of a failure. */
  fault: string
  /** Tries again. */
  again(): void
  giveUp(): unknown
}

/** Runs tasks one after the other, in the order of the calls. */
export function inTurn() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(work: () => Result | Promise<Result>): Promise<Result> => {
    const mine = last.then(work)
    last = mine.catch(() => {})
    return mine
  }
}

/** One picture at a time, because decoded pictures need much memory. */
const preparing = inTurn()

interface Order {
  file: File
  prepare: () => Promise<StoredParts>
  save: SaveFile
  place?: unknown
  /** The text for a failed transfer. */
  failed?: string
}

/** Starts an upload. It appears in `list` until it ends. */
export function startTransfer(list: Transfer[], { file, prepare, save, place, failed }: Order) {
  let parts: Promise<StoredParts> | undefined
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
      // `moveTo` may have replaced `save` while the last one ran.
      for (let tried; isOnItsWay() && tried !== save;) {
        tried = save
        await tried(stored, file)
      }
      remove()
    } catch (error) {
      Object.assign(transfer, { fault: uploadFault(error, failed), isRefused: isHandled(error) && !(error instanceof NoAnswer) })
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
    /** The server refused the file, so automatic retries are pointless. */
    isRefused: false,
    again: () => void (transfer.fault && (running = deliver())),
    giveUp() {
      remove()
      end.abort()
    },
    /** Resolves when the transfer has succeeded or failed. */
    ended: () => running,
    /** All files to store. */
    parts: prepared,
    /** Moves the transfer to another list, so that the user can leave the page. */
    moveTo(other: Transfer[], order: Pick<Order, 'save' | 'place'>) {
      leave()
      list = other
      save = order.save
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
