import { pageName, type PageUrl } from '../config/pages'
import type { MemberRow } from '../records/cards'
import type { PatientRow } from '../records/patient'
import type { ToothMap } from '../records/tooth'
import { openFor, topWindow, type Extras } from '../platform/windows'

/** Opens a page on which the user chooses something, and waits for it. Undefined when he leaves the page. */
const pick = <Chosen>(url: PageUrl, extras?: Extras): Promise<Chosen | undefined> =>
  openFor<Chosen>({ url, id: pageName(url), extras }, topWindow())

/** A guest: one of today's, one found, or one registered on the spot. His `PatientID` is there in any case. */
export const pickPatient = ({ addable = true } = {}) =>
  pick<PickedPatient>('app/common/comm_Patientselect', { isnoAddPatient: !addable })

export type PickedPatient = PatientRow & { PatientID: number }

/** Registers a guest, or takes the one who is already there. */
export const addPatient = () => pick<PickedPatient>('app/common/PatientAdd', { pagesetName: 'Patient', stepname: 'page_add1' })

/** A member: one who joined today, one found, or one registered on the spot. */
export const pickMember = () => pick<MemberRow>('app/common/comm_Customerselect')

/** The teeth that something concerns, marked on the chart. */
export const pickTeeth = (toothmap?: ToothMap) => pick<ToothMap>('app/common/toothlocal', { toothmap })

/** A signature: a PNG as a data address. `canvasValue` is the one there was. */
export const askSignature = (canvasValue = '') => pick<string>('app/common/canvas_signature', { canvasValue })
