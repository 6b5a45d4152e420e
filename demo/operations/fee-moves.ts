/*
 * Carries out the steps that take a fee sheet from submission to payment and back. Each entry of
 * `moves` checks the right or the data it depends on, throws a Refusal if something doesn't fit,
 * and otherwise changes the sheet along with its items, payments or card. None of them sets
 * PayFlag: the caller checks the state before the move and writes the new one afterwards.
 * Submitting and checking out share `setAmounts`, and `reopen` takes back what `settle` booked.
 */
import { dayOf } from '../../lib/dates'
import { feePayment, paytype, sheetState } from '../../records/fee'
import { mayOwe } from '../../records/fee-amounts'
import type { FeeMove } from '../../records/fee-moves'
import { payType } from '../../records/fee-payment'
import { allot, book, isCard, itemsOf, paymentsOf, pointsEarned, spread, type Sheet } from '../books'
import { dateTime, day } from '../clock'
import { linesIn } from '../known'
import { plus, sum } from '../money'
import { Refusal, type Call } from '../operation'
import { needRight } from '../rights'
import { tellGuest } from '../sms'
import { payable } from './fee-items'

/** Sets the sheet's amounts. Refuses those that don't match the items. */
function setAmounts(sheet: Sheet, { clinic, params }: Call): void {
  const total = payable(clinic, sheet)
  // Only submitted charges have a known total.
  const known = sheet.PayFlag === sheetState.submitted && !sheet.PayIO ? total : undefined
  // On a submitted charge a missing TotalFee falls back to the current total. Otherwise it turns
  // into NaN, which differs from any total and is refused below.
  const [TotalFee, PayMoney, LeftMoney] = [params.TotalFee ?? known, params.PayMoney, params.LeftMoney].map(Number) as [number, number, number]
  if (TotalFee !== total) throw new Refusal('收费项目已有变化，请刷新后重新提交！')
  // Amounts have at most two decimals: 10.125 becomes 10.13 and no longer equals itself. A missing
  // amount is NaN and fails `>= 0`.
  const isExact = [PayMoney, LeftMoney].every((money) => money >= 0 && Number(money.toFixed(2)) === money)
  if (!isExact || plus(PayMoney, LeftMoney) > TotalFee) throw new Refusal('实付和欠款相加不能超过应付！')
  if (LeftMoney && !mayOwe(sheet)) throw new Refusal('散客不能欠款！')
  // A refund pays out its full total. Together with the check of the sum above, this leaves 0 for
  // LeftMoney.
  if (sheet.PayIO && PayMoney !== TotalFee) throw new Refusal('实退金额与退费项目不符！')
  Object.assign(sheet, { TotalFee, PayMoney, LeftMoney })
  if (sheet.PayIO) return
  const items = itemsOf(clinic, sheet)
  const paid = spread(PayMoney, items.map((item) => item.TotalFee))
  // The debt is spread over what the paid share leaves of each item: one of 80 with 50 paid counts
  // as 30. So the paid amounts must be worked out first, in the same item order.
  const left = spread(LeftMoney, items.map((item, at) => plus(item.TotalFee, -paid[at]!)))
  items.forEach((item, at) => Object.assign(item, { PayMoney: paid[at], LeftMoney: left[at] }))
}

/**
 * Serves both `withdraw` and `reopen`. TotalFee stays, and a refund's items are left untouched.
 */
function clearAmounts(sheet: Sheet, { clinic }: Call): void {
  Object.assign(sheet, { PayMoney: 0, LeftMoney: 0, Checker: 0, PayTime: '', GetPoints: 0 })
  if (!sheet.PayIO) for (const item of itemsOf(clinic, sheet)) Object.assign(item, { PayMoney: 0, LeftMoney: 0 })
}

