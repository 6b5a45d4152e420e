import { dictionaryItems } from '../../core/pickers'
import { isHidden, maySee, openItemSheet, tapSheet } from '../../records/fee-access'
import { isOurs } from '../../records/organisation'
import type { ListContext, ListReply } from '../list-types'
import type { OpenRequest, Row } from '../row-types'

const refused = { noInfo: true, noInfo_Msg: '您无查看权限！' }

/** A fee sheet with its price, or with what was paid. */
export function feeSheet(sheet: Row, { session }: ListContext): Row {
  const row: Row = { ...sheet, dynamic: `￥${(Number(sheet.PayFlag) < 2 ? sheet.TotalFee : sheet.PayMoney) ?? 0}` }
  return maySee(sheet, 'configured', session) ? row : { ...row, ...refused }
}

/** Where the list is one guest's, a sheet that may not be opened here isn't shown at all. */
export const guestsSheet = (sheet: Row, context: ListContext): Row | undefined =>
  (isHidden(sheet, 'configured', context.session) ? undefined : feeSheet(sheet, context))

export const membersSheet = (sheet: Row, context: ListContext): Row => ofThisOrgOnly(feeSheet(sheet, context), context)

/** On a member's pages nothing of another organisation opens. */
export const ofThisOrgOnly = (row: Row, { session }: ListContext): Row => (isOurs(row, session) ? row : { ...row, ...refused })

/** Opens a sheet on the page that fits its state. */
export const openSheet = (row: Row, { session }: ListContext): OpenRequest | string => tapSheet(row, 'configured', session)
/** The same for lists whose rows are single items of a sheet. */
export const openItemsSheet = (row: Row): OpenRequest | string => openItemSheet(row) ?? refused.noInfo_Msg

export const arrearsTotal = (reply: ListReply): string => `欠款合计: ￥${reply.TotalLeftMoney || 0}`

const named = (label: string, name: unknown) => (name ? label + name : '')

/** In the statistics of staff: who worked on what the sheet charges. */
export const staffSheet = (sheet: Row, context: ListContext): Row => ({
  ...feeSheet(sheet, context),
  dynamic2:
    named('技师：', sheet.DoctorID_Name) +
    named('，辅助：', sheet.Nurse1ID_Name) +
    named(' ', sheet.Nurse2ID_Name) +
    named('，转诊：', sheet.ReferralID_Name) +
    named('，洽谈：', sheet.NegotiatorID_Name),
})

/** What was paid by each method, in the order of the methods' codes. */
const payments = (row: Row, { session }: ListContext) =>
  dictionaryItems(session.dictionary, 'paytype')
    .toSorted((a, b) => Number(a.value) - Number(b.value))
    .filter(({ value }) => Number(row[`paytype${value}`]))
    .map(({ value, text }) => `${text}${row[`paytype${value}`]} `)
    .join('')

/** In the statistics of charges: what was paid, by which methods, or what is still open. */
export function chargedSheet(sheet: Row, context: ListContext): Row {
  const row = feeSheet(sheet, context)
  const paid = `${row.PayIO_Name ?? ''}￥${row.PayMoney ?? 0}`
  const { setion, fliter } = context.extras
  if (setion === 'PayType') {
    return { ...row, dynamic: paid, dynamic2: `${row.PayType_Name ?? ''}支付`, dynamic3: `￥${row.Money ?? 0}` }
  }
  if (setion !== 'total') return { ...row, dynamic: paid }
  const isArrears = fliter?.StaticsType === 'TotalLeftMoney'
  return { ...row, dynamic: isArrears ? `欠款￥${row.LeftMoney ?? 0}` : paid, dynamic2: payments(row, context) }
}

/** Repeats the figure that was tapped. */
export const tappedTotal = (_reply: ListReply, { extras }: ListContext): string => `合计：￥${extras.totalMoney || 0}`

const roles = [
  { id: 'DoctorID', label: '技师', commission: 'CommissionForDoctor' },
  { id: 'Nurse1ID', label: '辅助人员1', commission: 'CommissionForNurse1' },
  { id: 'Nurse2ID', label: '辅助人员2', commission: 'CommissionForNurse2' },
  { id: 'ReferralID', label: '转诊人', commission: 'CommissionForReferral' },
  { id: 'NegotiatorID', label: '洽谈师', commission: 'CommissionForNegotiator' },
]

/** In the statistics of staff: an item with the role that was asked for, and its commission. */
export function staffItem(row: Row, { extras: { fliter = {}, AchievementStaticsChoice } }: ListContext): Row {
  const role = roles.findLast(({ id }) => fliter[id])
  const commission = role ? (row[role.commission] ?? 0) : 0
  const texts: Record<string, string> = {
    1: `实付：￥${row.PayMoney ?? 0}`,
    2: `付:￥${row.PayMoney ?? 0}\u3000提:￥${commission}`,
  }
  return {
    ...row,
    dynamic: texts[String(AchievementStaticsChoice)] ?? '',
    dynamic2: role ? `${role.label}: ${row[`${role.id}_Name`] ?? ''}` : '',
  }
}
