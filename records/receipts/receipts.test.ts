/*
 * Compares the printed lines of the receipts with their full expected text, so a changed space,
 * order or label fails a case. Small fixtures hold the fields that the builders read, and each
 * case spreads its own changes over them. The fee sheet has its own group because its states
 * change labels, sums and item lines; the other documents share one table of cases. A last test
 * looks at a preview row.
 */
import { describe, expect, test } from 'vitest'
import { getBLen } from '../../lib/text'
import { cardSaleReceipt, cardUseReceipt, prepaidReceipt } from './cards'
import { feeReceipt, type FeeRecords } from './fee'
import type { Receipt } from './receipt'
import { issueReceipt, purchaseReceipt } from './stock'
import { consentReceipt, registrationReceipt, visitReceipt } from './visit'

/**
 * Written out instead of imported, so that a change to separator shows up as a failure.
 */
const rule = '────────────────'
/**
 * Joins the lines as they come out on paper, which makes a lone space visible as a line of its
 * own.
 */
const paper = ({ lines }: Receipt) => lines.join('\n')
/**
 * PatientID must not be 0 here, or the fee receipt would print 散客 in place of these details.
 */
const guest = { PatientID: 7, PatientName: '李晓梅', Sex_Name: '女', Mobile: '13800138000', DocumentCode: 'A0007' }

