import { sheetState } from '../records/fee'
import { payType } from '../records/fee-payment'
import type { Clinic } from './clinic'
import { cents, plus, share, sum } from './money'
import { Refusal } from './operation'

export type Sheet = Clinic['fees']['rows'][number]
export type Item = Clinic['feeItems']['rows'][number]

export const itemsOf = ({ feeItems }: Clinic, sheet: Sheet) => feeItems.rows.filter(({ FeeID }) => FeeID === sheet.ID)
export const paymentsOf = ({ feePayments }: Clinic, sheet: Sheet) => feePayments.rows.filter(({ FeeID }) => FeeID === sheet.ID)
export const memberOf = ({ patients, members }: Clinic, { PatientID }: Sheet) => members.find(patients.find(PatientID)?.CustomerID)
export const settingsOf = ({ businessSettings }: Clinic, orgID: number) => businessSettings.rows.find(({ OrgID }) => OrgID === orgID)

const isSettled = ({ PayFlag }: Sheet) => PayFlag === sheetState.settled
/** Sheets that use a card bring no money, because the card was paid at its sale. */
export const isCard = ({ FeeSheetType }: Sheet) => FeeSheetType === 2
/** Settled sheets with a payment or refund. */
export const isCharged = (sheet: Sheet) => isSettled(sheet) && !isCard(sheet)

/** The takings of sheets: payments minus refunds. */
export const takings = (sheets: readonly Sheet[]): number =>
  sum(sheets.filter(isCharged), ({ PayMoney, PayIO }) => (PayIO ? -PayMoney : PayMoney))

/** The arrears of a sheet. They are settled together with the sheet that pays them, except for what it leaves open. */
export function owed({ fees }: Clinic, sheet: Sheet): number {
  const makeUp = fees.find(sheet.PayLeftMoneySheetID)
  return isSettled(sheet) && !(makeUp && isSettled(makeUp)) ? sheet.LeftMoney : 0
}

/** A guest's total arrears. */
export const arrearsOf = (clinic: Clinic, guest: number): number =>
  sum(clinic.fees.rows.filter(({ PatientID }) => PatientID === guest), (sheet) => owed(clinic, sheet))

/** Distributes an amount in proportion to the given limits, exact to the cent. */
export function spread(amount: number, rooms: readonly number[]): number[] {
  const total = rooms.reduce((all, room) => all + cents(room), 0)
  let [reached, given] = [0, 0]
  return rooms.map((room) => {
    reached += cents(room)
    const share = (total ? Math.floor((cents(amount) * reached) / total) : 0) - given
    given += share
    return share / 100
  })
}

/** The amounts that the guest's balance and points can pay. Refunds return to the original payment methods. */
export function allot(clinic: Clinic, sheet: Sheet): { PayType: number; Money: number; Points: number }[] {
  const member = memberOf(clinic, sheet)
  if (!member || sheet.PayFlag !== sheetState.paying) return []
  const { ScoreRatioFlag = 0, ScoreRatio = 0 } = settingsOf(clinic, sheet.OrgID) ?? {}
  const most = (type: number) => {
    if (!sheet.PayIO) return type === payType.prepaid ? member.Balance : ScoreRatioFlag ? share(member.PointsLeft, ScoreRatio, Math.floor) : 0
    const refunds = clinic.fees.rows.filter((one) => isSettled(one) && one.ReturnMoneySheetID === sheet.ReturnMoneySheetID)
    const by = (sheets: readonly Sheet[]) => sum(sheets.flatMap((one) => paymentsOf(clinic, one)).filter(({ PayType }) => PayType === type), ({ Money }) => Money)
    return plus(by(clinic.fees.rows.filter(({ ID }) => ID === sheet.ReturnMoneySheetID)), -by(refunds))
  }
  let open = sheet.PayMoney
  return [payType.prepaid, payType.points].flatMap((PayType) => {
    const Money = Math.min(most(PayType), open)
    if (Money <= 0) return []
    open = plus(open, -Money)
    return { PayType, Money, Points: PayType === payType.points && ScoreRatio ? Math.round(cents(Money) / ScoreRatio) / 100 : 0 }
  })
}

