import { onScopeDispose, shallowReactive } from 'vue'
import { stop } from '../../platform/dialogs'
import { chooseDocument } from '../../platform/files'
import { choosePhotos, chooseVideo } from './choose'
import { createfilename, suffixOf } from './names'
import { sizesOf, type PhotoSettings } from './picture-sizes'
import { asJpeg } from './store'
import { inTurn, startTransfer, type SaveFile, type OwnTransfer } from './transfer'

/** The uploads of a page. They run in parallel while the user continues. */
export function useUploads() {
  const transfers = shallowReactive<OwnTransfer[]>([])
  onScopeDispose(() => [...transfers].forEach(({ giveUp }) => giveUp()), true)

  /** Saves the files in their records one by one, because several may belong to the same record. */
  const saving = inTurn()
  const orderly = (save: SaveFile): SaveFile => (stored, file) => saving(() => save(stored, file))

  return {
    transfers,
    /** Takes or chooses pictures. `save` receives each stored one. `place`: the field or record they belong to. */
    async photos(settings: PhotoSettings, save: SaveFile, place?: unknown) {
      for (const file of await choosePhotos(settings)) {
        startTransfer(transfers, { file, prepare: () => sizesOf(file, settings), save: orderly(save), place })
      }
    },
    /** Chooses a file of any type. */
    async document(save: SaveFile, place?: unknown) {
      const file = await chooseDocument()
      if (!file) return
      const upload = { name: createfilename() + suffixOf(file), content: asJpeg(file), isDocument: true }
      startTransfer(transfers, { file, prepare: async () => ({ uploads: [upload] }), save: orderly(save), place })
    },
    /** Records or chooses a video. */
    async video(save: SaveFile, place?: unknown) {
      const file = await chooseVideo()
      if (!file) return
      const upload = { name: `${createfilename()}.mp4`, content: file, isVideo: true }
      startTransfer(transfers, { file, prepare: async () => ({ uploads: [upload] }), save: orderly(save), place, failed: '上传失败，请重试' })
    },
    /** Waits for all uploads before a save. Stops with a message if one has failed. */
    async arrived() {
      await Promise.all(transfers.map(({ ended }) => ended()))
      if (transfers.length) stop('有文件上传失败，请重新上传或移除')
    },
  }
}
