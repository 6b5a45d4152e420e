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

export function serveFile(file: StoredFile | undefined): Response {
  if (!file) return new Response('Not found', { status: 404 })
  const headers: Record<string, string> = { 'Content-Type': file.type, 'X-Content-Type-Options': 'nosniff' }
  if (file.type === 'application/octet-stream') headers['Content-Disposition'] = 'attachment'
  return new Response(file.bytes, { headers })
}

/** Names come from outside: folders and a file, nothing that leads elsewhere. */
export function isFileName(name: string): boolean {
  return name.length <= 300 && /^[^/\\]+(\/[^/\\]+)*$/.test(name) && !name.split('/').some((part) => /^\.+$/.test(part))
}
