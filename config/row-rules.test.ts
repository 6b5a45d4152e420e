/*
 * Checks how arriving rows are dressed for display, which of them are dropped or blocked, and what
 * the footer says. The `list` helper builds the context from an operation, page extras and
 * additions to the step, since these three choose the rule and its branches. Rows go through
 * `processRows` and replies through `readFooter`, so the rules are tested by way of the table that
 * holds them. The session's organisation is 7, named '总院', and its today is 2024-02-10; the
 * expected marks and colours rest on that.
 */
import { describe, expect, test } from 'vitest'
import type { OperationName } from '../core/catalogue'
import type { ListContext, ListExtras } from './list-context'
import { footerPatient, processRows, readFooter, type ListReply } from './row-rules'
import type { Row } from './row-types'
import { session } from './testing'

/**
 * `step` is spread last, so a case can turn off `footer_bar` or add `isDefferOrg`.
 */
const list = (listApiname: OperationName, extras: Partial<ListExtras> = {}, step: object = {}): ListContext => ({
  step: { listApiname, footer_bar: true, ...step },
  extras: { pagesetName: 'Any', ...extras },
  session: session(),
})

describe('what a row gets to be shown', () => {
  // Price and payment differ, 100 against 80, so a case shows which of the two was taken.
  const paid = { OrgID: 7, PayFlag: 3, DoctorID: 5, PayMoney: 80, TotalFee: 100, PayIO_Name: '收费' }
  const sale = { PayMoney: 500, LeftValue: 3, PreferValue: 5, PreferTypeName: '洗牙卡', SaleStuffID: 5, SaleStuffID_Name: '李', PreferSaleCommission: 0.15 }

  // A case holds its title, the context, the row and the fields the rule should add. The payments
  // are given as 2 before 0, and one as text, to show the sorting by code and the conversion to
  // numbers. The item asked for by `DoctorID` and `Nurse2ID` takes the later role, hence the
  // commission 2.5 and not 1. The card sale earns 500 × 0.15 = 75.
  test.each<[string, ListContext, Row, Row]>([
    ['an unpaid sheet its price', list('FeeList'), { ...paid, PayFlag: 1 }, { dynamic: '￥100' }],
    ['a paid sheet what was paid', list('FeeList'), paid, { dynamic: '￥80' }],
    [
      'a sheet of the staff statistics its people',
      list('FeeList', { pagesetName: 'AchievementStatics' }),
      { ...paid, DoctorID_Name: '陈', Nurse2ID_Name: '李', NegotiatorID_Name: '周' },
      { dynamic2: '技师：陈 李，洽谈：周' },
    ],
    [
      'a sheet of the charge statistics its payments, in the order of their codes',
      list('FeeList', { pagesetName: 'OverallFeeStatics', setion: 'total' }),
      { ...paid, paytype2: 50, paytype0: '30' },
      { dynamic: '收费￥80', dynamic2: '现金30 微信50 ' },
    ],
    [
      'arrears what is open',
      list('FeeList', { pagesetName: 'OverallFeeStatics', setion: 'total', fliter: { StaticsType: 'TotalLeftMoney' } }),
      { ...paid, LeftMoney: 20 },
      { dynamic: '欠款￥20' },
    ],
    [
      'an item the last role asked for, with its commission',
      list('FeeDetailList', { pagesetName: 'AchievementStatics', AchievementStaticsChoice: 2, fliter: { DoctorID: 5, Nurse2ID: 6 } }),
      { PayMoney: 80, CommissionForDoctor: 1, CommissionForNurse2: 2.5, Nurse2ID_Name: '李' },
      { dynamic: '付:￥80\u3000提:￥2.5', dynamic2: '辅助人员2: 李' },
    ],
    ['a card sale its uses', list('PreferList'), sale, { dynamic: '500元 (3/5次)', dynamic2: '洗牙卡', dynamic3: '销售: 李' }],
    ['a returned card its refund', list('PreferList'), { Flag: '1', ReturnMoney: 200, PreferTypeName: '洗牙卡' }, { dynamic: '退: 200元', dynamic2: '[退] 洗牙卡', dynamic3: '无销售' }],
    ['a card sale its commission', list('PreferList', { pagesetName: 'AchievementStatics', AchievementStaticsChoice: '2' }), sale, { dynamic3: '销售：李\u3000提:￥75' }],
    ['a prepayment its seller', list('PrepaySaleList'), { StuffID: 0 }, { dynamic: '销售： 无' }],
    ['a verified visit its mark', list('ServiceRecordList'), { DoctorVerifyFlag: true }, { dynamic: '√', CURRENT_OrgID: '7' }],
    ['an appointment its colour', list('PredatepList'), { PredateState: '2', DoctorID: 0 }, { colors: '#0000FF', dynamic: '技师：无' }],
    ['a late follow-up its colour', list('ReturnRecordList'), { FeedbackDayofPlay: '2024-02-09 00:00:00', FeedbackState: '未回访' }, { colors: '#FF0000' }],
  ])('%s', (_case, context, row, added) => {
    // The array has exactly one element, so a row that was dropped fails the case as well.
    expect(processRows([row], context)).toEqual([expect.objectContaining(added)])
  })

  test("today's follow-up is not late", () => {
    // The planned day equals the session's today. Getting the same content back shows that no
    // colour was added.
    const row = { FeedbackDayofPlay: '2024-02-10 00:00:00', FeedbackState: '未回访' }
    expect(processRows([row], list('ReturnRecordList'))).toEqual([row])
  })
})

