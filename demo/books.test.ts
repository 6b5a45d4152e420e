import { beforeEach, expect, test } from 'vitest'
import { dictionaryItems } from '../lib/pickers'
import { cardRefund } from '../records/card-sale'
import { paytype } from '../records/fee'
import { chargeFault, discountOf, fullPrice, subtotal, withPaid } from '../records/fee-amounts'
import { catalogueItem, itemText, offerGroups } from '../records/fee-items'
import { makeUpSheet, moveParams, refundSheet, type FeeMove, type MoveArguments } from '../records/fee-moves'
import { mostOf, payRows, paymentText, withAmount } from '../records/fee-payment'
import { cancellationOf, rechargeOf, refundOf } from '../records/prepaid'
import type { Clinic } from './clinic'
import { signInTo, testClinic, type SignedIn } from './testing'

const payTypes = dictionaryItems<number>([{ type: 'paytype', info: Object.entries(paytype).map(([id, name]) => ({ id, name })) }], 'paytype')

let clinic: Clinic
let send: SignedIn['send']
let ask: SignedIn['ask']
const sheetOf = (ID: number) => ask('FeeInfo', { ID }).data
const itemsOf = (FeeID: number) => ask('FeeDetailList', { FeeID }).data.items!
const move = <Move extends FeeMove>(ID: number, name: Move, ...fields: MoveArguments<Move>) => send('FeeUpdate', moveParams(ID, name, ...fields))

beforeEach(() => {
  clinic = testClinic()
  ;({ send, ask } = signInTo(clinic))
})

/** A reproducible random generator. */
function dice() {
  let state = 20260304
  return (sides: number) => (state = (state * 48271) % 2147483647) % sides
}

const cents = (money: number) => Math.round(money * 100)
const total = <Row>(rows: readonly Row[], amount: (row: Row) => number) => rows.reduce((sum, row) => sum + cents(amount(row)), 0)

/** Checks that all records about money agree with the payments. */
function agree(start: { balance: number; points: number; stock: number; uses: number }) {
  const sheets = clinic.fees.rows
  const settled = new Map(sheets.filter(({ PayFlag }) => PayFlag === 3).map((sheet) => [sheet.ID, sheet]))
  const direction = (FeeID: number) => (settled.get(FeeID)!.PayIO ? -1 : 1)
  const paid = clinic.feePayments.rows.filter(({ PayType }) => PayType !== 100)

  for (const sheet of settled.values()) {
    const rows = clinic.feeItems.rows.filter(({ FeeID }) => FeeID === sheet.ID)
    const of = `sheet ${sheet.ID}`
    expect(total(rows, ({ PayMoney }) => PayMoney), `${of}: its items and what was paid`).toBe(cents(sheet.PayMoney))
    expect(total(rows, ({ LeftMoney }) => LeftMoney), `${of}: its items and its arrears`).toBe(cents(sheet.LeftMoney))
    expect(total(clinic.feePayments.rows.filter(({ FeeID }) => FeeID === sheet.ID), ({ Money }) => Money), `${of}: its payments`).toBe(cents(sheet.PayMoney))
  }
  expect(paid.every(({ FeeID }) => settled.has(FeeID)), 'payments belong to settled sheets').toBe(true)

  const prepaid = paid.filter(({ PayType }) => PayType === 4)
  expect(total(clinic.members.rows, ({ Balance }) => Balance), 'balances').toBe(start.balance - total(prepaid, ({ FeeID, Money }) => direction(FeeID) * Money))
  const earned = total([...settled.values()], ({ GetPoints, PayIO }) => (PayIO ? -GetPoints : GetPoints))
  expect(total(clinic.members.rows, ({ PointsLeft }) => PointsLeft), 'points').toBe(start.points + earned - total(paid, ({ FeeID, Points }) => direction(FeeID) * Points))
  const sold = clinic.feeItems.rows.filter(({ FeeID, ServerOrProduct }) => ServerOrProduct && settled.has(FeeID) && !settled.get(FeeID)!.IsPayLeftMoney)
  expect(total(clinic.stocks.rows, ({ Quantity }) => Quantity), 'stock').toBe(start.stock - total(sold, ({ FeeID, Num }) => direction(FeeID) * Num))

  const used = clinic.feeItems.rows.filter(({ FeeID }) => settled.get(FeeID)?.FeeSheetType === 2)
  expect(total(clinic.cards.rows, ({ LeftValue }) => LeftValue), 'uses of cards').toBe(start.uses - total(used, ({ Num }) => Num))

  const today = total(paid.filter(({ FeeID }) => settled.get(FeeID)!.PayTime.startsWith('2026-03-04')), ({ FeeID, Money }) => direction(FeeID) * Money)
  const { items: home } = ask('HomePageStatics').data
  expect(cents(Number(home.TotalMoney)), "the home tab's takings").toBe(today)
  const list = ask('FeeList', { DefaultFlag2: 1 })
  const byType = list.TotalPayTypeMoney as { TotalMoney: number }[]
  expect(total(byType, ({ TotalMoney }) => TotalMoney), "the cashier centre's ways of paying").toBe(today)
  expect(cents(Number(list.TotalPayMoney)) - cents(Number(list.TotalReturnMoney)), "the cashier centre's totals").toBe(today)

  const madeUp = new Set([...settled.values()].map(({ LeftMoneySheetID }) => LeftMoneySheetID))
  const debt = total([...settled.values()].filter(({ ID }) => !madeUp.has(ID)), ({ LeftMoney }) => LeftMoney)
  expect(total(ask('PatientList', { OrgID: -1 }).data.items!, ({ LeftMoney }) => LeftMoney), "the guests' arrears").toBe(debt)
  expect(cents(Number(ask('FeeListOfLeftMoney', { OrgID: -1 }).TotalLeftMoney)), 'the list of arrears').toBe(debt)
}

