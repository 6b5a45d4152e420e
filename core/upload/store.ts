import { Handled } from '../../platform/handled'

/** A file to store. */
export interface Upload {
  /** The file's name in the store. */
  name: string
  content: Blob
  isDocument?: boolean
  isVideo?: boolean
}

/** All files to store for one picture or document. */
export interface StoredParts {
  uploads: Upload[]
  /** The suffix of a picture's name in the record. Other files keep the path from the store. */
  suffix?: string
}

/** The file can't be stored, so a retry is pointless. */
export class Unusable extends Handled {}

/** Stores a file and returns its path for records. `onShare` receives the uploaded share from 0 to 1. */
export type Store = (upload: Upload, signal: AbortSignal, onShare?: (share: number) => void) => Promise<string>

/** The form for both stores. The file comes last, because they ignore the fields after it. */
export function formOf(fields: Record<string, string>, { name, content }: Upload): FormData {
  const form = new FormData()
  for (const [field, value] of Object.entries(fields)) form.append(field, value)
  form.append('file', content, name.split('/').pop())
  return form
}

export const headersOf = ({ isDocument }: Upload): Record<string, string> => (isDocument ? { _filetype: '1' } : {})

/** Marks files from the phone as JPEG, as the stores expect. */
export const asJpeg = (content: Blob): Blob => content.slice(0, content.size, 'image/jpeg')

/** Decodes a picture from a data address ("data:image/png;base64,…"). */
export function pictureOf(dataAddress: string): Blob {
  const [head = '', data = ''] = dataAddress.split(',')
  const bytes = Uint8Array.from(atob(data), (byte) => byte.charCodeAt(0))
  return new Blob([bytes], { type: /:(.*?);/.exec(head)?.[1] })
}