function settle(sheet: Sheet, call: Call): void {
  const { clinic, params, user } = call
  const paid = linesIn(call, 'PayTypeJSON', feePayment)
    .map(({ PayTypeNote = '', ...row }) => ({ PayType: Number(row.PayType), Money: Number(row.Money), Points: Number(row.Points), PayTypeNote }))
  // `!(Money > 0)` also catches NaN. Card payments are refused because `useCard` records those
  // itself.
  if (paid.some(({ PayType, Money }) => !paytype[PayType] || PayType === payType.card || !(Money > 0))) throw new Refusal('支付方式有误！')
  if (sum(paid, ({ Money }) => Money) !== sheet.PayMoney) throw new Refusal('已付金额与须付金额不符！')
  const allotted = allot(clinic, sheet)
  for (const { PayType, Money, Points } of paid) {
    if (PayType !== payType.prepaid && PayType !== payType.points) continue
    const most = allotted.find((row) => row.PayType === PayType)
    if (!most) throw new Refusal('该客人没有可用的预付费或积分！')
    // Points must be in the same ratio to money as in the allotment, within 0.01 point. If 500
    // points are worth 50, paying 20 takes 200 points: 200 × 50 equals 500 × 20. With 201 the
    // difference is 50, above the limit of 0.5.
    if (PayType === payType.points && (Money > most.Money || Math.abs(Points * most.Money - most.Points * Money) > most.Money / 100)) throw new Refusal('积分与金额不符！')
  }
  const payments = paid.map((row) => clinic.feePayments.add({ ...row, FeeID: sheet.ID, OrgID: sheet.OrgID, CreateUser: user.ID }))
  // Deducts at most the points that the guest has received, who may not have been a member at the time.
  const earned = pointsEarned(clinic, sheet, paid)
  sheet.GetPoints = sheet.PayIO ? Math.min(earned, clinic.fees.find(sheet.ReturnMoneySheetID)?.GetPoints ?? 0) : earned
  try {
    book(clinic, sheet)
  } catch (error) {
    // The payments were added before booking, so a failed booking has to take them out again.
    for (const { ID } of payments) clinic.feePayments.remove(ID)
    throw error
  }
  Object.assign(sheet, { PayNote: params.PayNote ?? '', PayTime: params.PayTime || dateTime(clinic.now()) })
  sheet.PayTypeNote = paid.find(({ PayType }) => PayType === payType.other)?.PayTypeNote ?? ''
  if (sheet.PayIO) return
  tellGuest(call, 'SendMessageForReceipt', sheet.PatientID, `您本次消费${sheet.PayMoney}元，已结账。`)
  const prepaid = sum(paid.filter(({ PayType }) => PayType === payType.prepaid), ({ Money }) => Money)
  if (prepaid) tellGuest(call, 'SendMessageForPay', sheet.PatientID, `您本次使用预付费${prepaid}元。`)
}

function reopen(sheet: Sheet, call: Call): void {
  const { clinic } = call
  if (sheet.FeeSheetType > 1) throw new Refusal('该收费单不能取消结账！')
  const days = clinic.organisations.find(sheet.OrgID)?.CancelPayDays ?? 0
  // Both times are cut to their day, so this counts calendar days. A sheet paid on the 3rd gives 2
  // on the 5th, which needs CancelPayDays of at least 3. With 0 days even a sheet paid today is
  // refused.
  const since = (Date.parse(day(clinic.now())) - Date.parse(dayOf(sheet.PayTime))) / 86_400_000
  if (since >= days) throw new Refusal('已超过可以取消结账的天数！')
  if (sheet.PayLeftMoneySheetID) throw new Refusal('已有补交欠款单，不能取消结账！')
  if (clinic.fees.rows.some(({ ReturnMoneySheetID }) => ReturnMoneySheetID === sheet.ID)) throw new Refusal('已有退费单，不能取消结账！')
  // Undone while the payments and GetPoints are still in place, as `settle` sets both before it
  // books.
  book(clinic, sheet, { undo: true })
  for (const { ID } of paymentsOf(clinic, sheet)) clinic.feePayments.remove(ID)
  clearAmounts(sheet, call)
}

export const moves: Record<FeeMove, (sheet: Sheet, call: Call) => void> = {
  submit(sheet, call) {
    const items = itemsOf(call.clinic, sheet)
    if (!items.length && !sheet.NonStandartPayFlag) throw new Refusal('请选择收费项目 !')
    setAmounts(sheet, call)
    sheet.PayNote = call.params.PayNote ?? ''
  },
  withdraw: clearAmounts,
  checkOut(sheet, call) {
    needRight(call, 'FeeReceive')
    if (isCard(sheet)) throw new Refusal('优惠卡收费单不需要支付！')
    setAmounts(sheet, call)
    sheet.Checker = call.user.ID
  },
  useCard(sheet, call) {
    needRight(call, 'FeeReceive')
    const { clinic, params, user } = call
    // One sheet can use up several units: items with Num 1 and 2 need a LeftValue of at least 3.
    const uses = sum(itemsOf(clinic, sheet), ({ Num }) => Num)
    const card = clinic.cards.find(sheet.PreferID)
    if (!isCard(sheet) || !card || card.Flag || card.LeftValue < uses) throw new Refusal('优惠卡可用次数不足！')
    card.LeftValue -= uses
    Object.assign(sheet, { Checker: user.ID, PayTime: params.PayTime || dateTime(clinic.now()) })
    clinic.feePayments.add({ FeeID: sheet.ID, PayType: payType.card, Money: sheet.PayMoney, OrgID: sheet.OrgID })
  },
  stopPaying(sheet, call) {
    needRight(call, 'FeeReceive')
    sheet.Checker = 0
  },
  settle(sheet, call) {
    needRight(call, 'FeeReceive')
    // Calls the function above, not this method, as a method's name isn't in scope in its own
    // body.
    settle(sheet, call)
  },
  reopen(sheet, call) {
    needRight(call, 'FeeCancel')
    reopen(sheet, call)
  },
}
