import { dayOf } from '../core/dates'
import { table } from './table'

/**
 * A picture or a document of a guest, perhaps of one visit, or of a lab order. `FileName` is the path under which the
 * store keeps it, below `FileDirectory`; documents of old records have their own name and "|" in front.
 */
const archiveFile = {
  /** 0: a guest's or a visit's. 1: a lab order's. */
  ImageClass: 0,
  /** 0: picture. 1: document. */
  FileType: 0,
  FileName: '',
  FileDirectory: '',
  /** Stands below the picture. */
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

/** A line of the archive: up to three files of one day. */
export interface FileLine<File> {
  /** That of its first file. */
  ID: number
  /** The first line of a day names it. */
  day?: string
  files: File[]
}

/** Files in the order given, three to a line. Each day begins a line. */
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