test('after a hundred payments of every kind, sheets, balances, cards, stock and totals agree', () => {
  const roll = dice()
  for (const stock of clinic.stocks.rows) stock.Quantity += 500
  const start = {
    balance: total(clinic.members.rows, ({ Balance }) => Balance),
    points: total(clinic.members.rows, ({ PointsLeft }) => PointsLeft),
    stock: total(clinic.stocks.rows, ({ Quantity }) => Quantity),
    uses: total(clinic.cards.rows, ({ LeftValue }) => LeftValue),
  }
  const done: Record<string, number> = {}
  const count = (what: string) => (done[what] = (done[what] ?? 0) + 1)

  /** Pays a submitted sheet like a cashier, by up to three methods. */
  function pay(ID: number) {
    const { PayMoney, LeftMoney, TotalFee } = sheetOf(ID)
    expect(move(ID, 'checkOut', { TotalFee, PayMoney, LeftMoney }).code).toBe('001')
    const sheet = sheetOf(ID)
    let rows = payRows(sheet, payTypes)
    for (const type of [1, 2, 5]) {
      const row = rows.find(({ PayType }) => PayType === type)
      if (row && roll(2)) rows = withAmount(rows, type, Math.floor((mostOf(row, rows, PayMoney) * 100) / (1 + roll(3))) / 100, PayMoney)
    }
    expect(move(ID, 'settle', { PayTypeJSON: paymentText(rows), PayNote: '', PayTime: '' })).toMatchObject({ code: '001' })
    count('settled')
    if (rows.filter(({ Money }) => Money > 0).length > 1) count('paid in several ways')
  }

  function charge() {
    const PatientID = roll(5) ? 1 + roll(12) : 0
    const { ID } = ask('FeeNew', { FeeSheetType: 0, PatientID, DoctorID: 2 + roll(2), PayIO: 0, DepartmentID: 0 })
    const goods = offerGroups(ask('FeeItemList', { FeeID: ID }).data.items!, 0).flatMap((group) => group.goods)
    const lines = Array.from({ length: 1 + roll(4) }, () => catalogueItem(goods[roll(goods.length)]!, 1 + roll(3)))
    ask('FeeDetailNew', { FeeID: ID, ItemJSON: itemText(...lines) })
    const { TotalFee } = sheetOf(ID)
    const full = { TotalFeeOver: TotalFee, TotalFee, PayMoney: TotalFee, LeftMoney: 0 }
    const { PayMoney, LeftMoney } = roll(2) ? full : withPaid(full, Math.floor((TotalFee * 100) / (2 + roll(3))) / 100, { PatientID })
    expect(move(ID, 'submit', { TotalFee, PayMoney, LeftMoney, PayNote: '' }).code).toBe('001')
    pay(ID)
    return ID
  }

  function makeUp(source: number) {
    const { ID } = ask('FeeNew', makeUpSheet(source))
    const { TotalFee } = sheetOf(ID)
    const PayMoney = roll(2) ? TotalFee : Math.floor((TotalFee * 100) / 2) / 100
    move(ID, 'submit', { TotalFee, PayMoney, LeftMoney: roll(2) ? (cents(TotalFee) - cents(PayMoney)) / 100 : 0, PayNote: '' })
    pay(ID)
    count('arrears paid')
  }

  function refund(source: number) {
    const { ID } = ask('FeeNew', refundSheet(source))
    const item = itemsOf(source).find(({ PayMoney }) => PayMoney > 0)!
    ask('FeeDetailUpdate', { ID: item.ID, ReturnFeeID: ID, ReturnMoney: item.PayMoney, TotalFee: item.PayMoney })
    if (roll(2)) ask('FeeDetailNew', { FeeID: ID, ItemJSON: itemText({ FeeItem: '停车费', Num: 1, TotalFee: 5 }) })
    const { TotalFee } = sheetOf(ID)
    move(ID, 'submit', { TotalFee, PayMoney: TotalFee, LeftMoney: 0, PayNote: '' })
    pay(ID)
    count('refunded')
  }

  /** Recharges a member's balance, with the type's bonus or an individual one. Cancels half of the recharges. */
  function recharge(CustomerID: number) {
    const type = clinic.prepayTypes.find(roll(3))
    const offer = type ?? { FreeMoney: roll(3) * 33.33, Discount: 0.88 }
    const PrepayMoney = type ? type.PrepayMoney - roll(2) * 0.01 : 100.1 + roll(900)
    const { ID } = ask('PrepaySaleNew', { ...rechargeOf(offer), CustomerID, PrepayMoney })
    const brought = cents(PrepayMoney) + cents(offer.FreeMoney)
    start.balance += brought
    expect(clinic.members.find(CustomerID)!.Discount).toBe(offer.Discount)
    count('recharged')
    if (roll(2)) return
    expect(send('PrepaySaleNew', cancellationOf({ ID, CustomerID })).code).toBe('001')
    expect(send('PrepaySaleNew', cancellationOf({ ID, CustomerID })).code).toBe('002')
    start.balance -= brought
    count('recharge cancelled')
  }

  function giveBack(CustomerID: number) {
    const member = clinic.members.find(CustomerID)!
    expect(send('PrepaySaleNew', { ...refundOf(member), PrepayMoney: member.Balance + 0.01 }).code).toBe('002')
    if (!member.Balance) return
    const PrepayMoney = roll(2) ? member.Balance : 0.01
    const { ID } = ask('PrepaySaleNew', { ...refundOf(member), PrepayMoney })
    start.balance -= cents(PrepayMoney)
    count('balance given back')
    if (roll(2)) return
    ask('PrepaySaleNew', cancellationOf({ ID, CustomerID }))
    start.balance += cents(PrepayMoney)
  }

  /** Sells a card, edits or partly uses it, and may return it. */
  function sellCard(CustomerID: number) {
    const type = clinic.cardTypes.rows[roll(2)]!
    const { ID } = ask('PreferNew', { CustomerID, DepartmentID: type.DepartmentID, PreferTypeID: type.ID, PayMoney: type.SaleMoney })
    start.uses += cents(type.PreferValue)
    let paid = cents(type.SaleMoney)
    const card = clinic.cards.find(ID)!
    const Num = roll(3)
    if (!Num && roll(2)) {
      ask('PreferDelete', { ID })
      start.uses -= cents(type.PreferValue)
      return count('card sale deleted')
    }
    if (Num) {
      const sheet = ask('FeeNew', { FeeSheetType: 2, PatientID: clinic.patients.rows.find((guest) => guest.CustomerID === CustomerID)!.ID, PreferID: ID, DoctorID: 2 }).ID
      const item = itemsOf(sheet)[0]!
      const TotalFee = (cents(item.UnitPrice) * Num) / 100
      ask('FeeDetailUpdate', { ID: item.ID, Num, TotalFee })
      move(sheet, 'submit', { TotalFee, PayMoney: TotalFee, LeftMoney: 0, PayNote: '' })
      expect(move(sheet, 'useCard', { PayTime: '' }).code).toBe('001')
      expect([send('PreferUpdate', { ID, PayMoney: 1 }).code, send('PreferDelete', { ID }).code]).toEqual(['002', '002'])
      count('card used')
    } else {
      const PayMoney = type.SaleMoney - 0.01
      ask('PreferUpdate', { ID, PayMoney })
      paid = cents(PayMoney)
      count('card sale put right')
    }
    sold += paid
    if (roll(2)) return
    const { most } = cardRefund(card)
    const back = { ID, Flag: 1, ReturnMoney: most, ReturnNote: '搬家' }
    if (Num) expect(send('PreferUpdate', { ...back, ReturnMoney: Number(most) + 0.01 }).code).toBe('002')
    expect(send('PreferUpdate', back).code).toBe('001')
    expect(send('PreferUpdate', back).code).toBe('002')
    returned += cents(Number(most))
    count('card given back')
  }
  let sold = total(clinic.cards.rows, ({ PayMoney }) => PayMoney)
  let returned = 0

  for (let at = 0; at < 100; at++) {
    const member = 1 + roll(5)
    ;[recharge, giveBack, sellCard][roll(8)]?.(member)
    const ID = charge()
    const { LeftMoney, PayMoney } = sheetOf(ID)
    const next = roll(4)
    if (next === 0 && LeftMoney) makeUp(ID)
    else if (next === 1 && PayMoney) refund(ID)
    else if (next === 2) {
      expect(move(ID, 'reopen').code).toBe('001')
      count('reopened')
      if (roll(2)) ask('FeeDelete', { ID })
    }
    if (at % 20 === 0) agree(start)
  }
  agree(start)
  const cards = ask('PreferList', { OrgID: -1 })
  expect([cards.TotalPreferMoney, cards.allReturnMoney].map((money) => cents(Number(money))), 'what cards brought, and what went back for them').toEqual([sold, returned])
  // All actions have occurred.
  expect(Object.keys(done).toSorted()).toEqual([
    'arrears paid', 'balance given back', 'card given back', 'card sale deleted', 'card sale put right', 'card used', 'paid in several ways', 'recharge cancelled', 'recharged', 'refunded', 'reopened', 'settled',
  ])
})

