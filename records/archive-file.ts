import { table } from './table'

/**
 * A picture or a document of a guest, perhaps of one visit, or of a lab order. `FileName` is the path under which the
 * store keeps it, below `FileDirectory`; documents of old records have their own name and "|" in front.
 */
export const archiveFile = {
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
