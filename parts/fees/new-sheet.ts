import { usePage, type Page } from '../../core/page'
import { toast } from '../../platform/dialogs'
import { isHandled } from '../../platform/handled'
import { waitFor } from '../../platform/overlay'
import { showWaiting } from '../../platform/waiting'
import { visitSheet } from '../../records/fee-moves'
import type { PatientNote } from '../../records/patient-record'
import { chooseVisit, visitsToday, type VisitToday, type Texts } from '../visits/visits-today'

export interface SheetDefaults {
  /** 0: for a visit, 1: without a visit, 2: paid with a discount card. */
  FeeSheetType: number
  FeeSheetType_Name?: string
}

/** Creates a guest's fee sheet. `open` shows its page, on top or instead of the current one. */
export function useNewSheet(open: Page['openView'], texts: Texts) {
  const { request, newRecord, openFor } = usePage()

  const newSheet = (defaults: SheetDefaults, patient: PatientNote) =>
    open({ url: 'app/defaultlogics/PayFee_add', extras: { defaults, PatientNote: patient } })

  /** Creates a sheet for one of today's visits, or without a visit if the user prefers. */
  async function chargeVisit(defaults: SheetDefaults, patient: PatientNote, visits: VisitToday[]): Promise<unknown> {
    const make = newRecord('FeeNew', { PatientID: patient.PatientID })
    const chosen = await chooseVisit(visits, texts)
    if (!chosen) return
    if (chosen === 'none') return newSheet(defaults, patient)
    try {
      const { ID } = await make(visitSheet(chosen, defaults.FeeSheetType)).finally(showWaiting('加载中...'))
      toast('登记成功')
      open({ url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID }, isNew: true } })
    } catch (error) {
      if (!isHandled(error)) throw error
      return chargeVisit(defaults, patient, visits)
    }
  }

  return async (defaults: SheetDefaults, patient: PatientNote, isNew = false): Promise<unknown> => {
    switch (defaults.FeeSheetType) {
      case 0: {
        const visits = isNew ? [] : await waitFor(visitsToday(request, patient.PatientID))
        return visits.length ? chargeVisit(defaults, patient, visits) : newSheet(defaults, patient)
      }
      case 1: return newSheet(defaults, patient)
      case 2: {
        const sheet = await openFor({ url: 'app/defaultlogics/FeePrefer_check', extras: { defaults, PatientNote: patient } })
        return sheet && open({ url: 'app/defaultlogics/PayFee_add', extras: sheet })
      }
    }
  }
}
