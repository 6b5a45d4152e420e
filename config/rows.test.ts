/*
 * Checks what configured lists make of a server's data by calling the functions of their steps
 * directly, without drawing a page. `list` builds the context that these functions take: the
 * page's extras, a test session and the current filter. Row cases go through `prepare`, totals
 * through `footer`, and the stock cases through `nextstep.extras`, which gives the title and
 * filter of the next list. They share one fixed day, which decides what is late and which period
 * stands in for a missing one.
 */
import { describe, expect, test } from 'vitest'
import { onDay, session } from '../core/testing'
import { CasePatient } from './defaultlogics/case-patient'
import { ReturnRecord } from './defaultlogics/follow-up'
import type { ListContext, ListExtras, ListReply } from './list-types'
import { PreferType } from './otherlogics/cards'
import { InStorage } from './otherlogics/goods-receipts'
import { StorageManage } from './otherlogics/storage'
import type { Row } from './row-types'
import { feeSheet } from './rows/fees'
import { ItemFeeStatics, OverallFeeStatics } from './statistics/charges'
import { AchievementStatics } from './statistics/staff'

// The dates below are chosen around this day: a follow-up planned for 2024-02-09 is late, one for
// 2024-02-10 is not, and a missing period becomes this single day.
onDay('2024-02-10')

/**
 * The given filter is spread over empty defaults, so a case names only the part it is about.
 */
const list = (extras: ListExtras = {}, filter: Partial<ListContext['filter']> = {}): ListContext =>
  ({ extras, session: session(), filter: { fliters: {}, texts: [], ...filter } })

describe('a list row', () => {
  // Price and payment differ, so the result tells which one was used: PayFlag 3 gives the payment
  // of 80, and the first case lowers the flag to 1 to get the price of 100.
  const paid = { OrgID: 7, PayFlag: 3, DoctorID: 5, PayMoney: 80, TotalFee: 100, PayIO_Name: '收费' }
  // With these numbers the commission is 500 × 0.15 = 75, and the remaining uses read 3/5.
  const sale = { PayMoney: 500, LeftValue: 3, PreferValue: 5, PreferTypeName: '洗牙卡', SaleStuffID: 5, SaleStuffID_Name: '李', PreferSaleCommission: 0.15 }

  // The columns are the title, the function, its context, the row and the fields expected in the
  // result. Where the filter names both DoctorID and Nurse2ID, the commission must be 2.5 and not
  // 1, so the later role wins.
  test.each<[string, (row: Row, context: ListContext) => Row | undefined, ListContext, Row, Row]>([
    ['an unpaid sheet shows its price', feeSheet, list(), { ...paid, PayFlag: 1 }, { dynamic: '￥100' }],
    ['a paid sheet shows the payment', feeSheet, list(), paid, { dynamic: '￥80' }],
    ['a sheet of the staff statistics shows the employees', AchievementStatics.AchFee_list.prepare, list(), { ...paid, DoctorID_Name: '陈', Nurse2ID_Name: '李', NegotiatorID_Name: '周' }, { dynamic2: '技师：陈 李，洽谈：周' }],
    ['a sheet of the charge statistics shows its payments in the order of their codes', OverallFeeStatics.FeeStatics_List.prepare, list({ setion: 'total' }), { ...paid, paytype2: 50, paytype0: '30' }, { dynamic: '收费￥80', dynamic2: '现金30 微信50 ' }],
    ['a sheet behind an arrears figure shows what is owed', OverallFeeStatics.FeeStatics_List.prepare, list({ setion: 'total', fliter: { StaticsType: 'TotalLeftMoney' } }), { ...paid, LeftMoney: 20 }, { dynamic: '欠款￥20' }],
    [
      'an item shows the commission of the last role in the filter',
      AchievementStatics.AchFeeDetail_list.prepare,
      list({ AchievementStaticsChoice: 2, fliter: { DoctorID: 5, Nurse2ID: 6 } }),
      { PayMoney: 80, CommissionForDoctor: 1, CommissionForNurse2: 2.5, Nurse2ID_Name: '李' },
      { dynamic: '付:￥80\u3000提:￥2.5', dynamic2: '辅助人员2: 李' },
    ],
    ['a card sale shows the remaining uses', OverallFeeStatics.PreferStatics_List.prepare, list(), sale, { dynamic: '500元 (3/5次)', dynamic2: '洗牙卡', dynamic3: '销售: 李' }],
    ['a returned card shows its refund', OverallFeeStatics.PreferStatics_List.prepare, list(), { Flag: 1, ReturnMoney: 200, PreferTypeName: '洗牙卡' }, { dynamic: '退: 200元', dynamic2: '[退] 洗牙卡', dynamic3: '无销售' }],
    ['a card sale of the staff statistics shows its commission', AchievementStatics.AchPrefer_list.prepare, list({ AchievementStaticsChoice: 2 }), sale, { dynamic3: '销售：李\u3000提:￥75' }],
    ['a late follow-up is red', ReturnRecord.page_list.prepare, list(), { FeedbackDayofPlay: '2024-02-09 00:00:00', FeedbackState: '未回访' }, { tone: 'red' }],
  ])('%s', (_case, prepare, context, row, added) => {
    // Only the expected fields are compared, so the fields that a row merely keeps need not be
    // repeated in a case.
    expect(prepare(row, context)).toMatchObject(added)
  })

  test('a follow-up due today is not marked as late', () => {
    const row = { FeedbackDayofPlay: '2024-02-10 00:00:00', FeedbackState: '未回访' }
    // The whole row is compared here, because an added `tone` is just what must not happen.
    expect(ReturnRecord.page_list.prepare(row)).toEqual(row)
  })
})

