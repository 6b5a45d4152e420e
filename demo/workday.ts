/*
 * Plays a day at the front desk against the clinic's server and keeps its own books of what should
 * result. In each of a hundred rounds there may be a recharge, a repayment, a card or a
 * registration, then comes a sale, and perhaps its arrears, refund or reopening. Each action sends
 * its requests and notes the effect in `day`, in whole cents, without reading it from the server's
 * statistics. `look` gets the same object each time, so a caller can compare the two while the day
 * goes on.
 */
import dayjs from 'dayjs'
import { dictionaryItems } from '../lib/pickers'
import { cardRefund } from '../records/card-sale'
import { paytype } from '../records/fee'
import { withPaid } from '../records/fee-amounts'
import { catalogueItem, itemText, offerGroups, typedItem } from '../records/fee-items'
import { makeUpSheet, moveParams, refundSheet, type FeeMove, type MoveArguments } from '../records/fee-moves'
import { mostOf, payRows, paymentText, payType, withAmount } from '../records/fee-payment'
import { cancellationOf, rechargeOf, refundOf } from '../records/prepaid'
import { itemsOf } from './books'
import type { Clinic } from './clinic'
import { cents } from './money'
import { dice, type SignedIn } from './testing'

const payTypes = dictionaryItems<number>([{ type: 'paytype', info: Object.entries(paytype).map(([id, name]) => ({ id, name })) }], 'paytype')

/** Money that the front desk has taken or given back, as it would write it down itself. */
export interface Taken {
  /** The kind of takings, as in the statistics by payment method. */
  of: 'Service' | 'Prepay' | 'Prefer'
  PayType: number
  /**
   * Negative if the money was given back.
   */
  cents: number
  /** The sheet, or the card. */
  ID: number
  /** The employee who sold a recharge or card. */
  seller?: number
}

/**
 * The expected effects of the day. Numbers are changes since its start, so a caller must add what
 * the clinic had before.
 */
export interface Workday {
  /**
   * Cancellations and refunds add a negative entry, but reopening a sheet removes its entries.
   */
  till: Taken[]
  /** The goods on each sheet. Returned ones are negative. */
  sold: { ID: number; FeeItemID: number; Num: number }[]
  /** The change of all members' balances, in cents. */
  balance: number
  /** The change of all cards' uses. */
  uses: number
  /** The visits that the charges have recorded. */
  visits: number
  /** How often each kind of thing has happened. */
  done: Record<string, number>
}

/**
 * A day at the front desk, with everything that brings money: sales to guests and walk-ins, arrears, refunds, registrations,
 * recharges and cards. Sends what the app sends. `look` is called now and then.
 */
