/*
 * Checks the two halves of the way to a fee sheet: marking a row with whether this user may open
 * it, and turning a row into the request for the right page. The rows count on the test session's
 * user having ID 5 in organisation 7.
 */
import { describe, expect, test } from 'vitest'
import { markFeeSheet, openFeeSheet } from './fee-sheets'
import type { Row } from './row-types'
import { session } from './testing'

describe('who may open a fee sheet', () => {
  // This right counts only at PayFlag 2, and `FeeAllList` only at the other states, so each
  // session opens sheets that the other can't.
  const received = session({ rights: { FeeReceive: 1 } })
  const everything = session({ rights: { FeeAllList: '1' } })

  // Ids and flags come as text and as numbers, which pins the loose comparison too. At PayFlag 2
  // the sheet's `Checker` replaces the people who took part: DoctorID 5 then no longer helps user
  // 5, nor does `FeeAllList`.
  test.each<[string, Row, ReturnType<typeof session>, boolean]>([
    ['nobody who took no part', { PayFlag: 0, DoctorID: 1, CreateUser: 2 }, session(), false],
    ['its technician', { PayFlag: 0, DoctorID: '5' }, session(), true],
    ['its second assistant', { PayFlag: 3, Nurse2ID: 5 }, session(), true],
    ['whoever sees all sheets', { PayFlag: 1 }, everything, true],
    ['but not while it is at the cashier', { PayFlag: 2, DoctorID: 5 }, everything, false],
    ['its cashier', { PayFlag: 2, Checker: 5 }, session(), true],
    ['every cashier', { PayFlag: '2' }, received, true],
  ])('%s', (_case, row, user, opens) => {
    // `noInfo` is set only on refused rows and is undefined on the others, hence the negation.
    expect(!markFeeSheet({ OrgID: 7, ...row }, user).noInfo).toBe(opens)
  })

  test("another organisation's only when it is settled, to read", () => {
    expect(markFeeSheet({ OrgID: 8, PayFlag: 3 }, session())).toMatchObject({ isOtherPay: true })
    // Having taken part doesn't help here, because the organisation is compared before the people
    // are looked at.
    expect(markFeeSheet({ OrgID: 8, PayFlag: 1, DoctorID: 5 }, session())).toMatchObject({ noInfo_Msg: '您无查看权限！' })
  })
})

describe('the page that a fee sheet opens', () => {
  const plain = { ID: 1, FeeSheetType: 0, PayIO: 0, IsPayLeftMoney: 0 }
  const card = { ...plain, FeeSheetType: 2, PreferID: 9 }
  const arrears = { ...plain, IsPayLeftMoney: 1 }
  const refund = { ...plain, PayIO: '1' }

  // Each case gives the row, the expected page and the expected `Action`, where 1 means read only.
  // PayFlag moves a sheet from its own form (0 and 1) to the cashier's page (2) and the settled
  // page (3). Cards differ: they have no page at 2 and return to their form at 3.
  test.each<[Row, string | undefined, 1 | null]>([
    [{ ...plain, PayFlag: 0 }, 'PayFee_info', null],
    [{ ...plain, PayFlag: 1 }, 'PayFee_info', 1],
    [{ ...plain, PayFlag: 2 }, 'FeePayType', null],
    [{ ...plain, PayFlag: '3' }, 'FeePay_over', null],
    [{ ...card, PayFlag: 0 }, 'FeePrefer_info', null],
    [{ ...card, PayFlag: 1 }, 'FeePrefer_info', 1],
    [{ ...card, PayFlag: 2 }, undefined, null],
    [{ ...card, PayFlag: 3 }, 'FeePrefer_info', 1],
    [{ ...arrears, PayFlag: 0 }, 'FeePay_Make', null],
    [{ ...arrears, PayFlag: 1 }, 'FeePay_Make', 1],
    [{ ...arrears, PayFlag: 3 }, 'FeePay_over', null],
    [{ ...refund, PayFlag: 0 }, 'FeePay_Return', null],
    [{ ...refund, PayFlag: 1 }, 'FeePay_Return', 1],
    [{ ...refund, PayFlag: 2 }, 'FeePayType', null],
  ])('%j', (row, page, Action) => {
    const opened = openFeeSheet(row)
    expect(opened?.id).toBe(page)
    if (opened) expect(opened.extras.Action).toBe(Action)
  })

  // `PreferID` joins the filter for cards only, and `isOtherPay` is passed on because the sheet is
  // settled.
  test('knows the card, and whose sheet it is', () => {
    expect(openFeeSheet({ ...card, PayFlag: 0 })!.extras.fliter).toEqual({ ID: 1, PreferID: 9 })
    expect(openFeeSheet({ ...plain, PayFlag: 3, isOtherPay: true })).toEqual({
      url: 'app/defaultlogics/FeePay_over?pagesettingPath=defaultlogics',
      id: 'FeePay_over',
      extras: { fliter: { ID: 1 }, pagesetName: 'PayFee', stepname: 'FeePay_over', Action: null, isOtherPay: true },
    })
  })
})
