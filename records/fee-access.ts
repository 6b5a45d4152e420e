import { GetDateStr } from '../core/dates'
import { sheetKind, sheetState, type fee, type SheetKind } from './fee'
import type { Kept } from './kept'
import { hasRight, type Rights } from './rights'

/** A sheet's row in a list, or that of one of its items. */
export type SheetRow = Readonly<Partial<typeof fee & Kept & { FeeID: number }>>

/** What every page of a fee sheet is opened with. */
export interface FeeExtras {
  fliter: { ID: number; /** The card that is used. */ PreferID?: number }
  /**
   * 1 submitted, 3 a settled card sheet: what the page is titled until it has read the sheet. 2: a charge as it is printed,
   * whatever its state.
   */
  Action?: 1 | 2 | 3
  /** To look at only. */
  pageNoEdit?: boolean
  /** Just made: its first items are chosen at once. */
  isNew?: boolean
}

/** From which day on somebody may look at takings. The organisation says for how many days, 0 for all, but not to whoever sees all sheets. */
export const paidSince = (rights: Rights, days: number, today: string): string | undefined =>
  (hasRight(rights, 'FeeAllList') || !days ? undefined : GetDateStr(-days, today))

interface ListRule {
  /** Whom a sheet opens for. A cashier sees all that the cashier centre lists; a guest's lists show him only what is being paid. */
  of: 'cashier' | 'guest'
  /** Which sheets of other organisations open: settled ones, none, or by the same rules as the own. */
  others: 'settled' | 'never' | 'like own'
  settledCard: 1 | 3
  refusal: string | false
}

/** The lists that fee sheets stand in. */
const lists = {
  /** The cashier centre shows the sheets of the current organisation only. */
  cashierCentre: { of: 'cashier', others: 'like own', settledCard: 3, refusal: '您无查看权限!' },
  arrears: { of: 'cashier', others: 'settled', settledCard: 1, refusal: '您无查看权限！' },
  guestFees: { of: 'cashier', others: 'never', settledCard: 1, refusal: '您无查看权限!' },
  visit: { of: 'guest', others: 'settled', settledCard: 3, refusal: false },
  caseFile: { of: 'guest', others: 'settled', settledCard: 1, refusal: '您无查看权限!' },
  configured: { of: 'guest', others: 'settled', settledCard: 1, refusal: '您无查看权限！' },
} as const satisfies Record<string, ListRule>

export type FeeList = keyof typeof lists

/** Who looks at a list, and where he works. */
export interface Viewer {
  member: { UserID: number }
  rights: Rights
  orgID: number
}

export const isOwnSheet = ({ OrgID }: { OrgID?: number }, { orgID }: Pick<Viewer, 'orgID'>): boolean => !OrgID || OrgID === orgID

/** May the user open this row? */
export function maySee(sheet: SheetRow, list: FeeList, viewer: Viewer): boolean {
  const { of, others } = lists[list]
  const state = sheet.PayFlag
  if (others !== 'like own' && !isOwnSheet(sheet, viewer)) return others === 'settled' && state === sheetState.settled

  const takesPart = (...fields: ('Checker' | 'DoctorID' | 'Nurse1ID' | 'Nurse2ID' | 'CreateUser')[]) => fields.some((field) => sheet[field] === viewer.member.UserID)
  const receives = hasRight(viewer.rights, 'FeeReceive')
  if (state === sheetState.paying) {
    return of === 'cashier' ? receives && takesPart('Checker') : receives || takesPart('Checker')
  }
  return hasRight(viewer.rights, 'FeeAllList')
    || (of === 'cashier' && receives)
    || takesPart('DoctorID', 'Nurse1ID', 'Nurse2ID', 'CreateUser')
}

/** A guest's own lists leave out what the user may not see. Other organisations' sheets stay, to be read as a line. */
export const isHidden = (sheet: SheetRow, list: FeeList, viewer: Viewer): boolean => isOwnSheet(sheet, viewer) && !maySee(sheet, list, viewer)

const unsettled = { charge: 'PayFee_info', makeUp: 'FeePay_Make', refund: 'FeePay_Return', cardUse: 'FeePrefer_info' } as const satisfies Record<SheetKind, string>
type FeePage = (typeof unsettled)[SheetKind] | 'FeePayType' | 'FeePay_over'

/** The page that fits a sheet's kind and state. A card sheet has none at the cashier's: it never goes there. */
function feePage(sheet: SheetRow): FeePage | undefined {
  const isCard = sheet.FeeSheetType === 2
  switch (sheet.PayFlag) {
    case sheetState.open:
    case sheetState.submitted: return unsettled[sheetKind(sheet)]
    case sheetState.paying: return isCard ? undefined : 'FeePayType'
    case sheetState.settled: return isCard ? 'FeePrefer_info' : 'FeePay_over'
  }
}

export interface OpenSheet {
  url: `app/defaultlogics/${FeePage}`
  extras: FeeExtras
}

/** The window of a sheet, in the state in which the row shows it. `ID` is the sheet's, where rows are its items. */
export function openSheet(sheet: SheetRow, { settledCard = 3, ID = sheet.ID }: { settledCard?: 1 | 3; ID?: number } = {}): OpenSheet | undefined {
  const page = feePage(sheet)
  if (!page) return undefined
  const isCard = sheet.FeeSheetType === 2
  const extras: FeeExtras = { fliter: { ID: ID!, ...(isCard && { PreferID: sheet.PreferID }) } }
  if (sheet.PayFlag === sheetState.submitted) extras.Action = 1
  if (page === 'FeePrefer_info' && sheet.PayFlag === sheetState.settled) extras.Action = settledCard
  return { url: `app/defaultlogics/${page}`, extras }
}

const isBeingPaid = '您正在结账中,无法查看!'

/**
 * What a tap on a sheet's row opens, or what the user reads instead. `now` is the sheet as it stands by then, where
 * the list reads it again.
 */
export function tapSheet(row: SheetRow, list: FeeList, viewer: Viewer, now = row): OpenSheet | string | false {
  const { refusal, settledCard } = lists[list]
  if (!maySee(row, list, viewer)) return list === 'caseFile' && row.PayFlag === sheetState.paying ? isBeingPaid : refusal
  return openSheet({ ...now, PreferID: row.PreferID }, { settledCard }) ?? isBeingPaid
}

/** In the statistics, single items open their settled sheet, to look at. */
export function openItemSheet(item: SheetRow): OpenSheet | undefined {
  const opened = item.PayFlag === sheetState.settled ? openSheet(item, { ID: item.FeeID }) : undefined
  return opened && { ...opened, extras: { ...opened.extras, pageNoEdit: true } }
}