test('the server accepts the amounts that the app calculates', () => {
  const roll = dice()
  // Users who may not change prices can't send another subtotal.
  const reception = signInTo(clinic, 'reception')
  for (let at = 0; at < 100; at++) {
    const PatientID = roll(3)
    const DiscountValue = [1, 0.85, 0.333, (1 + roll(99)) / 100][roll(4)]!
    const sheet = clinic.fees.add({ PatientID, DoctorID: 2, DiscountValue })
    for (let lines = 1 + roll(4); lines; lines--) {
      const item = clinic.feeItems.add({ FeeID: sheet.ID, FeeItemID: 1, UnitPrice: roll(200_000) / 100, PreferentialYesOrNo: roll(2) })
      const Num = 1 + roll(12)
      reception.ask('FeeDetailUpdate', { ID: item.ID, UnitPrice: item.UnitPrice, Num, TotalFee: subtotal({ ...item, Num }, DiscountValue) })
    }
    const items = itemsOf(sheet.ID)
    const TotalFee = total(items, (item) => item.TotalFee) / 100
    const TotalFeeOver = fullPrice(sheet, items)
    expect(cents(TotalFeeOver)).toBe(total(items, ({ UnitPrice, Num }) => UnitPrice * Num))

    const amounts = { TotalFeeOver, TotalFee, ...withPaid({ TotalFee }, roll(cents(TotalFee) + 1) / 100, sheet) }
    expect(chargeFault(amounts, sheet)).toBeUndefined()
    const { PayMoney, LeftMoney } = amounts
    expect(cents(discountOf(amounts))).toBe(cents(TotalFeeOver) - cents(PayMoney) - cents(LeftMoney))
    expect(reception.send('FeeUpdate', moveParams(sheet.ID, 'submit', { TotalFee, PayMoney, LeftMoney, PayNote: '' })).code).toBe('001')
  }
})

