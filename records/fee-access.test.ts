/*
 * Tests who may open a fee sheet from which list, and which page or message follows. The viewers
 * are user 5 of organisation 7 with different rights, and the sheets vary in organisation, PayFlag
 * and the users named on them. Access and page are first tested separately, then together through
 * sheetRowPage, which asks for access before it chooses a page.
 */
import { describe, expect, test } from 'vitest'
import { isSheetHidden, itemSheetPage, maySee, paidSince, sheetPage, sheetRowPage, type FeeList } from './fee-access'
import type { Rights, Viewer } from './rights'

const user = (rights: Rights = {}): Viewer => ({ user: { UserID: 5 }, rights, orgID: 7 })
/**
 * The right is the text '1' here and the number 1 in the takings cases below; both forms have to
 * count.
 */
const everything = user({ FeeAllList: '1' })
const cashier = user({ FeeReceive: 1 })

/** The lists in which a cashier sees all sheets, and a guest's lists. */
test.each<[string, object, Viewer, cashierCentre: boolean, caseFile: boolean]>([
  ['a user who took no part', { PayFlag: 0, DoctorID: 1, CreateUser: 2 }, user(), false, false],
  ['its technician', { PayFlag: 0, DoctorID: 5 }, user(), true, true],
  ['its second assistant', { PayFlag: 3, Nurse2ID: 5 }, user(), true, true],
  ['a user with the right to all sheets', { PayFlag: 1 }, everything, true, true],
  ['a cashier', { PayFlag: 1 }, cashier, true, false],
  ['its technician while it is being paid', { PayFlag: 2, DoctorID: 5 }, everything, false, false],
  ['its cashier while it is being paid', { PayFlag: 2, Checker: 5 }, cashier, true, true],
  ['another cashier while it is being paid', { PayFlag: 2, Checker: 6 }, cashier, false, true],
  ['a former cashier while it is being paid', { PayFlag: 2, Checker: 5 }, user(), false, true],
])('a sheet opens for %s: $3 in the cashier centre, $4 in a case file', (_case, row, viewer, inCashierCentre, inCaseFile) => {
  // The sheet belongs to the viewer's organisation, so the participants and rights decide. While
  // it is being paid, the cashier centre demands both FeeReceive and a match on Checker, but the
  // case file just one of them. That is why another cashier and a former one get different results
  // in the two lists.
  const sheet = { OrgID: 7, ...row }
  expect(maySee(sheet, 'cashierCentre', viewer)).toBe(inCashierCentre)
  expect(maySee(sheet, 'caseFile', viewer)).toBe(inCaseFile)
  expect(isSheetHidden(sheet, 'caseFile', viewer)).toBe(!inCaseFile)
})

test.each<[FeeList, settled: boolean]>([
  ['arrears', true], ['guestFees', false], ['visit', true], ['caseFile', true], ['configured', true],
])('a settled sheet of another organisation opens in the list %s: %s', (list, settled) => {
  // Organisation 8 isn't the viewer's, so for these lists neither DoctorID 5 nor FeeAllList helps:
  // the list's rule and the state decide alone.
  const sheet = { ID: 1, OrgID: 8, PayFlag: 3, DoctorID: 5 }
  expect(maySee(sheet, list, everything)).toBe(settled)
  expect(maySee({ ...sheet, PayFlag: 1 }, list, everything)).toBe(false)
  // Another organisation's sheet stays in the list even though it can't be opened. Hidden is the
  // opposite of openable just for one's own sheets.
  expect(isSheetHidden({ ...sheet, PayFlag: 1 }, list, everything)).toBe(false)
})

// 30 days back from 4 March 2026: 4 days lead to 28 February, 26 more to 2 February.
test.each<[Rights, days: number, since: string | undefined]>([
  [{}, 30, '2026-02-02'], [{}, 0, undefined], [{ FeeAllList: 1 }, 30, undefined],
])('with %j and %i days takings are shown since %s', (rights, days, since) => {
  expect(paidSince(rights, days, '2026-03-04')).toBe(since)
})

