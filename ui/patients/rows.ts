import { displayFilters } from '../../config/display-filters'
import { line, lines, small } from '../../config/row-text'
import type { RowContent, RowText } from '../../config/row-types'
import type { DayPatient, PatientRow } from '../../records/patient'

/** Names have room for eight characters. */
export const { ellipsis: shortName, getdateTime, getTime } = displayFilters({ ellipsis: 8 })

const words = (...some: (string | undefined)[]) => some.filter(Boolean).join(' ')

/** With a star while the record is incomplete, and a mark on who owes. */
const named = ({ PatientName, EditFlag, LeftMoney }: PatientRow): (RowText | false)[] => [
  EditFlag === false && { text: '* ', tone: 'red' },
  { text: shortName(PatientName) },
  Number(LeftMoney) > 0 && small(' 欠费', 'red'),
]

export const patientRow = (patient: PatientRow): RowContent =>
  lines(line([...named(patient), small(`  ${patient.Sex_Name ?? ''}`, 'grey')], patient.Mobile))

/** With what tells one namesake from another. */
export const namesakeRow = (patient: PatientRow): RowContent => ({
  lines: [...patientRow(patient).lines, ...lines(line(patient.Email ?? '', shortName(patient.Address))).lines],
})

export const hasCome = ({ ServiceRecordID }: DayPatient): boolean => Number(ServiceRecordID) > 0
export const isBooked = ({ PredateID }: DayPatient): boolean => Number(PredateID) > 0

/** Who has come shows his visit, who is booked his appointment, who was only registered himself. */
export function dayRow(patient: DayPatient): RowContent {
  const { Mobile = '', PredateType, PredateDoctorName, PredateDepartment_Name, PredateStartTime, PredateState_Name } = patient
  if (hasCome(patient)) {
    return lines(line(named(patient), words(patient.RecordDepartment_Name, patient.DoctorName)), line(Mobile))
  }
  if (!isBooked(patient)) return patientRow(patient)
  return lines(
    line(named(patient), `预约：${PredateDoctorName ?? ''}`),
    line(words(Mobile, PredateType, PredateDepartment_Name), words(getTime(PredateStartTime), PredateState_Name)),
  )
}
