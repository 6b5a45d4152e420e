import { GetDateStr } from '../lib/dates'
import { sheetKind, sheetState, type fee, type SheetKind } from './fee'
import type { Stamps } from './fields'
import { hasRight, type Rights, type Viewer } from './rights'

/** A row with a sheet, or with one of its items. */
type OpenableSheet = Readonly<Partial<typeof fee & Stamps & { FeeID: number }>>

/** The parameters of all pages for fee sheets. */
export interface FeeExtras {
  fliter: { ID: number; /** The card that is used. */ PreferID?: number }
  /** The state in the page's title until the sheet is loaded, or the print view of a charge in any state. */
  Action?: 'submitted' | 'settled' | 'print'
  /** Read-only. */
  pageNoEdit?: boolean
  /** A new sheet: the page opens the choice of items at once. */
  isNew?: boolean
}

/** The first day whose takings the user may see. Undefined means no limit. The organisation sets the number of days, 0 for no limit. */
export const paidSince = (rights: Rights, days: number, today: string): string | undefined =>
  (hasRight(rights, 'FeeAllList') || !days ? undefined : GetDateStr(-days, today))

interface ListRule {
  /** Who may open a sheet. Cashiers may open all sheets in the cashier centre, but from a guest's lists only those at the cashier's. */
  of: 'cashier' | 'guest'
  /** Which sheets of other organisations can be opened: settled ones, none, or the same as one's own. */
  others: 'settled' | 'never' | 'like own'
  settledCard: 'submitted' | 'settled'
  refusal: string | false
}

/** The access rules of the lists with fee sheets. */
const lists = {
  /** Contains only sheets of the current organisation. */
  cashierCentre: { of: 'cashier', others: 'like own', settledCard: 'settled', refusal: '您无查看权限!' },
  arrears: { of: 'cashier', others: 'settled', settledCard: 'submitted', refusal: '您无查看权限！' },
  guestFees: { of: 'cashier', others: 'never', settledCard: 'submitted', refusal: '您无查看权限!' },
  visit: { of: 'guest', others: 'settled', settledCard: 'settled', refusal: false },
  caseFile: { of: 'guest', others: 'settled', settledCard: 'submitted', refusal: '您无查看权限!' },
  configured: { of: 'guest', others: 'settled', settledCard: 'submitted', refusal: '您无查看权限！' },
} as const satisfies Record<string, ListRule>

export type FeeList = keyof typeof lists

export const isOwnSheet = ({ OrgID }: { OrgID?: number }, { orgID }: Pick<Viewer, 'orgID'>): boolean => !OrgID || OrgID === orgID

/** Whether the user may open the row. */
export function maySee(sheet: OpenableSheet, list: FeeList, viewer: Viewer): boolean {
  const { of, others } = lists[list]
  const state = sheet.PayFlag
  if (others !== 'like own' && !isOwnSheet(sheet, viewer)) return others === 'settled' && state === sheetState.settled

  const takesPart = (...fields: ('Checker' | 'DoctorID' | 'Nurse1ID' | 'Nurse2ID' | 'CreateUser')[]) => fields.some((field) => sheet[field] === viewer.user.UserID)
  const receives = hasRight(viewer.rights, 'FeeReceive')
  if (state === sheetState.paying) {
    return of === 'cashier' ? receives && takesPart('Checker') : receives || takesPart('Checker')
  }
  return hasRight(viewer.rights, 'FeeAllList')
    || (of === 'cashier' && receives)
    || takesPart('DoctorID', 'Nurse1ID', 'Nurse2ID', 'CreateUser')
}

/** Whether a guest's list omits the row. Other organisations' sheets stay visible but can't be opened. */
export const isSheetHidden = (sheet: OpenableSheet, list: FeeList, viewer: Viewer): boolean => isOwnSheet(sheet, viewer) && !maySee(sheet, list, viewer)

const unsettled = { charge: 'PayFee_info', makeUp: 'FeePay_Make', refund: 'FeePay_Return', cardUse: 'FeePrefer_info' } as const satisfies Record<SheetKind, string>
type FeePage = (typeof unsettled)[SheetKind] | 'FeePayType' | 'FeePay_over'

/** The page for a sheet's type and state. Card sheets skip the cashier, so they have none there. */
function feePage(sheet: OpenableSheet): FeePage | undefined {
  const isCard = sheet.FeeSheetType === 2
  switch (sheet.PayFlag) {
    case sheetState.open:
    case sheetState.submitted: return unsettled[sheetKind(sheet)]
    case sheetState.paying: return isCard ? undefined : 'FeePayType'
    case sheetState.settled: return isCard ? 'FeePrefer_info' : 'FeePay_over'
  }
}

interface SheetPage {
  url: `app/defaultlogics/${FeePage}`
  extras: FeeExtras
}

/** The page and parameters for a sheet. `ID`: the sheet's, if the rows are items. */
export function sheetPage(sheet: OpenableSheet, { settledCard = 'settled', ID = sheet.ID }: { settledCard?: ListRule['settledCard']; ID?: number } = {}): SheetPage | undefined {
  const page = feePage(sheet)
  if (!page) return undefined
  const isCard = sheet.FeeSheetType === 2
  const extras: FeeExtras = { fliter: { ID: ID!, ...(isCard && { PreferID: sheet.PreferID }) } }
  if (sheet.PayFlag === sheetState.submitted) extras.Action = 'submitted'
  if (page === 'FeePrefer_info' && sheet.PayFlag === sheetState.settled) extras.Action = settledCard
  return { url: `app/defaultlogics/${page}`, extras }
}

const isBeingPaid = '您正在结账中,无法查看!'

/**
 * The page that a tap on a row opens, or a message why it can't. `now`: the current version of the sheet, if the list has
 * reloaded it.
 */
export function sheetRowPage(row: OpenableSheet, list: FeeList, viewer: Viewer, now = row): SheetPage | string | false {
  const { refusal, settledCard } = lists[list]
  if (!maySee(row, list, viewer)) return list === 'caseFile' && row.PayFlag === sheetState.paying ? isBeingPaid : refusal
  return sheetPage({ ...now, PreferID: row.PreferID }, { settledCard }) ?? isBeingPaid
}

/** The read-only page for the settled sheet of an item in the statistics. */
export function itemSheetPage(item: OpenableSheet): SheetPage | undefined {
  const opened = item.PayFlag === sheetState.settled ? sheetPage(item, { ID: item.FeeID }) : undefined
  return opened && { ...opened, extras: { ...opened.extras, pageNoEdit: true } }
}
