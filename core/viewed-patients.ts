import { get_currentDate, GetDateStr, resultDate } from '../lib/dates'
import { patientID, type PatientRow } from '../records/patient'
import { memberNumber } from './user'
import { ownStorage } from './own-storage'

/** The guests that a user has viewed within three days, the latest first. */
interface Viewed {
  _start: string
  _after: string
  _PatientList: PatientRow[]
}

const kept = () => ownStorage<Viewed>('Tlocal_Patient')
const read = () => kept().read() ?? { _start: get_currentDate(), _after: GetDateStr(1), _PatientList: [] }
const write = (viewed: Viewed) => kept().write(viewed)

/** Starts the first period at the first sign-in on a phone. */
export const startViewedPatients = (): void => write(read())

/** The viewed guests. Stored phone numbers are masked if the user has lost the right to see them. */
export const viewedPatients = (): PatientRow[] => read()._PatientList.map((patient) => ({ ...patient, Mobile: memberNumber(patient.Mobile) }))

/** Adds a guest at the top. Clears the list instead if the three days are over. */
export function recordViewed(patient: PatientRow): void {
  const viewed = read()
  const today = get_currentDate()
  // Also if the phone's clock has been set back, because the period would otherwise last until it catches up.
  if (Math.abs(resultDate(today, viewed._start)) > 2) {
    write({ ...viewed, _start: today, _after: GetDateStr(2), _PatientList: [] })
  } else {
    const others = viewed._PatientList.filter((other) => patientID(other) !== patientID(patient))
    write({ ...viewed, _PatientList: [patient, ...others] })
  }
}

/** Updates a guest's fields without counting a view. */
export function updateViewed(id: number, fields: Partial<PatientRow>): void {
  const viewed = read()
  if (!viewed._PatientList.some((patient) => patientID(patient) === id)) return
  write({ ...viewed, _PatientList: viewed._PatientList.map((patient) => (patientID(patient) === id ? { ...patient, ...fields } : patient)) })
}

/** Removes a deleted guest. */
export function forgetViewed(id: number): void {
  const viewed = read()
  write({ ...viewed, _PatientList: viewed._PatientList.filter((patient) => patientID(patient) !== id) })
}
