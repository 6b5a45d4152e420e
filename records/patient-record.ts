/** The values of a guest's form. */
type Values = Readonly<Record<string, unknown>>

const year = (date: unknown): number => Number(String(date ?? '').slice(0, 4))

/** The age in calendar years. Empty without a birthday, so that the user enters it. */
export function ageAtRegistration({ Birthday, RegAge, Createtime }: Values): unknown {
  if (Birthday) return Math.max(year(Createtime) - year(Birthday), 0)
  return Number(RegAge) > 0 ? RegAge : ''
}

/** The additional field of some sources: who or what referred the guest. */
const sourceDetails: Readonly<Record<string, readonly [field: string, text: string, fault: string]>> = {
  3: ['RecommendUser', 'RecommendUserName', '请选择联系员工, 不可为空'],
  4: ['RecommendPlatform', 'RecommendPlatformName', '请选择导流平台, 不可为空'],
  9: ['SourceNote', 'SourceNote', '请输入来源说明, 不可为空'],
}

/** Checks that involve several fields. */
export function recordFault(data: Values): { field: string; fault: string } | undefined {
  const [field = '', text = '', fault = ''] = sourceDetails[String(data.PatientSource)] ?? []
  return field && !data[text] ? { field, fault } : undefined
}

/** Known drug allergies. Undefined if the record says that there are none, e.g. "否认药物过敏史". */
export const knownAllergy = (AllergyDrugs = ''): string | undefined =>
  /^\s*((无|没有|否认)(已知)?(药物|食物)?(过敏)?史?[。.]?)?\s*$/.test(AllergyDrugs) ? undefined : AllergyDrugs

/** The guest's data for page headers and notes. */
export type PatientNote = {
  PatientID: number
  PatientName: string
  Sex_Name?: string
  Mobile?: string
  DocumentCode?: string
}

/** The person a page is about: the name, then further details. */
export type Whose = readonly [name: string, ...pieces: string[]]

export const patientLine = ({ PatientName, Sex_Name = '', Mobile = '', DocumentCode }: PatientNote): Whose =>
  [PatientName, Sex_Name, Mobile, `档案号：${DocumentCode || '无'}`]
