/** A guest's record as its form holds it. */
type Values = Readonly<Record<string, unknown>>

const year = (date: unknown): number => Number(String(date ?? '').slice(0, 4))

/** Counted by the years alone. Who hasn't told his birthday is asked for his age: nothing stands there until then. */
export function ageAtRegistration({ Birthday, RegAge }: Values, Createtime: unknown): unknown {
  if (Birthday) return Math.max(year(Createtime) - year(Birthday), 0)
  return Number(RegAge) > 0 ? RegAge : ''
}

/** What some sources ask for besides: who or what brought the guest. */
const sourceDetails: Readonly<Record<string, readonly [field: string, text: string, fault: string]>> = {
  3: ['RecommendUser', 'RecommendUserName', '请选择联系员工, 不可为空'],
  4: ['RecommendPlatform', 'RecommendPlatformName', '请选择导流平台, 不可为空'],
  9: ['SourceNote', 'SourceNote', '请输入来源说明, 不可为空'],
}

export function missingSourceDetail(data: Values): { field: string; fault: string } | undefined {
  const detail = sourceDetails[String(data.PatientSource)]
  if (!detail) return undefined
  const [field, text, fault] = detail
  return data[text] ? undefined : { field, fault }
}

/** A guest as headers and notes name him. */
export type PatientNote = {
  PatientID: number
  PatientName: string
  Sex_Name?: string
  Mobile?: string
  DocumentCode?: string
}

export const patientLine = ({ PatientName, Sex_Name = '', Mobile = '', DocumentCode }: PatientNote): string =>
  `${PatientName} ${Sex_Name} ${Mobile}\u3000\u3000档案号：${DocumentCode || '无'}`
