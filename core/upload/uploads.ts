import { onScopeDispose, shallowReactive } from 'vue'
import { stop } from '../../platform/dialogs'
import { chooseDocument } from '../../platform/files'
import { choosePhotos, chooseVideo } from './choose'
import { createfilename, suffixOf } from './names'
import { sizesOf, type PhotoSettings } from './picture-sizes'
import { asJpeg } from './store'
import { inTurn, startTransfer, type Keep, type OwnTransfer } from './transfer'

/** What a page sends to the store while the user goes on. The files go up side by side. */
export function useUploads() {
  const transfers = shallowReactive<OwnTransfer[]>([])
  onScopeDispose(() => [...transfers].forEach(({ giveUp }) => giveUp()), true)

  /** Several files may belong to one record: each is written into it once the one before is saved. */
  const keeping = inTurn()
  const orderly = (keep: Keep): Keep => (stored, file) => keeping(() => keep(stored, file))

  return {
    transfers,
    /** Lets the user take or choose pictures. `keep` hears of each as soon as it is stored. `place`: what they are for. */
    async photos(settings: PhotoSettings, keep: Keep, place?: unknown) {
      for (const file of await choosePhotos(settings)) {
        startTransfer(transfers, { file, prepare: () => sizesOf(file, settings), keep: orderly(keep), place })
      }
    },
    /** Lets the user choose one file of any kind. */
    async document(keep: Keep, place?: unknown) {
      const file = await chooseDocument()
      if (!file) return
      const suffix = suffixOf(file)
      const upload = { name: createfilename() + suffix, content: asJpeg(file), isDocument: true }
      startTransfer(transfers, { file, prepare: async () => ({ uploads: [upload], suffix }), keep: orderly(keep), place })
    },
    /** Lets the user record or choose a video. */
    async video(keep: Keep, place?: unknown) {
      const file = await chooseVideo()
      if (!file) return
      const upload = { name: `${createfilename()}.mp4`, content: file, isVideo: true }
      startTransfer(transfers, { file, prepare: async () => ({ uploads: [upload], suffix: '.mp4' }), keep: orderly(keep), place })
    },
    /** Before a save: waits until all have arrived, or tells the user that one has not. */
    async arrived() {
      await Promise.all(transfers.map(({ ended }) => ended()))
      if (transfers.length) stop('有文件上传失败，请重新上传或移除')
    },
  }
}
