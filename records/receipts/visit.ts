/*
 * Builds the receipts for a visit, for a consent form and for a registration. The first two share
 * visitLines and visitRows and add their own places to sign, so a change to the shared part shows
 * on both. The registration stands apart and uses one list of texts for print and preview.
 */
import { dayOf } from '../../lib/dates'
import { text } from '../../lib/text'
import type { AnswerOf } from '../catalogue/shapes'
import { guestLine, guestRow, withoutEmptyLines, separator, type Receipt } from './receipt'

/**
 * Any field may be missing; the text tag leaves such a value out of its line.
 */
type Visit = Partial<AnswerOf<'ServiceRecordInfo'>>

/**
 * Ends with a separator, so what a caller appends starts directly below a rule. The lone spaces
 * are blank lines that survive the filter.
 */
const visitLines = (visit: Visit): string[] => withoutEmptyLines([
  guestLine(visit),
  ' ',
  separator,
  text`到店时间：${dayOf(visit.RecordTime)}`,
  text`技师：${visit.DoctorID_Name}`,
  visit.AidNurse1ID_Name && text`辅助：${visit.AidNurse1ID_Name}`,
  visit.Note && text`备注：${visit.Note}`,
  ...visit.Problem ? [separator, '服务内容', ' ', visit.Problem] : [],
  ' ',
  separator,
])

/**
 * Unlike the printed lines, these rows also name the department, and they put the assistant in the
 * same row as DoctorID_Name.
 */
const visitRows = (visit: Visit): Receipt['preview'] => withoutEmptyLines([
  guestRow(visit),
  { left: text`到店时间：${dayOf(visit.RecordTime)}` },
  { left: text`技师：${visit.DoctorID_Name}${visit.AidNurse1ID_Name && text`，辅助：${visit.AidNurse1ID_Name}`} ${visit.DepartmentID_Name}` },
  visit.Note && { left: text`备注：${visit.Note}` },
  visit.Problem && { left: text`服务内容：${visit.Problem}` },
])

export const visitReceipt = (visit: Visit): Receipt => ({
  title: '到店详情打印',
  header: 'RecordTitle',
  preview: [...visitRows(visit), { left: '技师签字：', tone: 'strong', apart: true }],
  lines: [...visitLines(visit), ' ', '技师签字：', ' '],
})

/** The visit with the clinic's consent text, for the guest's signature. */
export const consentReceipt = (visit: Visit, ConsentForm = ''): Receipt => ({
  title: '知情同意书',
  header: 'RecordTitle',
  preview: withoutEmptyLines([
    ...visitRows(visit),
    ConsentForm && { left: ConsentForm, apart: true },
    { left: '签字：', tone: 'strong', apart: true },
    { left: '日期：', tone: 'strong' },
  ]),
  lines: withoutEmptyLines([...visitLines(visit), ConsentForm, ' ', '签字：', ' ', '日期：']),
})

export function registrationReceipt(registration: Partial<AnswerOf<'RegisterRecordInfo'>>): Receipt {
  const { RegisterNo } = registration
  // Each line has fixed text, so none is ever empty and a missing note still prints its label. The
  // number is padded to three digits: 7 gives 007, 1234 stays as it is, and 0 or none gives
  // nothing.
  const lines = [
    text`${registration.PatientName} ${registration.Sex_Name} ${registration.Mobile} 档案号: ${registration.DocumentCode}`,
    text`序号：${RegisterNo ? String(RegisterNo).padStart(3, '0') : ''}`,
    text`挂号时间类别：${registration.RegisterTimeType_Name}`,
    text`挂号收费大类：${registration.DepartmentID_Name}`,
    text`挂号技师：${registration.RegisterDoctorName}`,
    text`到店类型：${registration.RecordType_Name}`,
    text`挂号费：${registration.RegisterFee}元，${registration.PayType_Name}支付`,
    text`备注：${registration.Note}`,
  ]
  return { title: '挂号打印', header: 'OrgnizeName', preview: lines.map((left) => ({ left })), lines }
}
