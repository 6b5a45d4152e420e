import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { toast } from '../../platform/dialogs'
import { mayReadCaseFiles, patientID, type PatientRow } from '../../records/patient'

/** Opens a guest's case file, or his record as long as that is incomplete. */
export function usePatientFile() {
  const { openView } = usePage()
  return (patient: PatientRow): void => {
    const extras = { fliter: { ID: patientID(patient) } }
    if (!patient.EditFlag) openView({ url: 'app/defaultlogics/PatientInfo', extras })
    else if (mayReadCaseFiles(currentSession().rights)) openView({ url: 'app/defaultlogics/Patient_caseInfo', extras })
    else toast('您无权限查看！')
  }
}
