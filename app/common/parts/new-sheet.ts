import { get_currentDate } from '../../../core/dates'
import { signedIn } from '../../../core/member'
import { usePage, type Page } from '../../../core/page'
import { actionSheet, toast } from '../../../platform/dialogs'
import { isTold } from '../../../platform/told'
import { showWaiting } from '../../../platform/waiting'
import type { FeeSheet } from '../../../records/fee'
import { visitSheet } from '../../../records/fee-moves'
import type { Kept } from '../../../records/kept'
import type { PatientNote } from '../../../records/patient-record'
import type { visit } from '../../../records/visit'
import { useSaves } from '../../../ui/documents'

type Visit = typeof visit & Kept & { DepartmentID_Name?: string; DoctorID_Name?: string }

export interface SheetDefaults {
  /** 0 for a visit, 1 without one, 2 paid with a discount card. */
  FeeSheetType: number | string
  FeeSheetType_Name?: string
}

interface Words {
  /** Above the visits of today. */
  title: string
  /** Below them: a sheet that goes with none of these. */
  other: string
}

/** Starts a guest's charge sheet. `open` shows its page: on top, or in place of one that has done its step. */
export function useNewSheet(open: Page['openView'], { title, other }: Words) {
  const { request } = usePage()

  const newSheet = (defaults: SheetDefaults, patient: PatientNote) =>
    open({ url: 'app/defaultlogics/PayFee_add', extras: { defaults, PatientNote: patient } })

  let charged: Visit
  /** The visit's sheet that was made although its number never arrived: nothing stands on it yet. */
  let made: FeeSheet | undefined
  const { save } = useSaves(async () => {
    const { data } = await request<{ items?: FeeSheet[] }>('FeeList', { PatientID: charged.PatientID, sidx: 'fid', sord: 'desc', page: 1, rows: 10 })
    made = data.items?.find(({ ServerRecordID, PayFlag, TotalFee, CreateUser }) =>
      ServerRecordID === charged.ID && !PayFlag && !Number(TotalFee) && CreateUser === signedIn().UserID)
  })

  async function visitsToday({ PatientID }: PatientNote): Promise<Visit[]> {
    const today = get_currentDate()
    const { data } = await request<{ items?: Visit[] }>('ServiceRecordList', {
      OrgID: signedIn().CurrentOrgID, PatientID, RecordTime: `${today} - ${today}`, sidx: 'RecordTime', sord: 'desc', page: '', rows: '',
    }, { only: true, isShowWaiting: true })
    return data?.items ?? []
  }

  /** A guest who is here today is charged for his visit, unless the user wants a sheet of its own. */
  async function chooseVisit(defaults: SheetDefaults, patient: PatientNote, visits: Visit[]): Promise<unknown> {
    const names = visits.map(({ DepartmentID_Name = '', DoctorID_Name = '', RecordTime }) =>
      `${DepartmentID_Name} ${DoctorID_Name} ${RecordTime.slice(11, 16)}`)
    const index = await actionSheet([...names, other], { title, cancel: '关闭' })
    if (index === undefined) return
    if (index === visits.length) return newSheet(defaults, patient)
    try {
      charged = visits[index]!
      const reply = await save('FeeNew', visitSheet(charged, Number(defaults.FeeSheetType)), () => Boolean(made)).finally(showWaiting('加载中...'))
      toast('登记成功')
      open({ url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID: Number(reply?.ID ?? made!.ID) } } })
    } catch (error) {
      if (!isTold(error)) throw error
      return chooseVisit(defaults, patient, visits)
    }
  }

  return async (defaults: SheetDefaults, patient: PatientNote, isNew = false): Promise<unknown> => {
    switch (Number(defaults.FeeSheetType)) {
      case 0: {
        const visits = isNew ? [] : await visitsToday(patient)
        return visits.length ? chooseVisit(defaults, patient, visits) : newSheet(defaults, patient)
      }
      case 1: return newSheet(defaults, patient)
      case 2: return open({ url: 'app/defaultlogics/FeePrefer_check', extras: { defaults, PatientNote: patient } })
    }
  }
}
