/*
 * Sends a file as a form to the clinic's server with the session token, and returns the path from
 * the reply once `accepted` has let it through. `signal` can cancel the transfer.
 */
import { accepted, kzmuiAjax } from '../request'
import { localStorageUtils } from '../storage'
import { formOf, headersOf, type Upload } from './store'

/** Stores a file on the clinic's own server and returns its path. */
export async function putOnServer(upload: Upload, signal: AbortSignal, onShare?: (share: number) => void): Promise<string> {
  const form = formOf({ key: upload.name, name: upload.name }, upload)
  // The upload's own headers come last, so they win over a `token` set here.
  const headers = { token: localStorageUtils.getParam('MEMBER_TOKEN') ?? '', ...headersOf(upload) }
  const service = { url: '/file', method: 'post' as const, data: {} }
  const reply = await kzmuiAjax<{ path: string }>(service, { headers, form, onShare, signal, quiet: true })
  return accepted(reply, true).data.path
}
