import { usePage } from '../../../core/page'
import type { PickedPatient } from '../../../ui/pick'
import { useNewSheet, type SheetDefaults } from './new-sheet'

/** How the cashier's list has the guest picker go on once a guest is chosen. */
export interface ChargeExtras {
  /** A new charge sheet, or the charges of one guest. */
  appPageForm?: 'PayFee' | 'PayFee_patient_fliter'
  defaults?: SheetDefaults
}

/** The steps from a guest to his charges. */
export function useCharge() {
  const { extras: { appPageForm, defaults }, goOn } = usePage<ChargeExtras>()
  const start = useNewSheet(goOn, { title: '到店信息', other: '新建到店收费' })

  return (patient: PickedPatient, isNew: boolean): unknown => {
    if (appPageForm === 'PayFee') return defaults && start(defaults, patient, isNew)
    if (appPageForm === 'PayFee_patient_fliter') {
      goOn({ url: 'app/defaultlogics/FeePay_Statistics', extras: { fliter: { PatientID: patient.PatientID }, PatientselectInfo: patient } })
    }
  }
}
