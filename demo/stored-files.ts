/** The directory of the clinic server's own file store. Records and the app name files below it. */
export const uploadDirectory = 'upload/'

export interface StoredFile {
  bytes: Uint8Array<ArrayBuffer>
  type: string
}

/** What browsers may show; everything else is only handed out as a download. */
const shown: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg', jpeg: 'image/jpeg', png: 'image/png', gif: 'image/gif', webp: 'image/webp', bmp: 'image/bmp',
  mp4: 'video/mp4', mp3: 'audio/mpeg', pdf: 'application/pdf',
}

/** Uploads tell no reliable type (the app calls everything a JPEG): the name's ending decides. */
export async function storedFile(file: File, name: string): Promise<StoredFile> {
  const ending = name.slice(name.lastIndexOf('.') + 1).toLowerCase()
  return { bytes: new Uint8Array(await file.arrayBuffer()), type: shown[ending] ?? 'application/octet-stream' }
}

/** `range`: the part that is asked for. Phones play and wind only videos that come in parts. */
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

/** Names come from outside: folders and a file, nothing that leads elsewhere. */
export function isFileName(name: string): boolean {
  return name.length <= 300 && /^[^/\\]+(\/[^/\\]+)*$/.test(name) && !name.split('/').some((part) => /^\.+$/.test(part))
}
