import { patientID, type PatientRow } from '../records/patient'
import { get_currentDate, GetDateStr, resultDate } from '../lib/dates'
import { memberNumber } from './user'
import { ownStorage } from './own-storage'

/** The guests that a user looked up within three days, the newest first. */
interface Viewed {
  _start: string
  _after: string
  _PatientList: PatientRow[]
}

const kept = () => ownStorage<Viewed>('Tlocal_Patient')
const read = () => kept().read() ?? { _start: get_currentDate(), _after: GetDateStr(1), _PatientList: [] }
const write = (viewed: Viewed) => kept().write(viewed)

/** The first sign-in on a phone starts the first period. */
export const startViewedPatients = (): void => write(read())

/** The viewed guests. Stored phone numbers are masked if the user has lost the right to see them. */
export const viewedPatients = (): PatientRow[] => read()._PatientList.map((patient) => ({ ...patient, Mobile: memberNumber(patient.Mobile) }))

/** Puts a guest on top. The first one after the three days only clears the list. */
export function recordViewed(patient: PatientRow): void {
  const viewed = read()
  const today = get_currentDate()
  // Also when the phone's clock has been set back: the period would last until it catches up.
  if (Math.abs(resultDate(today, viewed._start)) > 2) {
    write({ ...viewed, _start: today, _after: GetDateStr(2), _PatientList: [] })
  } else {
    const others = viewed._PatientList.filter((other) => patientID(other) !== patientID(patient))
    write({ ...viewed, _PatientList: [patient, ...others] })
  }
}

/** Shows a guest as he is now, without calling that a view. */
export function updateViewed(id: number, fields: Partial<PatientRow>): void {
  const viewed = read()
  if (!viewed._PatientList.some((patient) => patientID(patient) === id)) return
  write({ ...viewed, _PatientList: viewed._PatientList.map((patient) => (patientID(patient) === id ? { ...patient, ...fields } : patient)) })
}

/** Drops a guest who is no more. */
export function forgetViewed(id: number): void {
  const viewed = read()
  write({ ...viewed, _PatientList: viewed._PatientList.filter((patient) => patientID(patient) !== id) })
}
