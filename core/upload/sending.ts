import { tryAgain } from '../../platform/dialogs'
import { topWindow } from '../../platform/page-window'
import { isHandled, Handled } from '../../platform/handled'
import { showWaiting } from '../../platform/waiting'
import { originalOf } from '../../records/stored-names'
import { NoAnswer } from '../request'
import { getServerFile } from '../stored-files'
import { putOnServer } from './clinic-server'
import { credentials, putObject } from './object-storage'
import type { StoredParts, Store, Upload } from './store'

/** The stored file's name and folder, as records keep them. */
export interface Stored {
  Filename: string
  FileDirectory: string
}

/** Opens the store that the clinic uses. */
export async function openStore(): Promise<Store> {
  const mode = String(getServerFile().ServerMode)
  if (mode === '1') return putOnServer
  if (mode !== '0') throw new Error('no store is chosen')
  const granted = await credentials()
  return (upload, signal, onShare) => putObject(upload, signal, granted, onShare)
}

/** Milliseconds without progress after which a connection counts as lost. Slow ones are fine. */
const patience = 30_000

/** Tries once to store a file with all its parts. `onShare` receives the uploaded share from 0 to 1. */
export async function send({ uploads, suffix }: StoredParts, end: AbortController, onShare: (share: number) => void = () => {}): Promise<Stored> {
  const total = uploads.reduce((sum, { content }) => sum + content.size, 0)
  const sent = new Map<Upload, number>()
  const ended = new Promise<never>((_, reject) => end.signal.addEventListener('abort', () => reject(end.signal.reason)))
  const put = (store: Store) => async (upload: Upload) => {
    let timer: ReturnType<typeof setTimeout>
    const moves = (share = 0) => {
      clearTimeout(timer)
      timer = setTimeout(() => end.abort(), patience)
      sent.set(upload, share * upload.content.size)
      onShare([...sent.values()].reduce((sum, bytes) => sum + bytes, 0) / total)
    }
    moves()
    return store(upload, end.signal, moves).finally(() => clearTimeout(timer))
  }
  try {
    const sending = openStore().then((store) => Promise.all(uploads.map(put(store))))
    const [first] = await Promise.race([sending, ended])
    return { Filename: suffix === undefined ? first! : originalOf(first!, suffix), FileDirectory: getServerFile().OssPath ?? '' }
  } finally {
    // Stops the other parts of a failed file.
    end.abort()
  }
}

export const uploadFault = (error: unknown, failed = '上传失败！'): string => (isHandled(error) && !(error instanceof NoAnswer) && error.text) || failed

/**
 * Stores a picture that the app has drawn. After a failure the user sees it and can try again. Undefined if they give up.
 */
export async function untilStored(parts: StoredParts): Promise<Stored | undefined> {
  // Determined now, because a sign-in page may be on top when the question appears.
  const win = topWindow()
  for (;;) {
    const end = new AbortController()
    const done = showWaiting('上传中...', () => end.abort(new Handled('called off', { text: '上传已停止' })))
    try {
      return await send(parts, end).finally(done)
    } catch (error) {
      if (!(await tryAgain(uploadFault(error), parts.uploads.map(({ content }) => content), win))) return undefined
    }
  }
}