describe('a fee sheet', () => {
  // PayFlag 1 stands for a submitted sheet; the cases override it with 3 for a settled one.
  // PayTime and Checker_Name are filled in already, which shows that they stay off the receipt
  // until then.
  const sheet = {
    ...guest, Createtime: '2026-03-02 09:30:00', DoctorID_Name: '王强', DepartmentID_Name: '口腔内科', PayIO_Name: '交费', PayFlag: 1, PayIO: 0,
    TotalFee: 280, PayMoney: 0, LeftMoney: 0, PayTime: '2026-03-02 10:05:00', Checker_Name: '赵敏', PayNote: '',
  }
  // The sums differ on purpose of the cases: unit prices times numbers give 300, TotalFee gives
  // 260 + 20 = 280, PayMoney gives 240 + 10 = 250 and LeftMoney 20.
  const items = [
    { FeeItem: '树脂充填（单面）', UnitPrice: 280, Num: 1, TotalFee: 260, PayMoney: 240, LeftMoney: 20 },
    { FeeItem: '小牙片', UnitPrice: 10, Num: 2, TotalFee: 20, PayMoney: 10, LeftMoney: 0 },
  ]
  // own changes fields of the sheet, more replaces whole records such as items. The payment with
  // Money 0 must not appear in the line of payments. The cast is needed because the fixtures have
  // only some of the typed fields.
  const receipt = (own: object, more: object = {}) =>
    feeReceipt({ sheet: { ...sheet, ...own }, items, payments: [{ PayType_Name: '微信', Money: 200 }, { PayType_Name: '现金', Money: 50 }, { PayType_Name: '积分', Money: 0 }], ...more } as unknown as FeeRecords)

  const head = '李晓梅 女 13800138000  档案号:A0007\n \n2026-03-02  技师:王强 口腔内科 交费'
  // The second item shows that the right column is the item's TotalFee, 20, beside a unit price of
  // 10 and a number of 2.
  const charged = `${rule}
收费项目
    单价      数量      小计
树脂充填（单面）
  ￥280        1           ￥260
小牙片
  ￥10         2            ￥20
${rule}`
  // With the full price of 300 this leaves a discount of 300 - 250 - 20 = 30.
  const settled = { PayFlag: 3, PayMoney: 250, LeftMoney: 20 }
  const paid = '支付方式: 微信￥200 | 现金￥50\n收款时间: 2026-03-02\n收银员: 赵敏'

  // Covers a charge, arrears and a refund, each submitted and settled. IsPayLeftMoney makes a
  // sheet one for arrears and PayIO 1 makes it a refund. For settled arrears 合计 equals the amount
  // due, 270, so the discount is 270 - 250 - 20 = 0 and is still printed.
  test.each<[string, object, string]>([
    ['收费单打印（已提交）', { PayNote: '下次复诊' }, `${charged}\n合计: ￥280\n备注: 下次复诊`],
    ['收费单打印（已结账）', { ...settled, PayNote: '赠牙刷' },
      `${charged}\n合计: ￥300\n应付: ￥280\n实付: ￥250\n欠款: ￥20\n优惠: ￥30\n${paid}\n结账备注: 赠牙刷`],
    ['收费单打印（补交欠款）', { ...settled, IsPayLeftMoney: 1, TotalFee: 270 },
      `${rule}\n树脂充填（单面）   欠款￥260\n小牙片   欠款￥20\n合计: ￥270\n应付欠款: ￥270\n补缴金额: ￥250\n本次欠款: ￥20\n优惠: ￥0\n${paid}`],
    ['收费单打印（补交欠款）', { IsPayLeftMoney: 1, TotalFee: 270, PayMoney: 250, LeftMoney: 20 },
      `${rule}\n树脂充填（单面）   欠款￥260\n小牙片   欠款￥20\n应付欠款: ￥270\n补缴金额: ￥250\n剩余欠款: ￥20`],
    ['收费单打印（退费）', { ...settled, PayIO: 1, LeftMoney: 0 },
      `${rule}\n树脂充填（单面）   退费￥240\n小牙片   退费￥10\n合计: ￥280\n应退金额: ￥280\n实退金额: ￥250\n${paid}`],
    ['收费单打印（退费）', { PayIO: 1, PayMoney: 250, PayNote: '材料过敏' },
      `${rule}\n树脂充填（单面）   退费￥240\n小牙片   退费￥10\n应退金额: ￥280\n实退金额: ￥250\n原支付方式: 微信￥200 | 现金￥50\n结账备注: 材料过敏`],
  ])('is printed as %s with %o', (title, own, lines) => {
    const printed = receipt(own)
    // Title and text are compared together, so a failure shows both.
    expect([printed.title, paper(printed)]).toEqual([title, `${head}\n${lines}`])
  })

  test('of a walk-in shows typed items without unit prices', () => {
    // The unit price of 0 must not be printed. The amounts add up to the sheet's 92.5.
    const typed = [{ FeeItem: '牙周基础治疗', Num: 1, UnitPrice: 0, TotalFee: 80 }, { FeeItem: '牙线', Num: 1, UnitPrice: 0, TotalFee: 12.5 }]
    // PatientID 0 is enough for 散客, even though the sheet still carries a name. The spaces in this
    // text matter: one line is a single space and the line below 收费项目 is two, so an editor that
    // trims line ends would break the test.
    expect(paper(receipt({ PatientID: 0, NonStandartPayFlag: 1, TotalFee: 92.5 }, { items: typed }))).toBe(`散客
 
2026-03-02  技师:王强 口腔内科 交费
${rule}
收费项目
  
牙周基础治疗
                            ￥80
牙线
                          ￥12.5
${rule}
合计: ￥92.5`)
  })

  test('shows the treatment at the visit and the balance of the member', () => {
    // Only the first row may appear, since read keeps the detail types 10 and 12. TopRight is
    // drawn left of the middle line and BottomLeft right of it.
    const details = [
      { DetailType: 10, TopRight: '6', TopLeft: '', BottomRight: '', BottomLeft: '87', ServiceDetail: '深龋' },
      { DetailType: 13, TopRight: '1', ServiceDetail: '忌辛辣' },
    ]
    const lines = paper(receipt({}, { details, member: { CustomerName: '李建国', Balance: 860.5 } }))
    expect(lines).toContain(`
${rule}
到店明细
 
              6┃               
---------------╋---------------
               ┃87             
诊治内容: 
 深龋
 
${rule}
收费项目`)
    // Without the m flag, $ matches only the end of the text, so the member's balance must be the
    // last line.
    expect(lines).toMatch(new RegExp(`\n \n${rule}\n会员: 李建国, 余额860.5$`))
    expect(lines).not.toContain('忌辛辣')
  })

  test('has amounts that end at the edge of the paper, however long they are', () => {
    // 26800.55 × 12 = 321606.6, with both amounts long enough to crowd the columns.
    const long = [{ FeeItem: '隐形矫治', UnitPrice: 26800.55, Num: 12, TotalFee: 321606.6 }]
    const line = receipt({}, { items: long }).lines.find((one) => one.includes('￥26800.55'))!
    // With ￥ counted as two columns the line is 10 + 4 + 2 + 6 + 10 = 32 wide, so the amount ends
    // at the last column.
    expect([getBLen(line), line]).toEqual([32, '￥26800.55    12      ￥321606.6'])
  })
})

