import { dayOf } from '../lib/dates'
import { table } from './table'

/**
 * A picture or document of a guest, a visit or a lab order. `FileName` is the path in the file store below
 * `FileDirectory`. Documents in old records have their original name and "|" before the path.
 */
const archiveFile = {
  /** 0: belongs to a guest or visit. 1: belongs to a lab order. */
  ImageClass: 0,
  /** 0: picture. 1: document. */
  FileType: 0,
  FileName: '',
  FileDirectory: '',
  /** The caption. */
  FileNote: '',
  Note: '',
  PatientID: 0,
  /** 0: none. */
  ServerRecordID: 0,
  OutmadeID: 0,
  TopRight: '',
  TopLeft: '',
  BottomRight: '',
  BottomLeft: '',
}

export const tables = {
  archiveFiles: table('ServiceRecordImage', archiveFile),
}

interface Dated {
  ID: number
  Createtime: string
}

/** A row of the archive: up to three files of one day. */
export interface FileLine<File> {
  /** The ID of the first file. */
  ID: number
  /** The day, in its first row only. */
  day?: string
  files: File[]
}

/** Arranges files in rows of three. Every day starts a new row. */
export function fileLines<File extends Dated>(files: readonly File[]): FileLine<File>[] {
  const lines: FileLine<File>[] = []
  let last = ''
  for (const file of files) {
    const day = dayOf(file.Createtime)
    const line = lines.at(-1)
    if (line && day === last && line.files.length < 3) line.files.push(file)
    else lines.push({ ID: file.ID, ...(day !== last && { day }), files: [file] })
    last = day
  }
  return lines
}
