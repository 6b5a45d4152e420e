/** The folder of the clinic server's own file store. The names in records are relative to it. */
export const uploadDirectory = 'upload/'

export interface StoredFile {
  bytes: Uint8Array<ArrayBuffer>
  type: string
}

/** The types that browsers may display. Others are only offered as downloads. */
const shown: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg', jpeg: 'image/jpeg', png: 'image/png', gif: 'image/gif', webp: 'image/webp', bmp: 'image/bmp',
  mp4: 'video/mp4', mp3: 'audio/mpeg', pdf: 'application/pdf',
}

/** Determines the type by the extension, because the app marks all uploads as JPEG. */
export async function storedFile(file: File, name: string): Promise<StoredFile> {
  const ending = name.slice(name.lastIndexOf('.') + 1).toLowerCase()
  return { bytes: new Uint8Array(await file.arrayBuffer()), type: shown[ending] ?? 'application/octet-stream' }
}

/** `range`: the requested part. Phones only play videos that are served in parts. */
export function serveFile(file: StoredFile | undefined, range = ''): Response {
  if (!file) return new Response('Not found', { status: 404 })
  const headers: Record<string, string> = { 'Content-Type': file.type, 'X-Content-Type-Options': 'nosniff', 'Accept-Ranges': 'bytes' }
  if (file.type === 'application/octet-stream') headers['Content-Disposition'] = 'attachment'
  const { length } = file.bytes
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
  if (from === undefined || Number(from) >= length) return new Response(file.bytes, { headers })
  const part = file.bytes.subarray(Number(from), to ? Number(to) + 1 : length)
  headers['Content-Range'] = `bytes ${from}-${Number(from) + part.length - 1}/${length}`
  return new Response(part, { status: 206, headers })
}

/** Whether a path from outside is a file within the store. */
export function isFileName(name: string): boolean {
  return name.length <= 300 && /^[^/\\]+(\/[^/\\]+)*$/.test(name) && !name.split('/').some((part) => /^\.+$/.test(part))
}
