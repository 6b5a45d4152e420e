import { table } from './table'

const consentTemplate = { agreetitle: '', agreedetail: '' }

/** A consent form that a guest has signed. The picture contains the signatures. */
const consent = { PatientID: 0, agreetitle: '', agreedetail: '', fileesignpic: '', FileDirectory: '', FileType: 0 }

export const tables = {
  consentTemplates: table('treatementagreetemple', consentTemplate, { title: 'agreetitle', verbs: ['list', 'info', 'new', 'update', 'del'], whole: true }),
  consents: table('patientagreefortreatement', consent, { verbs: ['list', 'info', 'new', 'update', 'del'], whole: true }),
}

/** The signatures of a consent form. The representative's is only needed if the relationship is given or they have signed. */
export const signers = ['客人签字：', '技师签字：', '受委托人/法定监护人签字：'] as const

/** The signatures as PNGs, empty while missing, and the representative's relationship to the guest. */
export interface Signed {
  signatures: readonly string[]
  relationship: string
}

export function signatureFault({ signatures: [guest, technician, guardian], relationship }: Signed): string | undefined {
  if (!guest) return '请客人签字'
  if (!technician) return '请技师签字'
  return relationship && !guardian ? '请监护人签字' : undefined
}

/** The lines in the picture of a signed form. */
export function signedLines({ signatures, relationship }: Signed): { label: string; signature?: string; text?: string }[] {
  const signed = signers.map((label, at) => ({ label, signature: signatures[at] })).slice(0, relationship || signatures[2] ? 3 : 2)
  return relationship ? [...signed, { label: '与客人关系：', text: relationship }] : signed
}
