/*
 * Plays front desk work against a demonstration clinic held in memory and checks that its books
 * stay consistent. Requests go through a signed-in user, as the app would send them, while the
 * checks read the clinic's tables directly and compare them with the replies. A sheet passes
 * through submit, checkOut and settle in this order, or through submit and useCard if a card pays.
 * The clinic and its sign-in are replaced before each test, so the helpers look them up at every
 * call.
 */
import { beforeEach, expect, test } from 'vitest'
import { cardRefund } from '../records/card-sale'
import { chargeFault, discountOf, fullPrice, subtotal, withPaid } from '../records/fee-amounts'
import { catalogueItem, itemText } from '../records/fee-items'
import { makeUpSheet, moveParams, refundSheet, type FeeMove, type MoveArguments } from '../records/fee-moves'
import type { Clinic } from './clinic'
import { dice, signInTo, testClinic, type SignedIn } from './testing'
import { workday, type Workday } from './workday'

let clinic: Clinic
/**
 * Used where the reply's code matters: '001' for accepted, '002' for refused.
 */
let send: SignedIn['send']
let ask: SignedIn['ask']
const sheetOf = (ID: number) => ask('FeeInfo', { ID }).data
const itemsOf = (FeeID: number) => ask('FeeDetailList', { FeeID }).data.items!
/**
 * The type of the move decides which fields must follow; 'reopen', for example, takes none.
 */
const move = <Move extends FeeMove>(ID: number, name: Move, ...fields: MoveArguments<Move>) => send('FeeUpdate', moveParams(ID, name, ...fields))

beforeEach(() => {
  clinic = testClinic()
  ;({ send, ask } = signInTo(clinic))
})

/**
 * Sums are compared in whole cents, because fractions such as 0.1 + 0.2 don't add up exactly.
 */
const cents = (money: number) => Math.round(money * 100)
/**
 * Rounds each row before adding and returns hundredths, also for points, goods and uses of cards.
 * Whatever is compared with it needs the same scale.
 */
const total = <Row>(rows: readonly Row[], amount: (row: Row) => number) => rows.reduce((sum, row) => sum + cents(amount(row)), 0)

/** Checks that all records about money agree with each other and with what the front desk has written down. */
function agree(start: { balance: number; stock: number; uses: number }, day: Workday) {
  const settled = new Map(clinic.fees.rows.filter(({ PayFlag }) => PayFlag === 3).map((sheet) => [sheet.ID, sheet]))
  // Refunds count backwards. The lookup fails for a sheet that isn't settled, so it is used only
  // after the check that all these payments belong to settled sheets.
  const direction = (FeeID: number) => (settled.get(FeeID)!.PayIO ? -1 : 1)
  // Rows with PayType 100 are left out of that check and of the points, but they do count in each
  // sheet's own payments below.
  const paid = clinic.feePayments.rows.filter(({ PayType }) => PayType !== 100)

  for (const sheet of settled.values()) {
    const rows = clinic.feeItems.rows.filter(({ FeeID }) => FeeID === sheet.ID)
    const of = `sheet ${sheet.ID}`
    expect(total(rows, ({ PayMoney }) => PayMoney), `${of}: its items and what was paid`).toBe(cents(sheet.PayMoney))
    expect(total(rows, ({ LeftMoney }) => LeftMoney), `${of}: its items and its arrears`).toBe(cents(sheet.LeftMoney))
    expect(total(clinic.feePayments.rows.filter(({ FeeID }) => FeeID === sheet.ID), ({ Money }) => Money), `${of}: its payments`).toBe(cents(sheet.PayMoney))
  }
  expect(paid.every(({ FeeID }) => settled.has(FeeID)), 'payments belong to settled sheets').toBe(true)

  // `day.balance` is added as it is and so must already be in cents, unlike `day.uses` further
  // down.
  expect(total(clinic.members.rows, ({ Balance }) => Balance), 'balances').toBe(start.balance + day.balance)
  // There is no starting value for points: even those in the sample data must follow from settled
  // sheets. A sheet that earns 10 points and is paid with 4 adds 6, and a refund with the same
  // figures takes 6 away.
  const earned = total([...settled.values()], ({ GetPoints, PayIO }) => (PayIO ? -GetPoints : GetPoints))
  expect(total(clinic.members.rows, ({ PointsLeft }) => PointsLeft), 'points').toBe(earned - total(paid, ({ FeeID, Points }) => direction(FeeID) * Points))
  expect(total(clinic.stocks.rows, ({ Quantity }) => Quantity), 'stock').toBe(start.stock - total(day.sold, ({ Num }) => Num))
  expect(total(clinic.cards.rows, ({ LeftValue }) => LeftValue), 'uses of cards').toBe(start.uses + cents(day.uses))

  // Arrears move on to the sheet that pays them. If a sheet leaves 66 open and the next one pays
  // 50 of it, only the remaining 16 count, not 82. `owed` follows the same link from its other
  // end.
  const madeUp = new Set([...settled.values()].map(({ LeftMoneySheetID }) => LeftMoneySheetID))
  const debt = total([...settled.values()].filter(({ ID }) => !madeUp.has(ID)), ({ LeftMoney }) => LeftMoney)
  expect(total(ask('PatientList', { OrgID: -1 }).data.items!, ({ LeftMoney }) => LeftMoney), "the guests' arrears").toBe(debt)
  expect(cents(Number(ask('FeeListOfLeftMoney', { OrgID: -1 }).TotalLeftMoney)), 'the list of arrears').toBe(debt)
}

