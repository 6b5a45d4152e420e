/*
 * Turns a fee sheet and its related rows into one receipt in two forms: text lines for the printer
 * and rows for the preview. read reduces the records to a state, a settled flag, labels and
 * amounts, and both feeLines and feeRows decide from that result what to show. The part for the
 * items differs per state and comes from itemLines and itemRows. Entries that don't apply stand in
 * the lists as falsy values and are dropped by withoutEmptyLines, so a wanted blank line has to be
 * written as ' '.
 */
import { dayOf } from '../../lib/dates'
import { formatPrice } from '../../lib/money'
import { formatline } from '../../lib/receipt'
import { text } from '../../lib/text'
import type { AnswerOf, RowOf } from '../catalogue/shapes'
import { sheetKind, sheetState } from '../fee'
import { discountOf, fullPrice } from '../fee-amounts'
import { toothmapOf } from '../tooth'
import { kztooth } from '../tooth-print'
import { guestLine, guestRow, withoutEmptyLines, separator, type PreviewRow, type Receipt } from './receipt'

/**
 * Missing payments and details count as empty lists, so a caller may leave them out.
 */
export interface FeeRecords {
  sheet: AnswerOf<'FeeInfo'>
  items: RowOf<'FeeDetailList'>[]
  /** The sheet's payments; for a refund that isn't settled yet, those of the refunded sheet. */
  payments?: RowOf<'FeePayList'>[]
  /** The findings and treatments of the visit. */
  details?: RowOf<'ServiceRecordDetailList'>[]
  /**
   * Adds a closing block with name and balance to the printed lines; the preview has no
   * counterpart.
   */
  member?: AnswerOf<'CustomerInfo'>
}

/**
 * The labels of the three sums, by state. An undefined owed makes both the print and the preview
 * leave out that sum, as for a refund.
 */
const sumNames = {
  charge: { due: '应付', paid: '实付', owed: '欠款' },
  makeUp: { due: '应付欠款', paid: '补缴金额', owed: '剩余欠款' },
  refund: { due: '应退金额', paid: '实退金额', owed: undefined },
}

/** Collects a sheet's data for its receipt. A sheet is a charge, a payment of arrears or a refund, submitted or settled. */
function read({ sheet, items, payments = [], details = [] }: FeeRecords) {
  const kind = sheetKind(sheet)
  // A cardUse sheet gets the labels and layout of a charge. From here on state is a key of
  // sumNames and of the suffixes in feeReceipt, so a new kind needs an entry in both.
  const state = kind === 'cardUse' ? 'charge' : kind
  const isSettled = sheet.PayFlag === sheetState.settled
  // A missing amount becomes 0, so it prints as ￥0 and can be compared below.
  const [TotalFee, PayMoney, LeftMoney] = [sheet.TotalFee ?? 0, sheet.PayMoney ?? 0, sheet.LeftMoney ?? 0]
  // TotalFeeOver can exceed TotalFee: the settled charge in the tests has 280 × 1 + 10 × 2 = 300
  // against a TotalFee of 280.
  const amounts = { TotalFee, PayMoney, LeftMoney, TotalFeeOver: fullPrice(sheet, items) }
  // Spreading false adds nothing, so the other label for the debt replaces the usual one only for
  // settled arrears.
  const names = { ...sumNames[state], ...state === 'makeUp' && isSettled && { owed: '本次欠款' } }
  // An undefined discount means that none applies, while 0 is a result: the print shows it as ￥0
  // and the preview leaves it out. With 300 in full, 250 paid and 20 owed it is 30. An undefined
  // payWord likewise hides the payments of a charge or arrears that isn't settled yet.
  return {
    state,
    isSettled,
    names,
    isPaid: isSettled || state !== 'charge',
    amounts,
    discount: isSettled && state !== 'refund' ? discountOf(amounts) : undefined,
    payWord: isSettled ? '支付方式' : state === 'refund' ? '原支付方式' : undefined,
    payText: payments.filter(({ Money }) => Money).map(({ PayType_Name, Money }) => text`${PayType_Name}￥${Money}`).join(' | '),
    noteWord: isSettled || state === 'refund' ? '结账备注' : '备注',
    details: details.filter(({ DetailType }) => [10, 12].includes(DetailType)),
  }
}

/**
 * Passed to formatline for each priced line. The column heading in itemLines is a fixed string and
 * doesn't follow these values.
 */
const columns = { leftmax: 9, leftspace: 2, centermax: 7, centerspace: -1 }

/**
 * Refunds and arrears take one line per item and no closing separator. A charge takes two lines
 * per item, the name and then the amounts, between separators.
 */
function itemLines({ sheet, items }: FeeRecords, state: ReturnType<typeof read>['state']): string[] {
  if (state === 'refund') return [separator, ...items.map(({ FeeItem, PayMoney }) => text`${FeeItem}   退费￥${PayMoney}`)]
  if (state === 'makeUp') return [separator, ...items.map(({ FeeItem, TotalFee }) => text`${FeeItem}   欠款￥${TotalFee}`)]
  const isTyped = sheet.NonStandartPayFlag === 1
  // The two spaces that replace the column heading for typed items count as text, so
  // withoutEmptyLines keeps that line.
  return [separator, '收费项目', isTyped ? '  ' : '    单价      数量      小计', ...items.flatMap((item) => {
    // Typed items have neither unit price nor number; leaving out both cells keeps the amount
    // alone at the right.
    const priced = isTyped ? {} : { left: text`￥${item.UnitPrice}`, center: item.Num }
    return [item.FeeItem, formatline({ ...columns, item: { ...priced, right: text`￥${item.TotalFee}` } })]
  }), separator]
}

