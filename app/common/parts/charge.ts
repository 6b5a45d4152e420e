import { GetDateStr } from '../../../core/dates'
import { signedIn } from '../../../core/member'
import { usePage } from '../../../core/page'
import { actionSheet, toast } from '../../../platform/dialogs'
import { isTold } from '../../../platform/told'
import type { Kept } from '../../../records/kept'
import type { visit } from '../../../records/visit'
import type { PickedPatient } from '../../../ui/pick'

/** How the cashier's list has the guest picker go on once a guest is chosen. */
export interface ChargeExtras {
  /** A new charge sheet, or the charges of one guest. */
  appPageForm?: 'PayFee' | 'PayFee_patient_fliter'
  defaults?: { FeeSheetType: number | string; FeeSheetType_Name?: string }
}

type Visit = typeof visit & Kept & { DepartmentID_Name?: string; DoctorID_Name?: string }

/** The steps from a guest to his charges. */
export function useCharge() {
  const { extras, request, goOn } = usePage<ChargeExtras>()
  const { appPageForm, defaults } = extras

  const newSheet = (patient: PickedPatient) =>
    goOn({ url: 'app/defaultlogics/PayFee_add', extras: { defaults, PatientNote: patient, ServerRecordID: 0 } })

  /** The sheet takes over who took part in the visit. */
  async function chargeVisit(visit: Visit) {
    const { ID } = await request('FeeNew', {
      FeeSheetType: defaults?.FeeSheetType,
      PatientID: visit.PatientID,
      ServerRecordID: visit.ID,
      PreferID: 0,
      PayIO: 0,
      DoctorID: visit.DoctorID,
      DepartmentID: visit.DepartmentID,
      Nurse1ID: visit.AidNurse1ID,
      Nurse2ID: visit.AidNurse2ID,
      NegotiatorID: visit.NegotiatorID,
      ReferralID: visit.ReferralID,
    }, { only: true, isShowWaiting: true })
    toast('登记成功')
    goOn({ url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID } } })
  }

  /** A guest who is here today is charged for his visit, unless the user wants a sheet of its own. */
  async function chooseVisit(patient: PickedPatient, visits: Visit[]): Promise<unknown> {
    const names = visits.map(({ DepartmentID_Name = '', DoctorID_Name = '', RecordTime }) =>
      `${DepartmentID_Name} ${DoctorID_Name} ${RecordTime.slice(11, 16)}`)
    const index = await actionSheet([...names, '新建到店收费'], { title: '到店信息', cancel: '关闭' })
    if (index === undefined) return
    if (index === visits.length) return newSheet(patient)
    try {
      await chargeVisit(visits[index]!)
    } catch (error) {
      if (!isTold(error)) throw error
      return chooseVisit(patient, visits)
    }
  }

  async function visitsToday({ PatientID }: PickedPatient): Promise<Visit[]> {
    const today = GetDateStr(0)
    const { data } = await request<{ items?: Visit[] }>('ServiceRecordList', {
      OrgID: signedIn().CurrentOrgID, PatientID, RecordTime: `${today} - ${today}`, page: '', rows: '',
    }, { only: true, isShowWaiting: true })
    return data?.items ?? []
  }

  const byKind: Record<number, (patient: PickedPatient, isNew: boolean) => unknown> = {
    /** For a visit. */
    async 0(patient, isNew) {
      const visits = isNew ? [] : await visitsToday(patient)
      return visits.length ? chooseVisit(patient, visits) : newSheet(patient)
    },
    /** Without a visit. */
    1: newSheet,
    /** Paid with a discount card. */
    2: (PatientNote) => goOn({ url: 'app/defaultlogics/FeePrefer_check', extras: { defaults, PatientNote } }),
  }

  return (patient: PickedPatient, isNew: boolean): unknown => {
    if (appPageForm === 'PayFee') return byKind[Number(defaults?.FeeSheetType)]?.(patient, isNew)
    if (appPageForm === 'PayFee_patient_fliter') {
      goOn({ url: 'app/defaultlogics/FeePay_Statistics', extras: { fliter: { PatientID: patient.PatientID }, PatientselectInfo: patient } })
    }
  }
}