test('after a day at the front desk, sheets, balances, cards, stock and totals agree', () => {
  // Enough goods for the whole day, since a sale that would make the stock negative is refused.
  // This must come before the starting totals are taken.
  for (const stock of clinic.stocks.rows) stock.Quantity += 500
  const start = {
    balance: total(clinic.members.rows, ({ Balance }) => Balance),
    stock: total(clinic.stocks.rows, ({ Quantity }) => Quantity),
    uses: total(clinic.cards.rows, ({ LeftValue }) => LeftValue),
  }
  const { done } = workday(clinic, { ask, send }, (day) => agree(start, day))
  // All actions have occurred.
  expect(Object.keys(done).toSorted()).toEqual([
    'arrears paid', 'balance given back', 'card given back', 'card sale deleted', 'card sale put right', 'card used', 'paid in several ways', 'recharge cancelled',
    'recharge restored', 'recharged', 'refunded', 'registered', 'registration cancelled', 'reopened', 'settled',
  ])
})

test('the server accepts the amounts that the app calculates', () => {
  const roll = dice()
  // Users who may not change prices can't send another subtotal.
  const reception = signInTo(clinic, 'reception')
  for (let at = 0; at < 100; at++) {
    const PatientID = roll(3)
    // The factor 0.333 and those from 0.01 to 0.99 leave fractions of a cent to round. The last
    // entry is rolled on every pass, even if another one is chosen.
    const DiscountValue = [1, 0.85, 0.333, (1 + roll(99)) / 100][roll(4)]!
    // Added to the table directly, so that the sheet can have any discount.
    const sheet = clinic.fees.add({ PatientID, DoctorID: 2, DiscountValue })
    for (let lines = 1 + roll(4); lines; lines--) {
      const item = clinic.feeItems.add({ FeeID: sheet.ID, FeeItemID: 1, UnitPrice: roll(200_000) / 100, PreferentialYesOrNo: roll(2) })
      const Num = 1 + roll(12)
      // The item still holds its former Num, so the new one has to override it for the subtotal.
      reception.ask('FeeDetailUpdate', { ID: item.ID, UnitPrice: item.UnitPrice, Num, TotalFee: subtotal({ ...item, Num }, DiscountValue) })
    }
    const items = itemsOf(sheet.ID)
    const TotalFee = total(items, (item) => item.TotalFee) / 100
    const TotalFeeOver = fullPrice(sheet, items)
    expect(cents(TotalFeeOver)).toBe(total(items, ({ UnitPrice, Num }) => UnitPrice * Num))

    // Pays anything from nothing to the full amount: for 12.34 the roll is below 1235, which gives
    // 0.00 to 12.34. The rest becomes arrears.
    const amounts = { TotalFeeOver, TotalFee, ...withPaid({ TotalFee }, roll(cents(TotalFee) + 1) / 100, sheet) }
    expect(chargeFault(amounts, sheet)).toBeUndefined()
    const { PayMoney, LeftMoney } = amounts
    // The discount is what remains of the full price after payment and arrears: 280 − 200 − 66 =
    // 14.
    expect(cents(discountOf(amounts))).toBe(cents(TotalFeeOver) - cents(PayMoney) - cents(LeftMoney))
    expect(reception.send('FeeUpdate', moveParams(sheet.ID, 'submit', { TotalFee, PayMoney, LeftMoney, PayNote: '' })).code).toBe('001')
  }
})

test('a card pays only with its remaining uses, and not after its return', () => {
  // This is the table's own row, so the uses deducted by later requests show up in it.
  const card = clinic.cards.rows[0]!
  const PatientID = clinic.patients.rows.find(({ CustomerID }) => CustomerID === card.CustomerID)!.ID
  const takings = () => ask('HomePageStatics').data.items.TotalMoney
  const before = takings()
  const { ID } = ask('FeeNew', { FeeSheetType: 2, PatientID, PreferID: card.ID, DoctorID: 2 })
  const item = itemsOf(ID)[0]!
  // The card has three uses left: four are refused, and two leave the one expected below.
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
  // Created and submitted while the card is still valid with one use left, so the refusal below
  // shows that the card is checked again when it is used.
  const late = ask('FeeNew', next).ID
  move(late, 'submit', { TotalFee: item.UnitPrice, PayMoney: item.UnitPrice, LeftMoney: 0, PayNote: '' })
  ask('PreferUpdate', { ID: card.ID, Flag: 1, ReturnMoney: cardRefund(card).most, ReturnNote: '搬家' })
  expect(move(late, 'useCard', { PayTime: '' }).code).toBe('002')
  expect(send('FeeNew', next).code).toBe('002')
})

