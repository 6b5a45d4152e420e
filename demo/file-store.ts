/*
 * Keeps uploaded files in the clinic's `uploads` and serves them to signed-in users. `upload`
 * answers with a path that leaves out `uploadDirectory`, while `serve` looks up only paths that
 * start with it.
 */
import type { Clinic } from './clinic'
import { signedInUser } from './clinic-server'
import type { Answer } from './operation'
import { isFileName, serveFile, storedFile, uploadDirectory } from './stored-files'

/** The clinic server's own store for pictures and documents. */
export class FileStore {
  constructor(private readonly clinic: Clinic) {}

  async upload(form: FormData, { token, _filetype: isDocument }: Readonly<Record<string, string>>): Promise<Answer> {
    if (!signedInUser(this.clinic, token)) return { code: '997', msg: '登录已过期,请重新登录APP!' }
    const file = form.get('file')
    const key = String(form.get('key') ?? '')
    if (!(file instanceof File) || !isFileName(key)) return { code: '002', msg: '上传的文件无效！' }
    // Some stores rename documents.
    const path = `tmp/${isDocument && this.clinic.dialect === 'texts' ? key.toUpperCase() : key}`
    this.clinic.uploads.set(uploadDirectory + path, await storedFile(file, path))
    // Callers have to go by this path, not by their own key: with the `texts` dialect, a document
    // sent as `a.pdf` is kept as `tmp/A.PDF`.
    return { code: '001', msg: '上传成功', data: { path } }
  }

  serve(path: string, token: string | undefined, range?: string): Response {
    if (!signedInUser(this.clinic, token)) return new Response('Sign in first', { status: 401 })
    return serveFile(path.startsWith(uploadDirectory) ? this.clinic.uploads.get(path) : undefined, range)
  }
}
