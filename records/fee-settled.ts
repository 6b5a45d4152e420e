/*
 * Decides which actions a settled sheet offers, by testing each one separately and keeping those
 * that pass. Undoing and refunding require a sheet that `isOwnSheet` accepts and a right of the
 * user; paying arrears requires neither.
 */
import { sheetKind, type FeeItem, type FeeSheet } from './fee'
import { isOwnSheet } from './fee-access'
import { mayBeUndone, type Undoing } from './organisation'
import { hasRight, type Viewer } from './rights'

type SettledAction = 'makeUp' | 'reopen' | 'refund'

/** The actions that are available for a settled sheet. For sheets of other organisations only arrears can be paid. */
export function settledActions(
  sheet: Pick<FeeSheet, 'OrgID' | 'FeeSheetType' | 'PayIO' | 'IsPayLeftMoney' | 'LeftMoney' | 'PayLeftMoneySheetID' | 'PayTime'>,
  items: readonly Pick<FeeItem, 'ReturnFeeID'>[],
  viewer: Viewer,
  undoing: Undoing,
): SettledAction[] {
  // Returns before the other checks, so sheets of kind 3 can't even have arrears paid.
  if (sheet.FeeSheetType === 3) return []
  const isOwn = isOwnSheet(sheet, viewer)
  const actions: Record<SettledAction, boolean> = {
    makeUp: sheet.LeftMoney > 0 && !sheet.PayLeftMoneySheetID,
    reopen: isOwn && hasRight(viewer.rights, 'FeeCancel') && mayBeUndone(sheet.PayTime, undoing),
    refund: isOwn && hasRight(viewer.rights, 'FeeRetund') && sheetKind(sheet) !== 'refund' && items.some(({ ReturnFeeID }) => !ReturnFeeID),
  }
  // String keys keep their order of insertion, so the order above is the order of the result,
  // which the tests compare exactly.
  return (Object.keys(actions) as SettledAction[]).filter((action) => actions[action])
}