export function workday(clinic: Clinic, { ask, send }: Pick<SignedIn, 'ask' | 'send'>, look: (day: Workday) => void = () => {}): Workday {
  // All choices come from this one sequence, so the same SEED gives the same day and an extra roll
  // changes the rest of it.
  const roll = dice()
  const day: Workday = { till: [], sold: [], balance: 0, uses: 0, visits: 0, done: {} }
  const count = (what: string) => (day.done[what] = (day.done[what] ?? 0) + 1)
  const sheetOf = (ID: number) => ask('FeeInfo', { ID }).data
  // Throws if the server refuses, because the books would otherwise note something that never
  // happened.
  const move = <Move extends FeeMove>(ID: number, name: Move, ...fields: MoveArguments<Move>) => {
    const { code, msg } = send('FeeUpdate', moveParams(ID, name, ...fields))
    if (code !== '001') throw new Error(`${name}: ${msg}`)
  }
  // For requests that break a rule on purpose: here success is the error.
  const refused = (reply: { code?: string | number }) => {
    if (reply.code === '001') throw new Error('The server should have refused this')
  }

  /** Pays a submitted sheet like a cashier, by up to three methods. */
  function pay(ID: number, sign: 1 | -1 = 1) {
    const { PayMoney, LeftMoney, TotalFee } = sheetOf(ID)
    move(ID, 'checkOut', { TotalFee, PayMoney, LeftMoney })
    // Read again after `checkOut`, so that the payment rows start from the sheet's present state.
    const sheet = sheetOf(ID)
    let rows = payRows(sheet, payTypes)
    for (const type of [1, 2, 5]) {
      const row = rows.find(({ PayType }) => PayType === type)
      // Takes all, half or a third of what the method may still pay, rounded down to a cent: 100
      // becomes 100, 50 or 33.33. The limit is worked out from the current rows, so earlier
      // choices count.
      if (row && roll(2)) rows = withAmount(rows, type, String(Math.floor((mostOf(row, rows, PayMoney) * 100) / (1 + roll(3))) / 100), PayMoney)
    }
    move(ID, 'settle', { PayTypeJSON: paymentText(rows), PayNote: '', PayTime: '' })
    const paid = rows.filter(({ Money }) => Money > 0)
    for (const { PayType, Money } of paid) day.till.push({ of: 'Service', ID, PayType, cents: sign * cents(Money) })
    // Paying 20 from the balance lowers it by 2000 cents. On a refund `sign` is -1 and the same
    // line raises it.
    for (const { PayType, Money } of paid) if (PayType === payType.prepaid) day.balance -= sign * cents(Money)
    count('settled')
    if (paid.length > 1) count('paid in several ways')
  }

  function charge(): number {
    // One sale in five is to a walk-in, who has no patient record and adds no visit.
    const PatientID = roll(5) ? 1 + roll(12) : 0
    const FeeSheetType = roll(4) ? 0 : 1
    if (PatientID && !FeeSheetType) day.visits++
    const { ID } = ask('FeeNew', { FeeSheetType, PatientID, DoctorID: 2 + roll(2), Nurse1ID: 4 * roll(2), NegotiatorID: 6 * roll(2), PayIO: 0, DepartmentID: 0 })
    const goods = offerGroups(ask('FeeItemList', { FeeID: ID }).data.items!, 0).flatMap((group) => group.goods)
    for (let lines = 1 + roll(4); lines; lines--) {
      // Half of the picks come from the last four goods, so the list needs at least four.
      const one = goods[roll(2) ? roll(goods.length) : goods.length - 1 - roll(4)]!
      const Num = 1 + roll(3)
      ask('FeeDetailNew', { FeeID: ID, ItemJSON: itemText(catalogueItem(one, Num)) })
      if (one.ServerOrProduct) day.sold.push({ ID, FeeItemID: one.FeeItemID, Num })
    }
    const { TotalFee } = sheetOf(ID)
    const full = { TotalFeeOver: TotalFee, TotalFee, PayMoney: TotalFee, LeftMoney: 0 }
    // Half of the guests pay in full, the others a half, a third or a quarter, rounded down: of
    // 100 they pay 50, 33.33 or 25.
    const { PayMoney, LeftMoney } = roll(2) ? full : withPaid(full, Math.floor((TotalFee * 100) / (2 + roll(3))) / 100, { PatientID })
    move(ID, 'submit', { TotalFee, PayMoney, LeftMoney, PayNote: '' })
    pay(ID)
    return ID
  }

  function makeUp(source: number) {
    const { ID } = ask('FeeNew', makeUpSheet(source))
    const { TotalFee } = sheetOf(ID)
    // Pays all of the arrears or half. The rest either stays owed or is dropped: of 30.01, 15 is
    // paid and LeftMoney is 15.01 or 0.
    const PayMoney = roll(2) ? TotalFee : Math.floor((TotalFee * 100) / 2) / 100
    move(ID, 'submit', { TotalFee, PayMoney, LeftMoney: roll(2) ? (cents(TotalFee) - cents(PayMoney)) / 100 : 0, PayNote: '' })
    pay(ID)
    count('arrears paid')
    // A sheet on which nothing was paid has no item to refund.
    if (PayMoney && !roll(3)) refund(ID)
  }

  function refund(source: number) {
    const { ID } = ask('FeeNew', refundSheet(source))
    // Needs an item with a payment, which the callers ensure by checking PayMoney first.
    const item = itemsOf(clinic, clinic.fees.find(source)!).findLast(({ PayMoney }) => PayMoney > 0)!
    // Mostly the full amount, otherwise half. The goods come back in full number either way.
    const ReturnMoney = roll(3) ? item.PayMoney : Math.floor((item.PayMoney * 100) / 2) / 100
    ask('FeeDetailUpdate', { ID: item.ID, ReturnFeeID: ID, ReturnMoney, TotalFee: item.PayMoney })
    // Goods come back with the sheet that sold them, not with the one for its arrears.
    if (item.ServerOrProduct && !sheetOf(source).IsPayLeftMoney) day.sold.push({ ID, FeeItemID: item.FeeItemID, Num: -item.Num })
    if (roll(2)) ask('FeeDetailNew', { FeeID: ID, ItemJSON: itemText(typedItem({ FeeType: 1 + roll(3), FeeItem: '停车费', TotalFee: 5 })) })
    // Read from the server, because the parking fee may have been added to the returned amount.
    const { TotalFee } = sheetOf(ID)
    move(ID, 'submit', { TotalFee, PayMoney: TotalFee, LeftMoney: 0, PayNote: '' })
    pay(ID, -1)
    count('refunded')
  }

  function reopen(ID: number) {
    move(ID, 'reopen')
    const isItsOwn = (one: Taken) => one.of === 'Service' && one.ID === ID
    // Must run before the entries are removed, as they are the only note of what was paid from the
    // balance.
    for (const { PayType, cents: paid } of day.till.filter(isItsOwn)) if (PayType === payType.prepaid) day.balance += paid
    day.till = day.till.filter((one) => !isItsOwn(one))
    day.sold = day.sold.filter((one) => one.ID !== ID)
    if (roll(2)) ask('FeeDelete', { ID })
    count('reopened')
  }

  function register() {
    const services = clinic.services.rows.filter(({ ServiceTypeID }) => clinic.serviceTypes.find(ServiceTypeID)?.DepartmentID === 9)
    const { ID: ServiceID, CommonPrice: RegisterFee } = services[roll(services.length)]!
    const PayTypeSales = roll(4)
    const { ID } = ask('RegisterRecordNew', { PatientID: 1 + roll(12), DepartmentID: 1, RegisterDoctorID: 2 + roll(2), RecordType: roll(2), ServiceID, RegisterFee, PayTypeSales })
    // A cancelled registration leaves no trace in the till, so it returns before the entry is
    // made.
    if (!roll(3)) {
      ask('RegisterRecordDelete', { ID })
      return count('registration cancelled')
    }
    // There is no fee sheet. ID 0 keeps the entry apart from the sheets, so `reopen` never removes
    // it.
    day.till.push({ of: 'Service', ID: 0, PayType: PayTypeSales, cents: cents(RegisterFee) })
    count('registered')
  }

  /** Recharges a member's balance, with the type's bonus or an individual one. Cancels half of the recharges. */
  function recharge() {
    const CustomerID = 1 + roll(5)
    // 0 finds no type, which leads to an individual offer.
    const type = clinic.prepayTypes.find(roll(3))
    const offer = type ?? { FreeMoney: roll(3) * 33.33, Discount: 0.88 }
    // Half of the recharges with a type are a cent below its price, so the amount sent must count
    // and not the type's.
    const PrepayMoney = type ? type.PrepayMoney - roll(2) * 0.01 : 100.1 + roll(900)
    const PayType = roll(3)
    const { ID } = ask('PrepaySaleNew', { ...rechargeOf(offer), CustomerID, PrepayMoney, PayType, StuffID: 5 })
    const take = (sign: 1 | -1) => {
      day.till.push({ of: 'Prepay', ID, PayType, cents: sign * cents(PrepayMoney), seller: 5 })
      // The bonus raises the balance but never reaches the till: 100 paid with 33.33 free are
      // 10000 cents there and 13333 here.
      day.balance += sign * (cents(PrepayMoney) + cents(offer.FreeMoney))
    }
    take(1)
    if (clinic.members.find(CustomerID)!.Discount !== offer.Discount) throw new Error("The member hasn't the recharge's discount")
    count('recharged')
    if (roll(2)) return
    const cancelled = ask('PrepaySaleNew', cancellationOf({ ID, CustomerID })).ID
    // The same recharge can't be cancelled twice.
    refused(send('PrepaySaleNew', cancellationOf({ ID, CustomerID })))
    take(-1)
    count('recharge cancelled')
    if (roll(2)) return
    // Cancels the cancellation, so it passes that record's ID and not the recharge's.
    ask('PrepaySaleNew', cancellationOf({ ID: cancelled, CustomerID }))
    take(1)
    count('recharge restored')
  }

  function giveBack() {
    const CustomerID = 1 + roll(5)
    const member = clinic.members.find(CustomerID)!
    // A cent more than the balance must be refused, even if the balance is 0.
    refused(send('PrepaySaleNew', { ...refundOf(member), PrepayMoney: member.Balance + 0.01 }))
    if (!member.Balance) return
    // A fixed number, so `take` can still undo the same amount after the member's balance has
    // changed.
    const PrepayMoney = roll(2) ? member.Balance : 0.01
    const { ID } = ask('PrepaySaleNew', { ...refundOf(member), PrepayMoney })
    const take = (sign: 1 | -1) => {
      day.till.push({ of: 'Prepay', ID, PayType: payType.cash, cents: sign * cents(PrepayMoney) })
      day.balance += sign * cents(PrepayMoney)
    }
    take(-1)
    count('balance given back')
    if (roll(2)) return
    ask('PrepaySaleNew', cancellationOf({ ID, CustomerID }))
    take(1)
  }

  /** Sells a card, edits or partly uses it, and may return it. */
  function sellCard() {
    const CustomerID = 1 + roll(5)
    const type = clinic.cardTypes.rows[roll(2)]!
    const PayType = roll(4)
    const { ID } = ask('PreferNew', { CustomerID, DepartmentID: type.DepartmentID, PreferTypeID: type.ID, PayMoney: type.SaleMoney, PayType, SaleStuffID: 6 })
    const take = (money: number) => day.till.push({ of: 'Prefer', ID, PayType, cents: cents(money), seller: 6 })
    const card = clinic.cards.find(ID)!
    const Num = roll(3)
    // Only an unused card is deleted, and before anything is noted, so the books need no
    // correction.
    if (!Num && roll(2)) {
      ask('PreferDelete', { ID })
      return count('card sale deleted')
    }
    day.uses += type.PreferValue
    if (Num) {
      take(type.SaleMoney)
      const PatientID = clinic.patients.rows.find((guest) => guest.CustomerID === CustomerID)!.ID
      const sheet = ask('FeeNew', { FeeSheetType: 2, PatientID, PreferID: ID, DoctorID: 2 }).ID
      const item = itemsOf(clinic, clinic.fees.find(sheet)!)[0]!
      // Multiplied in cents to avoid fractions: 2 uses at 33.33 cost 66.66.
      const TotalFee = (cents(item.UnitPrice) * Num) / 100
      ask('FeeDetailUpdate', { ID: item.ID, Num, TotalFee })
      move(sheet, 'submit', { TotalFee, PayMoney: TotalFee, LeftMoney: 0, PayNote: '' })
      // Replaces `checkOut` and `settle`. Nothing goes into the till, because the money came in
      // with the sale of the card.
      move(sheet, 'useCard', { PayTime: '' })
      // Once used, a card can be neither edited nor deleted.
      refused(send('PreferUpdate', { ID, PayMoney: 1 }))
      refused(send('PreferDelete', { ID }))
      day.uses -= Num
      count('card used')
    } else {
      // Only the corrected price is noted, since the sale's first amount no longer holds.
      const PayMoney = type.SaleMoney - 0.01
      ask('PreferUpdate', { ID, PayMoney })
      take(PayMoney)
      count('card sale put right')
    }
    if (roll(2)) return
    // `card` is the row found before the uses, so this relies on the server changing that row in
    // place.
    const most = Number(cardRefund(card).most)
    const back = { ID, Flag: 1, ReturnMoney: most, ReturnNote: '搬家' }
    if (Num) refused(send('PreferUpdate', { ...back, ReturnMoney: most + 0.01 }))
    ask('PreferUpdate', back)
    // A card can be given back only once.
    refused(send('PreferUpdate', back))
    take(-most)
    count('card given back')
  }

  // The day after the last one of the sample data.
  const morning = dayjs(clinic.now()).startOf('day').add(1, 'day').add(8, 'hour')
  // Two of the six rolls find no action, so a third of the rounds start directly with the sale.
  for (let at = 0; at < 100; at++) {
    // Each round has a fixed time, from 8:00 in steps of five minutes to 16:15. The clinic's clock
    // stays at the last one afterwards.
    const now = morning.add(at * 5, 'minute').toDate()
    clinic.now = () => now
    ;[recharge, giveBack, sellCard, register][roll(6)]?.()
    const ID = charge()
    const { LeftMoney, PayMoney } = sheetOf(ID)
    // Follow-ups exclude each other, so a reopened sheet never has a refund or an arrears sheet
    // that depends on it.
    const next = roll(4)
    if (next === 0 && LeftMoney) makeUp(ID)
    else if (next === 1 && PayMoney) refund(ID)
    else if (next === 2) reopen(ID)
    if (at % 20 === 0) look(day)
  }
  look(day)
  return day
}
