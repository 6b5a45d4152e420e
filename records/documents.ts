import { table } from './table'

const consentTemplate = { agreetitle: '', agreedetail: '' }

/** A consent form that a guest has signed; the picture shows the signatures. */
const consent = { PatientID: 0, agreetitle: '', agreedetail: '', fileesignpic: '', FileDirectory: '', FileType: 0 }

export const tables = {
  consentTemplates: table('treatementagreetemple', consentTemplate, { title: 'agreetitle', verbs: ['list', 'info', 'new', 'update', 'del'] }),
  consents: table('patientagreefortreatement', consent, { verbs: ['list', 'info', 'new', 'update', 'del'] }),
}

/** Who signs a consent form, in this order. Somebody acts for the guest only where his relation to him is told, or he signs. */
export const signers = ['客人签字：', '技师签字：', '受委托人/法定监护人签字：'] as const

/** The signatures as PNGs, each empty until there is one, and how whoever signs for the guest is related to him. */
export interface Signed {
  signatures: readonly string[]
  relationship: string
}

export function signatureFault({ signatures: [guest, technician, guardian], relationship }: Signed): string | undefined {
  if (!guest) return '请客人签字'
  if (!technician) return '请技师签字'
  return relationship && !guardian ? '请监护人签字' : undefined
}

/** What the picture of a signed form shows, line by line. */
export function signedLines({ signatures, relationship }: Signed): { label: string; signature?: string; text?: string }[] {
  const signed = signers.map((label, at) => ({ label, signature: signatures[at] })).slice(0, relationship || signatures[2] ? 3 : 2)
  return relationship ? [...signed, { label: '与客人关系：', text: relationship }] : signed
}