test("a sheet refuses wrong amounts and moves that don't fit its state", () => {
  const { ID } = ask('FeeNew', { FeeSheetType: 0, PatientID: 1, DoctorID: 2 })
  ask('FeeDetailNew', { FeeID: ID, ItemJSON: itemText(catalogueItem({ ServerOrProduct: 0, FeeItemID: 1 })) })
  const { TotalFee, DiscountValue } = sheetOf(ID)
  // The price of 280 times 0.95. That is why a TotalFee of 280 is refused below, as is a split
  // that exceeds 266 by one cent.
  expect([TotalFee, DiscountValue]).toEqual([266, 0.95])
  const amounts = { TotalFee, PayMoney: 200, LeftMoney: 66, PayNote: '' }
  const paid = { PayTypeJSON: JSON.stringify([{ PayType: 0, Money: '200.00', Points: 0 }]), PayNote: '', PayTime: '' }
  const refused = (reply: object) => expect(reply).toMatchObject({ code: '002' })

  refused(move(ID, 'checkOut', amounts))
  refused(move(ID, 'submit', { ...amounts, TotalFee: 280 }))
  refused(move(ID, 'submit', { ...amounts, LeftMoney: 66.01 }))
  expect(move(ID, 'submit', amounts).code).toBe('001')
  // Once submitted, the sheet is fixed: it can't be submitted again, take another item or be
  // deleted.
  refused(move(ID, 'submit', amounts))
  refused(send('FeeDetailNew', { FeeID: ID, ItemJSON: itemText(catalogueItem({ ServerOrProduct: 0, FeeItemID: 1 })) }))
  refused(send('FeeDelete', { ID }))
  expect(move(ID, 'checkOut', amounts).code).toBe('001')
  // Neither this empty list nor the 9000 below matches the 200 to be paid.
  refused(move(ID, 'settle', { ...paid, PayTypeJSON: '[]' }))
  refused(move(ID, 'settle', { ...paid, PayTypeJSON: JSON.stringify([{ PayType: 4, Money: '9000.00', Points: 0 }]) }))
  expect(move(ID, 'settle', paid).code).toBe('001')
  refused(move(ID, 'settle', paid))
  // The refused attempts, including the second settling, have left no payments behind.
  expect(clinic.feePayments.rows.filter(({ FeeID }) => FeeID === ID)).toHaveLength(1)

  // While a sheet for the arrears exists, even unpaid, the original accepts no second one and
  // can't be reopened. Deleting it lifts the block.
  const makeUp = ask('FeeNew', makeUpSheet(ID)).ID
  refused(send('FeeNew', makeUpSheet(ID)))
  refused(move(ID, 'reopen'))
  ask('FeeDelete', { ID: makeUp })
  expect(move(ID, 'reopen').code).toBe('001')
  expect(sheetOf(ID)).toMatchObject({ PayFlag: 0, PayMoney: 0, PayTime: '' })
})

test('the settled charges of the sample data can be refunded, and sheets are numbered by time', () => {
  const seeded = testClinic()
  const desk = signInTo(seeded)
  // A copy, because the refunds created in the loop are added to the same table.
  const sheets = [...seeded.fees.rows]
  expect(sheets.map(({ Createtime }) => Createtime)).toEqual(sheets.map(({ Createtime }) => Createtime).sort())
  // Leaves out sheets that use a card, which have type 2 and brought in no money.
  for (const { ID: source, PayMoney } of sheets.filter(({ PayFlag, FeeSheetType }) => PayFlag === 3 && FeeSheetType < 2)) {
    const { ID } = desk.ask('FeeNew', refundSheet(source))
    const [item] = desk.ask('FeeDetailList', { FeeID: source }).data.items!
    // The ID is that of the original item; ReturnFeeID ties the returned amount to the new refund
    // sheet, which must have it before it is submitted.
    desk.ask('FeeDetailUpdate', { ID: item!.ID, ReturnFeeID: ID, ReturnMoney: PayMoney, TotalFee: PayMoney })
    const amounts = { TotalFee: PayMoney, PayMoney, LeftMoney: 0 }
    desk.ask('FeeUpdate', moveParams(ID, 'submit', { ...amounts, PayNote: '' }))
    desk.ask('FeeUpdate', moveParams(ID, 'checkOut', amounts))
    desk.ask('FeeUpdate', moveParams(ID, 'settle', { PayTypeJSON: JSON.stringify([{ PayType: 0, Money: PayMoney, Points: 0 }]), PayNote: '', PayTime: '' }))
  }
})
