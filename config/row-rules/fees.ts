/*
 * Gives fee sheets and the items on them their display texts, and decides which sheets are left
 * out or blocked. A sheet is first passed through `markFeeSheet`, and the marked row is what the
 * later checks look at. The page and step the list was opened from then choose between a plain
 * amount, the staff involved, the payments and a check of the organisation. Footers either take
 * their total from the reply or repeat the figure that was tapped.
 */
import { looseEq } from '../../core/lists'
import { dictionaryItems } from '../../core/pickers'
import { isHiddenSheet, markFeeSheet } from '../fee-sheets'
import type { ListContext } from '../list-context'
import type { RowRule } from '../row-rules'
import type { Row } from '../row-types'

/**
 * Drops the label along with a missing name, so no label is left standing without one.
 */
const named = (label: string, name: unknown) => (name ? label + name : '')

/**
 * The separators belong to the labels: 陈, 李 as second nurse and 周 as negotiator give '技师：陈
 * 李，洽谈：周'. The second nurse has just a space, to follow on from the first.
 */
const staff = (row: Row) =>
  named('技师：', row.DoctorID_Name) +
  named('，辅助：', row.Nurse1ID_Name) +
  named(' ', row.Nurse2ID_Name) +
  named('，转诊：', row.ReferralID_Name) +
  named('，洽谈：', row.NegotiatorID_Name)

/** What was paid by each method, in the order of the methods' codes. */
const payments = (row: Row, { session }: ListContext) =>
  dictionaryItems(session.dictionary, 'paytype')
    .toSorted((a, b) => Number(a.value) - Number(b.value))
    .filter(({ value }) => Number(row[`paytype${value}`]))
    .map(({ value, text }) => `${text}${row[`paytype${value}`]} `)
    .join('')

/**
 * `setion` picks the form: 'PayType' shows a single payment with its method, 'total' adds the
 * split by method, and other values show just the amount paid.
 */
function chargeStatistics(row: Row, context: ListContext): Row {
  const paid = `${row.PayIO_Name ?? ''}￥${row.PayMoney ?? 0}`
  const { setion, fliter } = context.extras
  if (setion === 'PayType') {
    return { ...row, dynamic: paid, dynamic2: `${row.PayType_Name ?? ''}支付`, dynamic3: `￥${row.Money ?? 0}` }
  }
  if (setion !== 'total') return { ...row, dynamic: paid }
  // Arrears change the first text alone; the payments made so far remain in the second.
  const isArrears = fliter?.StaticsType === 'TotalLeftMoney'
  return { ...row, dynamic: isArrears ? `欠款￥${row.LeftMoney ?? 0}` : paid, dynamic2: payments(row, context) }
}

const openedFrom = (page: string, step: string, { extras }: ListContext) =>
  extras.pagesetName === page && extras.stepname === step

/** Repeats the figure that was tapped. */
const tappedTotal = ({ extras }: ListContext) => `合计：￥${extras.totalMoney || 0}`

export const feeSheetRule: RowRule = {
  row(sheet, context) {
    // Must come before the check below, because `isHiddenSheet` is asked about the marked row.
    const row = markFeeSheet(sheet, context.session)
    // Only one guest's own list leaves the sheet out. Other pages keep it, with whatever mark it
    // got.
    if (openedFrom('PayFee', 'PayList_patient', context) && isHiddenSheet(row)) return undefined
    // Below 2 the price is shown, from 2 on what was paid: with 100 and 80, `PayFlag` 1 gives ￥100
    // and 3 gives ￥80.
    const shown = { ...row, dynamic: `￥${(Number(row.PayFlag) < 2 ? row.TotalFee : row.PayMoney) ?? 0}` }
    switch (context.extras.pagesetName) {
      case 'AchievementStatics': return { ...shown, dynamic2: staff(row) }
      case 'OverallFeeStatics': return chargeStatistics(shown, context)
      case 'Customer': return ofThisOrgOnly(shown, row.OrgID)
      default: return shown
    }
  },
  footer: (_reply, context) =>
    openedFrom('ItemFeeStatics', 'ItemFeePage_list2', context) ? tappedTotal(context) : undefined,
}

/** On a member's pages nothing of another organisation opens. */
export function ofThisOrgOnly(row: Row, organisation: unknown): Row {
  // Needs `CURRENT_OrgID` on the row beforehand. The organisation is a separate argument because
  // some lists keep its id in a field other than `OrgID`.
  return looseEq(organisation, row.CURRENT_OrgID) ? row : { ...row, noInfo: true, noInfo_Msg: '您无查看权限！' }
}

export const unpaidSheetRule: RowRule = {
  row(sheet, { session, extras }) {
    const row = markFeeSheet(sheet, session)
    return extras.appPageForm === 'Patient_caseInfo' && isHiddenSheet(row) ? undefined : row
  },
  footer: (reply) => `欠款合计: ￥${reply.TotalLeftMoney || 0}`,
}

/**
 * The order matters, since `feeItemRule` takes the last role that the filter names. `id` also
 * leads to the person's name, in the field `${id}_Name`.
 */
const roles = [
  { id: 'DoctorID', label: '技师', commission: 'CommissionForDoctor' },
  { id: 'Nurse1ID', label: '辅助人员1', commission: 'CommissionForNurse1' },
  { id: 'Nurse2ID', label: '辅助人员2', commission: 'CommissionForNurse2' },
  { id: 'ReferralID', label: '转诊人', commission: 'CommissionForReferral' },
  { id: 'NegotiatorID', label: '洽谈师', commission: 'CommissionForNegotiator' },
]

export const feeItemRule: RowRule = {
  row(row, { extras: { pagesetName, fliter = {}, AchievementStaticsChoice } }) {
    if (pagesetName !== 'AchievementStatics') return row
    // A filter with `DoctorID` 5 and `Nurse2ID` 6 picks the second nurse, so the commission comes
    // from `CommissionForNurse2`. Without a role it is 0 and `dynamic2` stays empty.
    const role = roles.findLast(({ id }) => fliter[id])
    const commission = role ? (row[role.commission] ?? 0) : 0
    // Looked up by the choice as text, so 2 and '2' are the same. A choice other than 1 or 2 gives
    // ''.
    const texts: Record<string, string> = {
      1: `实付：￥${row.PayMoney ?? 0}`,
      2: `付:￥${row.PayMoney ?? 0}\u3000提:￥${commission}`,
    }
    return {
      ...row,
      dynamic: texts[String(AchievementStaticsChoice)] ?? '',
      dynamic2: role ? `${role.label}: ${row[`${role.id}_Name`] ?? ''}` : '',
    }
  },
  // Answers to 'ItemFeePage_list', whereas the footer of the sheets answers to
  // 'ItemFeePage_list2'.
  footer: (_reply, context) =>
    openedFrom('ItemFeeStatics', 'ItemFeePage_list', context) ? tappedTotal(context) : undefined,
}
