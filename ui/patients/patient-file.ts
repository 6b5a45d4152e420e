import { usePage } from '../../core/page'
import { patientID, type PatientRow } from '../../records/patient'

/** Opens a guest's case file, or his record as long as that is incomplete. `toCaseFile`: the file follows the record. */
export function usePatientFile({ toCaseFile = true } = {}) {
  const { openView } = usePage()
  return (patient: PatientRow): void => {
    const fliter = { ID: patientID(patient) }
    if (patient.EditFlag) openView({ url: 'app/defaultlogics/Patient_caseInfo', extras: { fliter, patient } })
    else openView({ url: 'app/defaultlogics/PatientInfo', extras: { fliter, toCaseFile } })
  }
}
