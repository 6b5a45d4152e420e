import { aside, line, lines, small } from '../../config/row-text'
import type { RowContent, RowText } from '../../config/row-types'
import { clockOf, minuteOf } from '../../lib/dates'
import { eightWide, words } from '../../lib/text'
import { predateState } from '../../records/appointment'
import type { DayPatient, PatientRow } from '../../records/patient'

/** The name, with a star or a text for incomplete records and a mark for arrears. */
function nameText({ PatientName, EditFlag, LeftMoney }: PatientRow, inWords = false): (RowText | false)[] {
  const isIncomplete = EditFlag === false
  return [
    isIncomplete && !inWords && { text: '* ', tone: 'red' },
    { text: eightWide(PatientName) },
    isIncomplete && inWords && small('*〔信息待完善〕', 'red'),
    LeftMoney! > 0 && small(' 欠费', 'red'),
  ]
}

export const patientRow = (patient: PatientRow, inWords?: boolean): RowContent =>
  lines(line([...nameText(patient, inWords), small(`  ${patient.Sex_Name ?? ''}`, 'grey')], patient.Mobile))

/** With the tool number, if there is one. */
export const toolRow = (patient: PatientRow): RowContent => ({
  lines: [...patientRow(patient).lines, ...lines(line(patient.Email ? `刀具号：${patient.Email}` : [])).lines],
})

/** With details that distinguish guests of the same name. */
export const namesakeRow = (patient: PatientRow): RowContent => ({
  lines: [...patientRow(patient).lines, ...lines(line(patient.Email ?? '', eightWide(patient.Address))).lines],
})

export const hasCome = ({ ServiceRecordID }: DayPatient): boolean => Boolean(ServiceRecordID)
export const isBooked = ({ PredateID }: DayPatient): boolean => Boolean(PredateID)
/** Whether the guest has an appointment to which they haven't come so far. */
export const isExpected = (patient: DayPatient): boolean => isBooked(patient) && patient.PredateState !== predateState.came

/** Shows the visit of guests who have arrived, the appointment of those who are expected, and otherwise the guest. */
export function dayRow(patient: DayPatient, inWords?: boolean): RowContent {
  const { Mobile = '', PredateType, PredateDoctorName, PredateDepartment_Name, PredateStartTime, PredateState_Name } = patient
  if (hasCome(patient)) {
    return lines(line(nameText(patient, inWords), aside(words(patient.RecordDepartment_Name, patient.DoctorName))), line(Mobile))
  }
  if (!isBooked(patient)) return patientRow(patient, inWords)
  return lines(
    line(nameText(patient, inWords), aside(`预约${inWords ? ' ' : '：'}${PredateDoctorName ?? ''}`)),
    inWords
      ? line(words(Mobile, PredateType), words(minuteOf(PredateStartTime), PredateState_Name))
      : line(words(Mobile, PredateType, PredateDepartment_Name), words(clockOf(PredateStartTime), PredateState_Name)),
  )
}
