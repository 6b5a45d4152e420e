import { onScopeDispose, shallowReactive } from 'vue'
import { stop, toast } from '../../platform/dialogs'
import { chooseDocument } from '../../platform/files'
import { choosePhotos } from './choose'
import { createfilename, suffixOf } from './names'
import { sizesOf, type PhotoSettings } from './picture-sizes'
import { faultOf, send, type Stored } from './sending'
import { asJpeg, Unusable, type Parts } from './store'

/** A file on its way. It stays on show until it is stored and kept, or the user gives it up. */
export interface Transfer {
  readonly file: File
  /** What it is for, where a page has several places for files. */
  readonly place: unknown
  /** The picture as it lies on the phone. */
  readonly picture: string | undefined
  /** How much has left the phone, from 0 to 1. */
  share: number
  /** Why it has not arrived. */
  fault: string
  /** Another try. */
  again(): void
  giveUp(): void
}

/** Puts a stored file where it belongs. Where that fails, the user can try again as if the upload had failed. */
type Keep = (stored: Stored, file: File) => unknown

/** What a page sends to the store while the user goes on. The files go up side by side. */
export function useUploads() {
  const transfers = shallowReactive<Transfer[]>([])
  const running = new Set<Promise<void>>()
  /** One at a time: a phone has no room for many open pictures, and a record takes one change after the other. */
  const inTurn = () => {
    let last: Promise<unknown> = Promise.resolve()
    return <Result>(work: () => Result | Promise<Result>): Promise<Result> => {
      const mine = last.then(work)
      last = mine.catch(() => {})
      return mine
    }
  }
  const [preparing, keeping] = [inTurn(), inTurn()]

  function start(file: File, prepare: () => Promise<Parts>, keep: Keep, place: unknown) {
    let parts: Parts | undefined
    let stored: Stored | undefined
    let end = new AbortController()
    const isHere = () => transfers.includes(transfer)

    async function deliver() {
      end = new AbortController()
      Object.assign(transfer, { share: 0, fault: '' })
      try {
        parts ??= await preparing(prepare)
        if (!isHere()) return
        stored ??= await send(parts, end, (share) => (transfer.share = share))
        await keeping(() => isHere() && keep(stored!, file))
        remove()
      } catch (error) {
        transfer.fault = faultOf(error)
        if (!isHere() || !(error instanceof Unusable)) return
        toast(error.text)
        remove()
      }
    }
    function run() {
      const delivery = deliver().finally(() => running.delete(delivery))
      running.add(delivery)
    }
    function remove() {
      const at = transfers.indexOf(transfer)
      if (at < 0) return
      transfers.splice(at, 1)
      if (transfer.picture) URL.revokeObjectURL(transfer.picture)
    }
    function giveUp() {
      remove()
      end.abort()
    }

    const transfer: Transfer = shallowReactive({
      file,
      place,
      picture: file.type.startsWith('image/') ? URL.createObjectURL(file) : undefined,
      share: 0,
      fault: '',
      again: () => void (transfer.fault && run()),
      giveUp,
    })
    transfers.push(transfer)
    run()
  }

  onScopeDispose(() => [...transfers].forEach(({ giveUp }) => giveUp()), true)

  return {
    transfers,
    /** Lets the user take or choose pictures. `keep` hears of each as soon as it is stored. */
    async photos(settings: PhotoSettings, keep: Keep, place?: unknown) {
      for (const photo of await choosePhotos(settings)) start(photo, () => sizesOf(photo, settings), keep, place)
    },
    /** Lets the user choose one file of any kind. */
    async document(keep: Keep, place?: unknown) {
      const file = await chooseDocument()
      if (!file) return
      const suffix = suffixOf(file)
      const upload = { name: createfilename() + suffix, content: asJpeg(file), isDocument: true }
      start(file, async () => ({ uploads: [upload], suffix }), keep, place)
    },
    /** Before a save: waits until all have arrived, or tells the user that one has not. */
    async arrived() {
      while (running.size) await Promise.all(running)
      if (transfers.length) stop('有文件上传失败，请重新上传或移除')
    },
  }
}

export type Uploads = ReturnType<typeof useUploads>