/** A change of an amount in a record. */
type Change = readonly [record: object, field: string, by: number, short: string]

/** Applies all changes, or none if an amount would become negative. */
export function post(changes: readonly Change[]): void {
  const add = ([record, field, by]: Change, sign = 1) => {
    const row = record as Record<string, number>
    return (row[field] = plus(row[field]!, sign * by))
  }
  const at = changes.findIndex((change) => add(change) < 0)
  if (at < 0) return
  for (const change of changes.slice(0, at + 1)) add(change, -1)
  throw new Refusal(changes[at]![3])
}

/** Adds a settled sheet with a single item. */
export function addSettled(
  { fees, feeItems, feePayments }: Clinic, sheet: Partial<Sheet> & Pick<Sheet, 'PayMoney' | 'CreateUser' | 'Createtime'>, item: Partial<Item>, PayType: number,
): void {
  const { PayMoney, CreateUser, Createtime } = sheet
  const { ID: FeeID, OrgID } = fees.add({ ...sheet, PayFlag: sheetState.settled, TotalFee: PayMoney, Checker: CreateUser, PayTime: Createtime })
  const kept = { FeeID, OrgID, CreateUser, Createtime }
  feeItems.add({ ...item, ...kept, UnitPrice: PayMoney, TotalFee: PayMoney, PayMoney })
  feePayments.add({ ...kept, PayType, Money: PayMoney })
}

/** The number of goods that leave the stock. Refunded ones come back, and those on a sheet for arrears have left before. */
export function goodsOut({ fees }: Clinic, sheet: Sheet, { Num }: Item): number {
  const source = sheet.PayIO ? fees.find(sheet.ReturnMoneySheetID) : sheet
  return source?.IsPayLeftMoney ? 0 : sheet.PayIO ? -Num : Num
}

/** Updates the member's balance, points and the stock for a settled sheet. `undo` reverts that. */
export function book(clinic: Clinic, sheet: Sheet, { undo = false } = {}): void {
  const taken = Boolean(sheet.PayIO) === undo ? 1 : -1
  const member = memberOf(clinic, sheet)
  const payments = paymentsOf(clinic, sheet)
  const by = (type: number) => payments.filter(({ PayType }) => PayType === type)
  const isStocked = clinic.organisations.find(sheet.OrgID)?.StocksOutputAutoFlag
  const goods = isStocked ? itemsOf(clinic, sheet).filter(({ ServerOrProduct }) => ServerOrProduct) : []
  const changes: Change[] = goods.flatMap((item) => {
    const held = clinic.stocks.find(item.FeeItemID)
    return held ? [[held, 'Quantity', (undo ? 1 : -1) * goodsOut(clinic, sheet, item), `${item.FeeItem}的库存不足！`]] : []
  })
  if (member) {
    const used = sum(by(payType.points), ({ Points }) => Points)
    changes.push(
      [member, 'Balance', -taken * sum(by(payType.prepaid), ({ Money }) => Money), '会员预付费余额不足！'],
      [member, 'PointsLeft', taken * plus(sheet.GetPoints, -used), '会员积分不足！'],
      [member, 'PointsTotal', taken * sheet.GetPoints, '会员积分不足！'],
    )
  }
  post(changes)
}

/** The points that a payment earns. Payments with points earn none. */
export function pointsEarned(clinic: Clinic, sheet: Sheet, payments: readonly { PayType: number; Money: number }[]): number {
  const { MoneyPointsFlag = 0, MoneyPoints = 0 } = settingsOf(clinic, sheet.OrgID) ?? {}
  if (!MoneyPointsFlag || !memberOf(clinic, sheet)) return 0
  return share(sum(payments.filter(({ PayType }) => PayType !== payType.points), ({ Money }) => Money), MoneyPoints)
}
