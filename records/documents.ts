import { table } from './table'

export const consentTemplate = { agreetitle: '', agreedetail: '' }

/** A consent form that a guest has signed; the picture shows it with the signatures. */
export const consent = { PatientID: 0, agreetitle: '', agreedetail: '', fileesignpic: '', FileDirectory: '' }

export const tables = {
  consentTemplates: table('treatementagreetemple', consentTemplate, { title: 'agreetitle', verbs: ['list', 'info', 'new', 'update', 'del'] }),
  consents: table('patientagreefortreatement', consent, { verbs: ['list', 'info', 'new', 'update', 'del'] }),
}