test('a card pays only with its remaining uses, and not after its return', () => {
  const card = clinic.cards.rows[0]!
  const PatientID = clinic.patients.rows.find(({ CustomerID }) => CustomerID === card.CustomerID)!.ID
  const takings = () => ask('HomePageStatics').data.items.TotalMoney
  const before = takings()
  const { ID } = ask('FeeNew', { FeeSheetType: 2, PatientID, PreferID: card.ID, DoctorID: 2 })
  const item = itemsOf(ID)[0]!
  expect(send('FeeDetailUpdate', { ID: item.ID, Num: 4, TotalFee: 4 * item.UnitPrice }).code).toBe('002')
  const TotalFee = 2 * item.UnitPrice
  ask('FeeDetailUpdate', { ID: item.ID, Num: 2, TotalFee })
  move(ID, 'submit', { TotalFee, PayMoney: TotalFee, LeftMoney: 0, PayNote: '' })
  expect(move(ID, 'checkOut', { PayMoney: TotalFee, LeftMoney: 0 }).code).toBe('002')
  expect(move(ID, 'useCard', { PayTime: '' }).code).toBe('001')
  expect(card.LeftValue).toBe(1)
  expect(takings()).toBe(before)

  // A returned card can't pay, not even for sheets that were about to use it.
  const next = { FeeSheetType: 2, PatientID, PreferID: card.ID, DoctorID: 2 }
  const late = ask('FeeNew', next).ID
  move(late, 'submit', { TotalFee: item.UnitPrice, PayMoney: item.UnitPrice, LeftMoney: 0, PayNote: '' })
  ask('PreferUpdate', { ID: card.ID, Flag: 1, ReturnMoney: cardRefund(card).most, ReturnNote: '搬家' })
  expect(move(late, 'useCard', { PayTime: '' }).code).toBe('002')
  expect(send('FeeNew', next).code).toBe('002')
})