function feeLines(records: FeeRecords): string[] {
  const { sheet, member } = records
  const { state, isSettled, isPaid, names, amounts, discount, payWord, payText, noteWord, details } = read(records)
  // A charge that isn't settled prints a single sum, TotalFee under 合计. Once settled, 合计 is the
  // full price and TotalFee moves to a line of its own under names.due.
  return withoutEmptyLines([
    sheet.PatientID ? guestLine(sheet) : '散客',
    ' ',
    text`${dayOf(sheet.Createtime)}  技师:${sheet.DoctorID_Name} ${sheet.DepartmentID_Name} ${sheet.PayIO_Name}`,
    ...details.length ? [separator, '到店明细', ' '] : [],
    ...details.flatMap((detail) => [
      ...kztooth.pringttoothlocal(toothmapOf(detail)).map(({ str }) => str),
      ...detail.ServiceDetail ? ['诊治内容: ', ` ${detail.ServiceDetail}`] : [],
      ' ',
    ]),
    ...itemLines(records, state),
    isSettled && `合计: ￥${amounts.TotalFeeOver}`,
    `${isPaid ? names.due : '合计'}: ￥${amounts.TotalFee}`,
    isPaid && `${names.paid}: ￥${amounts.PayMoney}`,
    names.owed && amounts.LeftMoney > 0 && `${names.owed}: ￥${amounts.LeftMoney}`,
    discount !== undefined && `优惠: ￥${discount}`,
    payWord && `${payWord}: ${payText}`,
    ...isSettled ? [`收款时间: ${dayOf(sheet.PayTime)}`, text`收银员: ${sheet.Checker_Name}`] : [],
    sheet.PayNote && `${noteWord}: ${sheet.PayNote}`,
    ...member ? [' ', separator, text`会员: ${member.CustomerName}, 余额${member.Balance}`] : [],
  ])
}

function itemRows({ sheet, items }: FeeRecords, { state, isSettled }: ReturnType<typeof read>): PreviewRow[] {
  return items.flatMap((item): PreviewRow[] => {
    // The order of the names must match the order of the amounts in the second list.
    const [price, total, paid, owed] = [item.UnitPrice, item.TotalFee, item.PayMoney, item.LeftMoney].map((amount) => formatPrice(amount))
    // A missing ReturnFeeID compares as false here, so the item gets no mark.
    const left = text`${item.FeeItem}${item.ReturnFeeID > 0 && (state === 'makeUp' || isSettled) ? '（已退）' : ''}`
    if (state === 'refund') return [{ left, apart: true }, { left: '退费', right: `￥${paid}` }]
    if (state === 'makeUp') {
      // The last row disappears if formatPrice gives an empty text for the debt.
      return withoutEmptyLines([
        { left, right: `欠款￥${total}`, apart: true },
        { right: `补交￥${paid}` },
        owed && { right: `仍欠￥${owed}`, tone: 'warn' },
      ])
    }
    if (sheet.NonStandartPayFlag) return [{ left: item.FeeItem, right: `￥${total}`, apart: true }]
    return [{ left: item.FeeItem, apart: true }, { left: text`数量:${item.Num} 次`, right: `单价￥${price}、小计：￥${total}` }]
  })
}

function feeRows(records: FeeRecords): PreviewRow[] {
  const { sheet } = records
  // Kept whole because itemRows needs the state as well as the settled flag.
  const shown = read(records)
  const { isSettled, isPaid, names, amounts, discount, payWord, payText, noteWord, details } = shown
  // Conditions on amounts can yield the number 0, which the filter removes like false. So a debt,
  // discount or payment of 0 gets no row here.
  return withoutEmptyLines([
    sheet.PatientID ? guestRow(sheet) : { left: '散客' },
    { left: text`${dayOf(sheet.Createtime)}\u3000技师：${sheet.DoctorID_Name} ${sheet.DepartmentID_Name} ${sheet.PayIO_Name}` },
    ...details.flatMap((detail): PreviewRow[] => [
      { left: text`${detail.DetailType_Name}`, apart: true },
      { teeth: toothmapOf(detail), right: detail.ServiceDetail },
    ]),
    ...itemRows(records, shown),
    { left: '合计', right: `￥${amounts.TotalFeeOver}`, apart: true },
    { left: `${names.due}(￥)`, right: String(amounts.TotalFee) },
    isPaid && { left: `${names.paid}(￥)`, right: String(amounts.PayMoney) },
    names.owed && amounts.LeftMoney && { left: `${names.owed}(￥)`, right: String(amounts.LeftMoney), tone: 'warn' },
    discount && { left: '优惠', right: String(discount) },
    payWord && amounts.PayMoney && { left: payWord === '原支付方式' ? payWord : '支付方式', right: payText },
    ...isSettled ? [{ left: '收款时间', right: dayOf(sheet.PayTime) }, { left: '收银员', right: text`${sheet.Checker_Name}` }] : [],
    sheet.PayNote && { left: noteWord, right: sheet.PayNote },
  ])
}

export function feeReceipt(records: FeeRecords): Receipt {
  const { state, isSettled } = read(records)
  // Only a charge has different titles before and after it is settled; arrears and refunds keep
  // one title throughout.
  const suffix = { charge: isSettled ? '（已结账）' : '（已提交）', makeUp: '（补交欠款）', refund: '（退费）' }[state]
  return { title: `收费单打印${suffix}`, header: 'ReceiptTitle', preview: feeRows(records), lines: feeLines(records) }
}
