import { Told } from '../../platform/told'

/** One file on its way into a store. */
export interface Upload {
  /** The name that the store is to keep it under. */
  name: string
  content: Blob
  isDocument?: boolean
  isVideo?: boolean
}

/** All that is stored of one picture, or of one document. */
export interface Parts {
  uploads: Upload[]
  /** Ends the name by which a record keeps it. */
  suffix: string
}

/** Why a file can't be stored at all: sending it again is of no use. */
export class Unusable extends Told {}

/** Stores a file, until the signal, and gives the path by which records keep it. `onShare` hears how much has left the phone, from 0 to 1. */
export type Store = (upload: Upload, signal: AbortSignal, onShare?: (share: number) => void) => Promise<string>

/** What both stores are sent. The file comes last: they read no field behind it. */
export function formOf(fields: Record<string, string>, { name, content }: Upload): FormData {
  const form = new FormData()
  for (const [field, value] of Object.entries(fields)) form.append(field, value)
  form.append('file', content, name.split('/').pop())
  return form
}

export const headersOf = ({ isDocument }: Upload): Record<string, string> => (isDocument ? { _filetype: '1' } : {})

/** Everything that comes from the phone's files is sent as a JPEG, as the stores expect it. */
export const asJpeg = (content: Blob): Blob => content.slice(0, content.size, 'image/jpeg')

/** The picture of a data address ("data:image/png;base64,…"). */
export function pictureOf(dataAddress: string): Blob {
  const [head = '', data = ''] = dataAddress.split(',')
  const bytes = Uint8Array.from(atob(data), (byte) => byte.charCodeAt(0))
  return new Blob([bytes], { type: /:(.*?);/.exec(head)?.[1] })
}