describe('other documents', () => {
  const visit = { ...guest, RecordTime: '2026-03-02 09:30:00', DoctorID_Name: '王强', DepartmentID_Name: '口腔内科' }
  const visitHead = `李晓梅 女 13800138000  档案号:A0007\n \n${rule}\n到店时间：2026-03-02\n技师：王强`
  // With IsHaveExpire 2 the expiry date is printed; the returned card below sets 0 and prints 无
  // although the date is still there.
  const card = {
    PreferTypeID_Name: '洁牙年卡', IsHaveExpire: 2, ExpiredDate: '2027-03-02 00:00:00', SaleMoney: 498, PreferValue: 4, LeftValue: 3, PayTypeName: '微信', PayMoney: 450,
    CustomerName: '李建国', SaleStuffID_Name: '赵敏', Createtime: '2026-03-02 11:00:00',
  }
  const cardSheet = { ...guest, Createtime: '2026-03-02 09:30:00', DoctorID_Name: '王强', DepartmentID_Name: '牙周护理', TotalFee: 60, PayFlag: 1, Checker_Name: '赵敏', PayTime: '2026-03-02 10:05:00' }
  // Until the sheet is settled, the confirming person and day come from now. With PayFlag 3 they
  // come from Checker_Name and PayTime, and the time is then printed in full.
  const cardUse = (own: object) => cardUseReceipt({
    sheet: { ...cardSheet, ...own }, item: { Num: 3, UnitPrice: 20, TotalFee: 60 }, card: { PreferTypeID_Name: '洁牙年卡' }, now: { UserName: '孙丽', today: '2026-03-03' },
  } as unknown as Parameters<typeof cardUseReceipt>[0])
  // The seconds are there to show that the receipt stops at the minute: 09:45:10 prints as 09:45.
  const order = {
    Receiver_Name: '王强', Createtime: '2026-03-02 09:30:00', OutputType_Name: '领用出库', OutputStatus: 2, OutputStatus_Name: '已出库', Outputer_Name: '赵敏', OutputTime: '2026-03-02 09:45:10',
  }
  // The second row has no NumInFact, so its printed line ends right after 实际.
  const goods = [
    { ProductName: '一次性手套', style: 'M', SaleUnit: '盒', Num: 3, NumInFact: 2 },
    { ProductName: '棉卷', style: '10×38', SaleUnit: '包', Num: 1 },
  ]
  const purchase = { PurchaseState: 1, PurchaseState_Name: '采购中', PlanPerson_Name: '赵敏', Createtime: '2026-03-02 09:30:00', Note: '月底前' }
  // Spread over purchase for the finished order; the empty Note replaces 月底前 and so removes that
  // line.
  const bought = { PurchaseState: 2, PurchaseState_Name: '已入库', TotalMoney: 96, BuyPersonName: '孙丽', BuyTime: '2026-03-05 16:20:00', Note: '' }
  const wanted = [{ ProductID_Name: '一次性手套', style: 'M', saleunit: '盒', Price: 32, PlanNum: 3, FactNum: 3 }]
  // The receipt prints OriginalPrepayMoney, 900, as the amount paid, not PrepayMoney. A ReturnID
  // turns it into a cancelled recharge.
  const recharge = {
    PrepayIO: 0, PrepayTypeID_Name: '银卡会员', PrepayDiscount: 0.95, FreeMoney: 50, PrepayMoney: 1000, OriginalPrepayMoney: 900, PayType: '微信', PrepaySource_Name: '前台充值',
    StuffID_Name: '赵敏', Createtime: '2026-03-02 11:00:00',
  }

  // The receipts are built while the table is set up, before a case runs, so a builder that throws
  // stops the whole file instead of failing one case. The cancelled issue has no goods, which
  // shows that its closing block doesn't depend on them.
  test.each<[string, Receipt, string]>([
    ['a visit', visitReceipt(visit), `${visitHead}\n \n${rule}\n \n技师签字：\n `],
    ['a visit with all fields', visitReceipt({ ...visit, AidNurse1ID_Name: '孙丽', Note: '怕疼', Problem: '补牙' }),
      `${visitHead}\n辅助：孙丽\n备注：怕疼\n${rule}\n服务内容\n \n补牙\n \n${rule}\n \n技师签字：\n `],
    ['a consent form', consentReceipt(visit, '本人已了解治疗风险。'), `${visitHead}\n \n${rule}\n本人已了解治疗风险。\n \n签字：\n \n日期：`],
    ['a registration', registrationReceipt({ ...guest, RegisterNo: 7, RegisterTimeType_Name: '上午', DepartmentID_Name: '口腔内科', RegisterDoctorName: '王强', RecordType_Name: '初诊', RegisterFee: 10, PayType_Name: '现金' }),
      '李晓梅 女 13800138000 档案号: A0007\n序号：007\n挂号时间类别：上午\n挂号收费大类：口腔内科\n挂号技师：王强\n到店类型：初诊\n挂号费：10元，现金支付\n备注：'],
    ['a sold card', cardSaleReceipt(card),
      '优惠卡名称：洁牙年卡\n有效期：2027-03-02\n售价：￥498\n可用次数：4次\n支付：微信，￥450\n购买人：李建国\n销售：赵敏2026-03-02\n \n本卡剩余次数：3次'],
    ['a returned card', cardSaleReceipt({ ...card, IsHaveExpire: 0, SaleStuffID_Name: '', Flag: 1, Returner_Name: '赵敏', ReturnMoney: 300, ReturnTime: '2026-04-01 09:00:00', ReturnNote: '搬家' }),
      `本卡已退！\n${rule}\n优惠卡名称：洁牙年卡\n有效期：无\n售价：￥498\n可用次数：4次\n支付：微信，￥450\n购买人：李建国\n销售： 2026-03-02\n \n本卡剩余次数：3次\n${rule}\n退卡人：赵敏\n退卡金额：￥300\n退卡时间：2026-04-01\n退卡原因：搬家`],
    ['a use of a card, not confirmed yet', cardUse({}),
      `李晓梅 女 13800138000  档案号:A0007\n \n2026-03-02  技师:王强 牙周护理\n${rule}\n优惠卡：\n洁牙年卡\n使用次数：3次\n单价：￥20，合计：￥60\n${rule}\n总计：￥60\n确定人：孙丽\n确定时间：2026-03-03`],
    ['a confirmed use of a card', cardUse({ PayFlag: 3, PayNote: '代女儿使用' }),
      `李晓梅 女 13800138000  档案号:A0007\n \n2026-03-02  技师:王强 牙周护理\n${rule}\n优惠卡：\n洁牙年卡\n使用次数：3次\n单价：￥20，合计：￥60\n${rule}\n总计：￥60\n确定人：赵敏\n确定时间：2026-03-02 10:05:00\n备注：代女儿使用`],
    ['goods that were handed out', issueReceipt(order, goods),
      `领用人：王强\n登记时间：2026-03-02 09:30\n出库类型：领用出库\n出库状态：已出库\n出库人：赵敏 2026-03-02 09:45\n \n一次性手套（M/盒）\n要求数量：3，实际2\n${rule}\n棉卷（10×38/包）\n要求数量：1，实际`],
    ['a cancelled issue', issueReceipt({ ...order, OutputStatus: 3, OutputStatus_Name: '已作废', ToVoider_Name: '孙丽', ToVoidTime: '2026-03-03 08:00:59' }, []),
      `领用人：王强\n登记时间：2026-03-02 09:30\n出库类型：领用出库\n出库状态：已作废\n出库人：赵敏 2026-03-02 09:45\n \n${rule}\n取消处理人：孙丽\n取消时间：2026-03-03 08:00`],
    ['a planned purchase', purchaseReceipt(purchase, wanted),
      '状态：采购中\n计划人：赵敏\n计划时间：2026-03-02 09:30\n计划备注：月底前\n \n一次性手套（M/盒）\n单价: ￥32\n计划：3，实际3'],
    ['a purchase', purchaseReceipt({ ...purchase, ...bought }, wanted),
      `状态：已入库\n计划人：赵敏\n计划时间：2026-03-02 09:30\n \n一次性手套（M/盒）\n单价: ￥32\n计划：3，实际3\n${rule}\n总价：￥96\n采购人：孙丽\n采购时间：2026-03-05 16:20`],
    ['a recharge', prepaidReceipt(recharge),
      ' \n充值类型：银卡会员\n充值说明：0.95折 送￥50\n付款金额：￥900\n支付方式：微信\n充值来源：前台充值\n销售人：赵敏\n充值时间：2026-03-02'],
    ['a cancelled recharge', prepaidReceipt({ ...recharge, ReturnID: 9, PayMoneyPerson: '李建国', PrepayTypeOld_Name: '无', Note: '误操作' }),
      `本次充值已取消！\n${rule}\n \n充值类型：银卡会员\n充值说明：0.95折 送￥50\n付款金额：￥900\n支付方式：微信\n充值来源：前台充值\n付款人：李建国\n销售人：赵敏\n原会员类型：无\n充值时间：2026-03-02\n备注：误操作`],
  ])('the receipt for %s has all its lines', (_, receipt, lines) => expect(paper(receipt)).toBe(lines))

  test('the preview of an issue compares what was wanted with what was handed out', () => {
    // One equal row anywhere in the preview is enough. Here the two numbers stand at opposite
    // edges, while the print has them in one line.
    expect(issueReceipt(order, goods).preview).toContainEqual({ left: '要求数量： 3', right: '实际数量：2' })
  })
})