describe('rows that do not open', () => {
  // Belongs to the session's own organisation 7, so the ban isn't about a foreign one. Compare
  // `settled` below, of organisation 8, which stays open in the plain list.
  const foreign = { ID: 1, OrgID: 7, PayFlag: 0, DoctorID: 1 }

  test("are left out of one guest's fee sheets, and only marked elsewhere", () => {
    // Leaving a sheet out takes the right page together with the right step; for the list of
    // arrears it hangs on `appPageForm`. The plain list keeps the row and marks it.
    expect(processRows([foreign], list('FeeList', { pagesetName: 'PayFee', stepname: 'PayList_patient' }))).toEqual([])
    expect(processRows([foreign], list('FeeListOfLeftMoney', { appPageForm: 'Patient_caseInfo' }))).toEqual([])
    expect(processRows([foreign], list('FeeList'))).toMatchObject([{ noInfo: true }])
  })

  test("on a member's pages are all of another organisation", () => {
    // Organisation 8 is no obstacle in the plain list. The 'Customer' page adds the comparison
    // that blocks the sheet.
    const settled = { OrgID: 8, PayFlag: 3 }
    expect(processRows([settled], list('FeeList'))[0]!.noInfo).toBeUndefined()
    expect(processRows([settled], list('FeeList', { pagesetName: 'Customer' }))[0]!.noInfo).toBe(true)
    // `OrgID` holds a name in this list, so the rule has to compare `OrgID_ID`: 7 is ours, 8 is
    // not.
    const bought = [{ OrgID: '总院', OrgID_ID: 7 }, { OrgID: '分院', OrgID_ID: 8 }]
    const purchases = list('PreferList', { pagesetName: 'Customer', stepname: 'PreferBuyList' })
    expect(processRows(bought, purchases).map(({ noInfo }) => noInfo)).toEqual([undefined, true])
  })

  test('are those of another organisation, which the list names by id or by name', () => {
    // This operation has no rule, so the marks come from `isDefferOrg` alone. '7' fits the id and
    // '총院' is not needed for it; '分院' fits neither id nor name. Rows that may open get an explicit
    // false.
    const context = list('PatientTipsList', {}, { isDefferOrg: true })
    const rows = [{ OrgID: '7' }, { OrgID: '总院' }, { OrgID: '分院' }]
    expect(processRows(rows, context).map(({ noInfo }) => noInfo)).toEqual([false, false, true])
  })
})

describe('the footer', () => {
  // A case gives the context, the reply, the text and whether it shows. The two 'PreferType' cases
  // set `footer_bar` against the outcome: a text shows although the bar is off, and an empty one
  // stays hidden although it is on. An undefined text stands for no footer at all, as with an
  // operation that has no rule.
  test.each<[ListContext, ListReply, string | undefined, boolean]>([
    [list('InStorageList'), { records: 12, AllTotalMoney: 30.5 }, '合计记录数: 12，合计金额：30.5', true],
    [list('InStorageStatics'), {}, '合计金额：0', true],
    [list('CustomerList', {}, { footer_bar: false }), { records: 3 }, '记录数: 3', false],
    [list('FeeListOfLeftMoney'), { TotalLeftMoney: 20 }, '欠款合计: ￥20', true],
    [list('FeeDetailList', { pagesetName: 'ItemFeeStatics', stepname: 'ItemFeePage_list', totalMoney: 99 }), {}, '合计：￥99', true],
    [list('PreferList', { pagesetName: 'PreferType' }, { footer_bar: false }), { TotalPreferMoney: 5, allReturnMoney: 2 }, '实收合计:￥5, 退卡合计:￥2', true],
    [list('PreferList', { pagesetName: 'PreferType' }), { TotalPreferMoney: 0 }, '', false],
    [list('PatientList'), { records: 3 }, undefined, false],
  ])('%#', (context, reply, text, shown) => {
    expect(readFooter(reply, context)).toEqual(text === undefined ? undefined : { text, shown })
  })

  test("tells one guest's spending", () => {
    // The guest is taken from the list's filter; a list of fee sheets without one has no guest to
    // tell about.
    expect(footerPatient(list('FeeList', { fliter: { PatientID: 9 } }))).toBe(9)
    expect(footerPatient(list('FeeList'))).toBeUndefined()
  })
})
