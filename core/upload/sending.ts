import { stop, tryAgain } from '../../platform/dialogs'
import { isTold, Told } from '../../platform/told'
import { showWaiting } from '../../platform/waiting'
import { topWindow } from '../../platform/page-window'
import { getServerFile } from '../stored-files'
import { putOnServer } from './clinic-server'
import { credentials, putObject } from './object-storage'
import { timeFor, Unusable, type Put, type Store } from './store'

/** The store that the clinic has chosen, ready to take files. */
export async function openStore(): Promise<Store> {
  const mode = String(getServerFile().ServerMode)
  if (mode === '1') return putOnServer
  if (mode !== '0') throw new Error('no store is chosen')
  const granted = await credentials()
  return (upload, signal) => putObject(upload, signal, granted)
}

/** One try. The user sees that it goes on, and can call it off. */
async function send<Result>(work: (put: Put) => Promise<Result>): Promise<Result> {
  const end = new AbortController()
  const ended = new Promise<never>((_, reject) => end.signal.addEventListener('abort', () => reject(end.signal.reason)))
  const done = showWaiting('上传中...', () => end.abort(new Told('called off', { text: '上传已停止' })))
  const sending = openStore().then((store) => work((upload) => {
    const timer = setTimeout(() => end.abort(), timeFor(upload))
    return store(upload, end.signal).finally(() => clearTimeout(timer))
  }))
  try {
    return await Promise.race([sending, ended])
  } finally {
    done()
    // What still travels of a failed picture is of no use.
    end.abort()
  }
}

/**
 * Stores files, and then has them kept where they belong. As long as either fails, they stay on show and the user
 * can try again. Undefined when he gives them up.
 */
export async function untilStored<Result>(
  files: readonly Blob[],
  work: (put: Put) => Promise<Result>,
  keep: (result: Result) => unknown = () => {},
): Promise<Result | undefined> {
  // Whoever signs in again meanwhile does so over this page.
  const win = topWindow()
  let stored: Result | undefined
  for (;;) {
    try {
      stored ??= await send(work)
      await keep(stored)
      return stored
    } catch (error) {
      if (error instanceof Unusable) stop(error.text)
      const text = (isTold(error) && error.text) || '上传失败！'
      if (!(await tryAgain(text, files, win))) return undefined
    }
  }
}
