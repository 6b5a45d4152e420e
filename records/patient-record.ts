/** A guest's record as its form holds it. */
type Values = Readonly<Record<string, unknown>>

const year = (date: unknown): number => Number(String(date ?? '').slice(0, 4))

/** Counted by the years alone. Who hasn't told his birthday is asked for his age: nothing stands there until then. */
export function ageAtRegistration({ Birthday, RegAge, Createtime }: Values): unknown {
  if (Birthday) return Math.max(year(Createtime) - year(Birthday), 0)
  return Number(RegAge) > 0 ? RegAge : ''
}

/** What some sources ask for besides: who or what brought the guest. */
const sourceDetails: Readonly<Record<string, readonly [field: string, text: string, fault: string]>> = {
  3: ['RecommendUser', 'RecommendUserName', '请选择联系员工, 不可为空'],
  4: ['RecommendPlatform', 'RecommendPlatformName', '请选择导流平台, 不可为空'],
  9: ['SourceNote', 'SourceNote', '请输入来源说明, 不可为空'],
}

/** What is wrong with a record whose fields are right one by one. */
export function recordFault(data: Values): { field: string; fault: string } | undefined {
  // Checked here and not by the field: a user who may not change the number sends the record, too.
  if (!data.Mobile) return { field: 'Mobile', fault: '手机/电话: 请输入不可为空！' }
  const [field = '', text = '', fault = ''] = sourceDetails[String(data.PatientSource)] ?? []
  return field && !data[text] ? { field, fault } : undefined
}

/** What he may not be given. Many records say in words that there is nothing: "否认药物过敏史". */
export const knownAllergy = (AllergyDrugs = ''): string | undefined =>
  /^\s*((无|没有|否认)(已知)?(药物|食物)?(过敏)?史?[。.]?)?\s*$/.test(AllergyDrugs) ? undefined : AllergyDrugs

/** A guest as headers and notes name him. */
export type PatientNote = {
  PatientID: number
  PatientName: string
  Sex_Name?: string
  Mobile?: string
  DocumentCode?: string
}

/** Whose records a page shows: his name, then what belongs together piece by piece. */
export type Whose = readonly [name: string, ...pieces: string[]]

export const patientLine = ({ PatientName, Sex_Name = '', Mobile = '', DocumentCode }: PatientNote): Whose =>
  [PatientName, Sex_Name, Mobile, `档案号：${DocumentCode || '无'}`]
