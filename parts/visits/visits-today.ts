import { today } from '../../core/today'
import { signedIn } from '../../core/user'
import type { Page } from '../../core/page'
import { clockOf } from '../../lib/dates'
import { words } from '../../lib/text'
import { actionSheet } from '../../platform/dialogs'
import { oneDay, spanText } from '../../records/day-span'
import type { Stamps } from '../../records/fields'
import type { visit } from '../../records/visit'

export type VisitToday = typeof visit & Stamps & { DepartmentID_Name?: string; DoctorID_Name?: string }

/** The guest's visits of today in the current organisation. */
export async function visitsToday(request: Page['request'], PatientID: number): Promise<VisitToday[]> {
  const { data } = await request('ServiceRecordList', {
    OrgID: signedIn().CurrentOrgID, PatientID, RecordTime: spanText(oneDay(today.value)), sidx: 'RecordTime', sord: 'desc', page: '', rows: '',
  })
  return data?.items ?? []
}

export interface Texts {
  /** The title above the visits. */
  title: string
  /** The option for a sheet without a visit. */
  other: string
}

/** Selects a visit for a sheet, or 'none'. */
export async function chooseVisit(visits: readonly VisitToday[], { title, other }: Texts): Promise<VisitToday | 'none' | undefined> {
  const names = visits.map(({ DepartmentID_Name, DoctorID_Name, RecordTime }) => words(DepartmentID_Name, DoctorID_Name, clockOf(RecordTime)))
  const index = await actionSheet([...names, other], { title })
  return index === undefined ? undefined : visits[index] ?? 'none'
}
