import { usePage } from '../../core/page'
import { patientID, type PatientRow } from '../../records/patient'
import { addPatient } from '../pick'

/** Opens a guest's case file, or the guest's record if it is incomplete. `toCaseFile`: the case file follows the completed record. */
export function usePatientFile({ toCaseFile = true } = {}) {
  const { openView } = usePage()

  function open(patient: PatientRow): void {
    const fliter = { ID: patientID(patient) }
    if (patient.EditFlag) openView({ url: 'app/defaultlogics/Patient_caseInfo', extras: { fliter, patient } })
    else openView({ url: 'app/defaultlogics/PatientInfo', extras: { fliter, toCaseFile } })
  }

  return {
    open,
    /** Registers a guest first. */
    async add(typed?: string) {
      const patient = await addPatient(typed)
      if (patient) open(patient)
    },
  }
}
