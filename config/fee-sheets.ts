import { looseEq } from '../core/lists'
import { hasRight } from '../records/rights'
import type { OpenRequest, Row } from './row-types'
import type { Session } from './session'

const refused = { noInfo: true, noInfo_Msg: '您无查看权限！' }

/**
 * A sheet of the current organisation opens for whoever took part in it; one at the cashier's opens for him.
 * One of another organisation opens when it is settled, to read only.
 */
export function markFeeSheet(row: Row, { member, rights, orgID }: Session): Row {
  const marked = { ...row, CURRENT_OrgID: orgID }
  if (!looseEq(row.OrgID, orgID)) {
    return looseEq(row.PayFlag, 3) ? { ...marked, isOtherPay: true } : { ...marked, ...refused }
  }
  const atCashier = looseEq(row.PayFlag, 2)
  const people = atCashier ? [row.Checker] : [row.DoctorID, row.Nurse1ID, row.Nurse2ID, row.CreateUser]
  const mayOpen =
    hasRight(rights, atCashier ? 'FeeReceive' : 'FeeAllList') || people.some((id) => looseEq(id, member.UserID))
  return mayOpen ? marked : { ...marked, ...refused }
}

/** A sheet of the own organisation that the user may not open is left out of one guest's lists altogether. */
export const isHiddenSheet = (row: Row): boolean => Boolean(row.noInfo) && looseEq(row.OrgID, row.CURRENT_OrgID)

type FeePage = 'PayFee_info' | 'FeePrefer_info' | 'FeePay_Make' | 'FeePay_Return' | 'FeePayType' | 'FeePay_over'

/** The page that fits a sheet's state; a card's sheet has none while it is at the cashier's. */
function feePage(row: Row): FeePage | undefined {
  const flag = Number(row.PayFlag)
  const isCard = looseEq(row.FeeSheetType, 2)
  if (flag < 2) {
    if (looseEq(row.PayIO, 1)) return 'FeePay_Return'
    if (looseEq(row.IsPayLeftMoney, 1)) return 'FeePay_Make'
    return isCard ? 'FeePrefer_info' : 'PayFee_info'
  }
  if (flag === 3) return isCard ? 'FeePrefer_info' : 'FeePay_over'
  return flag === 2 && !isCard ? 'FeePayType' : undefined
}

/** `ID` is the sheet's id: the row's own, or its `FeeID` in lists of single fee items. */
export function openFeeSheet(row: Row, ID = row.ID): OpenRequest | undefined {
  const page = feePage(row)
  if (!page) return undefined
  const isCard = looseEq(row.FeeSheetType, 2)
  const isSettled = looseEq(row.PayFlag, 3)
  const extras: OpenRequest['extras'] = {
    fliter: isCard ? { ID, PreferID: row.PreferID } : { ID },
    pagesetName: 'PayFee',
    stepname: page,
    // 1: submitted, to be read only.
    Action: looseEq(row.PayFlag, 1) || (isSettled && isCard) ? 1 : null,
  }
  if (isSettled && row.isOtherPay) extras.isOtherPay = true
  return { url: `app/defaultlogics/${page}?pagesettingPath=defaultlogics`, id: page, extras }
}
