import { beforeEach, expect, test } from 'vitest'
import { dictionaryItems } from '../core/pickers'
import { paytype, type FeeItem, type FeeSheet } from '../records/fee'
import { withPaid } from '../records/fee-amounts'
import { catalogueItem, itemText, offerGroups, type Offer } from '../records/fee-items'
import { makeUpSheet, moveParams, refundSheet, type FeeMove, type MoveArguments } from '../records/fee-moves'
import { mostOf, payRows, paymentText, withAmount } from '../records/fee-payment'
import type { Clinic } from './clinic'
import { signInTo, testClinic, type SignedIn } from './testing'

const payTypes = dictionaryItems([{ type: 'paytype', info: Object.entries(paytype).map(([id, name]) => ({ id, name })) }], 'paytype')

let clinic: Clinic
let send: SignedIn['send']
let ask: SignedIn['ask']
const sheetOf = (ID: number) => ask<FeeSheet>('FeeInfo', { ID }).data
const itemsOf = (FeeID: number) => ask<{ items: FeeItem[] }>('FeeDetailList', { FeeID }).data.items
const move = <Move extends FeeMove>(ID: number, name: Move, ...fields: MoveArguments<Move>) => send('FeeUpdate', moveParams(ID, name, ...fields))

beforeEach(() => {
  clinic = testClinic()
  ;({ send, ask } = signInTo(clinic))
})

/** The same days in every run. */
function dice() {
  let state = 20260304
  return (sides: number) => (state = (state * 48271) % 2147483647) % sides
}

const cents = (money: number) => Math.round(money * 100)
const total = <Row>(rows: readonly Row[], amount: (row: Row) => number) => rows.reduce((sum, row) => sum + cents(amount(row)), 0)

/** Every record that has to do with money must tell the same as what was paid. */
function agree(start: { balance: number; points: number; stock: number }) {
  const sheets = clinic.fees.rows
  const settled = new Map(sheets.filter(({ PayFlag }) => PayFlag === 3).map((sheet) => [sheet.ID, sheet]))
  const direction = (FeeID: number) => (settled.get(FeeID)!.PayIO ? -1 : 1)
  const paid = clinic.feePayments.rows.filter(({ PayType }) => PayType !== 100)

  for (const sheet of settled.values()) {
    const rows = clinic.feeItems.rows.filter(({ FeeID }) => FeeID === sheet.ID)
    const of = `sheet ${sheet.ID}`
    expect(total(rows, ({ PayMoney }) => PayMoney), `${of}: its items and what was paid`).toBe(cents(sheet.PayMoney))
    expect(total(rows, ({ LeftMoney }) => LeftMoney), `${of}: its items and its arrears`).toBe(cents(sheet.LeftMoney))
    expect(total(paid.filter(({ FeeID }) => FeeID === sheet.ID), ({ Money }) => Money), `${of}: its payments`).toBe(cents(sheet.PayMoney))
  }
  expect(paid.every(({ FeeID }) => settled.has(FeeID)), 'payments belong to settled sheets').toBe(true)

  const prepaid = paid.filter(({ PayType }) => PayType === 4)
  expect(total(clinic.members.rows, ({ Balance }) => Balance), 'balances').toBe(start.balance - total(prepaid, ({ FeeID, Money }) => direction(FeeID) * Money))
  const earned = total([...settled.values()], ({ GetPoints, PayIO }) => (PayIO ? -GetPoints : GetPoints))
  expect(total(clinic.members.rows, ({ PointsLeft }) => PointsLeft), 'points').toBe(start.points + earned - total(paid, ({ FeeID, Points }) => direction(FeeID) * Points))
  const sold = clinic.feeItems.rows.filter(({ FeeID, ServerOrProduct }) => ServerOrProduct && settled.has(FeeID) && !settled.get(FeeID)!.IsPayLeftMoney)
  expect(total(clinic.stocks.rows, ({ Quantity }) => Quantity), 'stock').toBe(start.stock - total(sold, ({ FeeID, Num }) => direction(FeeID) * Num))

  const today = total(paid.filter(({ FeeID }) => settled.get(FeeID)!.PayTime.startsWith('2026-03-04')), ({ FeeID, Money }) => direction(FeeID) * Money)
  const { items: home } = ask<{ items: { TotalMoney: number } }>('HomePageStatics').data
  expect(cents(home.TotalMoney), "the home tab's takings").toBe(today)
  const list = ask<{ items: object[] }>('FeeList', { DefaultFlag2: 1 })
  const byType = list.TotalPayTypeMoney as { TotalMoney: number }[]
  expect(total(byType, ({ TotalMoney }) => TotalMoney), "the cashier centre's ways of paying").toBe(today)
  expect(cents(Number(list.TotalPayMoney)) - cents(Number(list.TotalReturnMoney)), "the cashier centre's totals").toBe(today)
  const arrears = ask('FeeListOfLeftMoney', { OrgID: -1 })
  const guests = ask<{ items: { LeftMoney: number }[] }>('PatientList', { OrgID: -1 }).data.items
  expect(total(guests, ({ LeftMoney }) => LeftMoney), "the guests' arrears").toBe(cents(Number(arrears.TotalLeftMoney)))
}

test('a hundred sheets of every kind leave all records in agreement', () => {
  const roll = dice()
  for (const stock of clinic.stocks.rows) stock.Quantity += 500
  const start = { balance: total(clinic.members.rows, ({ Balance }) => Balance), points: total(clinic.members.rows, ({ PointsLeft }) => PointsLeft), stock: total(clinic.stocks.rows, ({ Quantity }) => Quantity) }
  const done: Record<string, number> = {}
  const count = (what: string) => (done[what] = (done[what] ?? 0) + 1)

  /** Pays a submitted sheet as a cashier would, in up to three ways. */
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
    const goods = offerGroups(ask<{ items: Offer }>('FeeItemList', { FeeID: ID }).data.items, 0).flatMap((group) => group.goods)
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

  for (let at = 0; at < 100; at++) {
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
  // Chance has done a bit of everything.
  expect(done).toMatchObject({ settled: expect.any(Number), 'arrears paid': expect.any(Number), refunded: expect.any(Number), reopened: expect.any(Number), 'paid in several ways': expect.any(Number) })
})

test('a card pays with its uses, and only with those it has', () => {
  const card = clinic.cards.rows[0]!
  const PatientID = clinic.patients.rows.find(({ CustomerID }) => CustomerID === card.CustomerID)!.ID
  const takings = () => ask<{ items: { TotalMoney: number } }>('HomePageStatics').data.items.TotalMoney
  const before = takings()
  const { ID } = ask('FeeNew', { FeeSheetType: 2, PatientID, PreferID: card.ID, DoctorID: 2 })
  const [item] = itemsOf(ID) as [FeeItem]
  expect(send('FeeDetailUpdate', { ID: item.ID, Num: 4, TotalFee: 4 * item.UnitPrice }).code).toBe('002')
  const TotalFee = 2 * item.UnitPrice
  ask('FeeDetailUpdate', { ID: item.ID, Num: 2, TotalFee })
  move(ID, 'submit', { TotalFee, PayMoney: TotalFee, LeftMoney: 0, PayNote: '' })
  expect(move(ID, 'checkOut', { PayMoney: TotalFee, LeftMoney: 0 }).code).toBe('002')
  expect(move(ID, 'useCard', { PayTime: '' }).code).toBe('001')
  expect(card.LeftValue).toBe(1)
  expect(takings()).toBe(before)
})

test('what does not add up, or comes from the wrong state, is refused and changes nothing', () => {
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