test("a guest's lists leave out the sheets that the user may not open", () => {
  // The two calls differ only in DoctorID: 1 gives undefined, which leaves the sheet out, and 5
  // gives the sheet.
  const foreign = { ID: 1, OrgID: 7, PayFlag: 0, DoctorID: 1 }
  expect(CasePatient.FeeMoney_List.prepare(foreign, list())).toBeUndefined()
  expect(CasePatient.FeeMoney_List.prepare({ ...foreign, DoctorID: 5 }, list())).toMatchObject({ ID: 1 })
})

// Empty and zero totals differ by list: the stock shows 0 for an empty reply, while the card list
// shows no text for a total of 0.
test.each<[(reply: ListReply, context: ListContext) => string, ListReply, string]>([
  [InStorage.page_list.footer, { records: 12, AllTotalMoney: 30.5 }, '合计记录数: 12，合计金额：30.5'],
  [StorageManage.InStorage_statistics.footer, {}, '合计金额：0'],
  [CasePatient.FeeMoney_List.footer, { TotalLeftMoney: 20 }, '欠款合计: ￥20'],
  [ItemFeeStatics.ItemFeePage_list.footer, {}, '合计：￥99'],
  [PreferType.page_list.footer, { TotalPreferMoney: 5, allReturnMoney: 2 }, '实收合计:￥5, 退卡合计:￥2'],
  [PreferType.page_list.footer, { TotalPreferMoney: 0 }, ''],
])('the footer of the list shows $2', (footer, reply, text) => {
  // The reply of the item fees is empty, so their 99 can only come from these extras.
  expect(footer(reply, list({ totalMoney: 99 }))).toBe(text)
})

describe('the lists behind a figure of the stock', () => {
  const row = { ProductTypeID: 1, StockID: 2, ProductID: 3, ProductTypeName: '耗材', Product_Name: '手套', Style: 'M', SaleUnit: '盒' }

  test('keep the period that the statistics show', () => {
    // OutputType 0 is a choice like any other and has to arrive as 0, not be dropped as empty.
    const filter = { fliters: { OutputTime: '2024-01-01 - 2024-01-31', OutputType: 0 }, texts: [{ all: '所有类别' }, '领用'] }
    expect(StorageManage.OutStorage_statistics.nextstep.extras(row, list({}, filter))).toEqual({
      titlenav: ['【耗材 / 手套】', '【领用】'],
      fliter: { ProductTypeID: 1, StockID: 2, OutputType: 0, OutputStatus: 2, OutputTime: '2024-01-01 - 2024-01-31', StaticsFlag: 1 },
    })
  })

  test('show today while the server chooses the period', () => {
    // The filter holds no period here, so both lists have to fall back to today.
    const byServer = list({}, { fliters: { DefaultFlag: 1 } })
    expect(StorageManage.InStorage_statistics.nextstep.extras(row, byServer).fliter).toEqual({ ProductID: 3, Createtime: '2024-02-10 - 2024-02-10', InStatus: 1 })
    // The row has no fee fields, so only the period is compared.
    expect(StorageManage.OutStorage_statistics2.nextstep.extras(row, byServer).fliter.PayTime).toBe('2024-02-10 - 2024-02-10')
  })
})
