import type { Params } from '../../core/catalogue'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { toast } from '../../platform/dialogs'
import { mayReadCaseFiles, patientID, type PatientRow } from '../../records/patient'

/** Opens a guest's case file, or his record as long as that is incomplete. `extras` go to the record's page. */
export function usePatientFile(extras: Params) {
  const { openView } = usePage()
  return (patient: PatientRow): void => {
    const fliter = { ID: patientID(patient) }
    if (!patient.EditFlag) {
      openView({
        url: 'app/defaultlogics/PatientInfo?pagesettingPath=defaultlogics',
        id: 'PatientInfo_edit',
        extras: { fliter, pagesetName: 'CasePatient', stepname: 'PatientInfo', ...extras },
      })
    } else if (mayReadCaseFiles(currentSession().rights)) {
      openView({
        url: 'app/defaultlogics/Patient_caseInfo',
        id: 'Patient_caseInfo',
        extras: { fliter, pagesetName: 'CasePatient', stepname: 'Patient_caseInfo' },
      })
    } else toast('您无权限查看！')
  }
}
