import { table } from './table'

/** A photo or document. `ImageClass` 0 belongs to a guest or a visit, 1 to a lab order. */
export const archiveFile = {
  PatientID: 0,
  ServerRecordID: 0,
  OutmadeID: 0,
  ImageClass: 0,
  FileName: '',
  FileNote: '',
  FileType: 0,
  FileDirectory: '',
  TopRight: '',
  TopLeft: '',
  BottomRight: '',
  BottomLeft: '',
  Note: '',
}

export const consentTemplate = { agreetitle: '', agreedetail: '' }

/** A consent form that a guest has signed; the picture shows it with the signatures. */
export const consent = { PatientID: 0, agreetitle: '', agreedetail: '', fileesignpic: '', FileDirectory: '' }

export const tables = {
  archiveFiles: table('ServiceRecordImage', archiveFile),
  consentTemplates: table('treatementagreetemple', consentTemplate, { title: 'agreetitle', verbs: ['list', 'info', 'new', 'update', 'del'] }),
  consents: table('patientagreefortreatement', consent, { verbs: ['list', 'info', 'new', 'update', 'del'] }),
}