test("a sheet refuses wrong amounts and steps that don't fit its state", () => {
  const { ID } = ask('FeeNew', { FeeSheetType: 0, PatientID: 1, DoctorID: 2 })
  ask('FeeDetailNew', { FeeID: ID, ItemJSON: itemText(catalogueItem({ ServerOrProduct: 0, FeeItemID: 1 })) })
  const { TotalFee, DiscountValue } = sheetOf(ID)
  expect([TotalFee, DiscountValue]).toEqual([266, 0.95])
  const amounts = { TotalFee, PayMoney: 200, LeftMoney: 66, PayNote: '' }
  const paid = { PayTypeJSON: JSON.stringify([{ PayType: 0, Money: '200.00', Points: 0 }]), PayNote: '', PayTime: '' }
  const refused = (reply: object) => expect(reply).toMatchObject({ code: '002' })

  refused(move(ID, 'checkOut', amounts))
  refused(move(ID, 'submit', { ...amounts, TotalFee: 280 }))
  refused(move(ID, 'submit', { ...amounts, LeftMoney: 66.01 }))
  expect(move(ID, 'submit', amounts).code).toBe('001')
  refused(move(ID, 'submit', amounts))
  refused(send('FeeDetailNew', { FeeID: ID, ItemJSON: itemText(catalogueItem({ ServerOrProduct: 0, FeeItemID: 1 })) }))
  refused(send('FeeDelete', { ID }))
  expect(move(ID, 'checkOut', amounts).code).toBe('001')
  refused(move(ID, 'settle', { ...paid, PayTypeJSON: '[]' }))
  refused(move(ID, 'settle', { ...paid, PayTypeJSON: JSON.stringify([{ PayType: 4, Money: '9000.00', Points: 0 }]) }))
  expect(move(ID, 'settle', paid).code).toBe('001')
  refused(move(ID, 'settle', paid))
  expect(clinic.feePayments.rows.filter(({ FeeID }) => FeeID === ID)).toHaveLength(1)

  const makeUp = ask('FeeNew', makeUpSheet(ID)).ID
  refused(send('FeeNew', makeUpSheet(ID)))
  refused(move(ID, 'reopen'))
  ask('FeeDelete', { ID: makeUp })
  expect(move(ID, 'reopen').code).toBe('001')
  expect(sheetOf(ID)).toMatchObject({ PayFlag: 0, PayMoney: 0, PayTime: '' })
})

test('every settled sheet of the sample data can be refunded, and sheets are numbered by time', () => {
  const seeded = testClinic()
  const desk = signInTo(seeded)
  const sheets = [...seeded.fees.rows]
  expect(sheets.map(({ Createtime }) => Createtime)).toEqual(sheets.map(({ Createtime }) => Createtime).sort())
  for (const { ID: source, PayMoney } of sheets.filter(({ PayFlag }) => PayFlag === 3)) {
    const { ID } = desk.ask('FeeNew', refundSheet(source))
    const [item] = desk.ask('FeeDetailList', { FeeID: source }).data.items!
    desk.ask('FeeDetailUpdate', { ID: item!.ID, ReturnFeeID: ID, ReturnMoney: PayMoney, TotalFee: PayMoney })
    const amounts = { TotalFee: PayMoney, PayMoney, LeftMoney: 0 }
    desk.ask('FeeUpdate', moveParams(ID, 'submit', { ...amounts, PayNote: '' }))
    desk.ask('FeeUpdate', moveParams(ID, 'checkOut', amounts))
    desk.ask('FeeUpdate', moveParams(ID, 'settle', { PayTypeJSON: JSON.stringify([{ PayType: 0, Money: PayMoney, Points: 0 }]), PayNote: '', PayTime: '' }))
  }
})