describe('the page of a sheet', () => {
  const plain = { ID: 1, FeeSheetType: 0, PayIO: 0, IsPayLeftMoney: 0 }
  const card = { ...plain, FeeSheetType: 2, PreferID: 9 }
  const makeUp = { ...plain, IsPayLeftMoney: 1 }
  const refund = { ...plain, PayIO: 1 }

  // In states 0 and 1 the kind of sheet selects the page, and a refund takes precedence over a
  // card. In states 2 and 3 only FeeSheetType 2 makes a difference, so arrears and refunds share
  // the pages of a plain charge.
  test.each<[Record<string, unknown>, page: string | undefined, Action?: 'submitted' | 'settled']>([
    [{ ...plain, PayFlag: 0 }, 'PayFee_info'],
    [{ ...plain, PayFlag: 1 }, 'PayFee_info', 'submitted'],
    [{ ...plain, PayFlag: 2 }, 'FeePayType'],
    [{ ...plain, PayFlag: 3 }, 'FeePay_over'],
    [{ ...card, PayFlag: 0 }, 'FeePrefer_info'],
    [{ ...card, PayFlag: 1 }, 'FeePrefer_info', 'submitted'],
    [{ ...card, PayFlag: 2 }, undefined],
    [{ ...card, PayFlag: 3 }, 'FeePrefer_info', 'settled'],
    [{ ...card, PayFlag: 1, PayIO: 1 }, 'FeePay_Return', 'submitted'],
    [{ ...makeUp, PayFlag: 0 }, 'FeePay_Make'],
    [{ ...makeUp, PayFlag: 2 }, 'FeePayType'],
    [{ ...makeUp, PayFlag: 3 }, 'FeePay_over'],
    [{ ...refund, PayFlag: 1 }, 'FeePay_Return', 'submitted'],
    [{ ...refund, PayFlag: 3 }, 'FeePay_over'],
  ])('for %j is %s', (row, page, Action) => {
    const opened = sheetPage(row)
    // `page &&` keeps the expected value undefined where a sheet has no page, as for a card in
    // state 2.
    expect(opened?.url).toBe(page && `app/defaultlogics/${page}`)
    expect(opened?.extras.Action).toBe(Action)
  })

  test('gets the ID of the card', () => {
    expect(sheetPage({ ...card, PayFlag: 0 })!.extras).toEqual({ fliter: { ID: 1, PreferID: 9 } })
  })

  test('fits the current state of the sheet, not that in the list', () => {
    const row = { ...plain, OrgID: 7, PayFlag: 1, DoctorID: 5 }
    // Access is judged by the listed row, the page by the reloaded sheet. Judged by state 2, this
    // user would be refused for lack of FeeReceive.
    expect(sheetRowPage(row, 'cashierCentre', user(), { ...row, PayFlag: 2 })).toMatchObject({ url: 'app/defaultlogics/FeePayType' })
  })

  test('opens read-only from an item once the sheet is settled', () => {
    // ID 40 is the item's and FeeID 4 the sheet's, so the filter must get 4.
    expect(itemSheetPage({ ...card, ID: 40, FeeID: 4, PayFlag: 3 })).toEqual({
      url: 'app/defaultlogics/FeePrefer_info', extras: { fliter: { ID: 4, PreferID: 9 }, Action: 'settled', pageNoEdit: true },
    })
    expect(itemSheetPage({ ...plain, FeeID: 4, PayFlag: 1 })).toBeUndefined()
  })
})

test("each list has its own message for a sheet that can't be opened", () => {
  const paying = { ID: 1, OrgID: 7, PayFlag: 2 }
  expect(sheetRowPage(paying, 'caseFile', user())).toBe('您正在结账中,无法查看!')
  expect(sheetRowPage(paying, 'cashierCentre', user())).toBe('您无查看权限!')
  // The cashier has FeeReceive but isn't the sheet's Checker. This list's refusal ends in a
  // full-width exclamation mark, unlike that of the cashier centre, so the texts aren't
  // interchangeable.
  expect(sheetRowPage(paying, 'arrears', cashier)).toBe('您无查看权限！')
  // Nobody can open it, because there is no page for it.
  expect(sheetRowPage({ ...paying, FeeSheetType: 2, Checker: 5 }, 'cashierCentre', cashier)).toBe('您正在结账中,无法查看!')
})
