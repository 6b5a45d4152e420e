/*
 * Builds the receipts for goods handed out of stock and for purchase orders, each as printed lines
 * and as preview rows from the same records. Both put the order's data first, then a block per
 * product, then a closing block that depends on the order's status. ruled puts separators between
 * the product blocks only, so the closing block in the print brings its own.
 */
import { minuteOf } from '../../lib/dates'
import { text } from '../../lib/text'
import type { AnswerOf, RowOf } from '../catalogue/shapes'
import { packing } from '../goods'
import { isVoidOrder } from '../stock-issue'
import { withoutEmptyLines, separator, type PreviewRow, type Receipt } from './receipt'

/** Puts a separator between blocks. */
const ruled = (blocks: string[][]): string[] => blocks.flatMap((block, at) => (at ? [separator, ...block] : block))

/**
 * Missing values are treated differently in the two forms. The print drops an optional line such
 * as the note, while the preview keeps its row with an empty right side. A missing NumInFact
 * leaves nothing after 实际 in the print and shows as 0 in the preview.
 */
export function issueReceipt(order: Partial<AnswerOf<'OutStorageInfo'>>, goods: readonly Partial<RowOf<'OutStorageDetailList'>>[]): Receipt {
  // Decides on the closing block with who cancelled the issue and when, in both forms.
  const isVoid = isVoidOrder(order)
  // Gives for example 一次性手套（M/盒）, with the brackets coming from packing.
  const nameOf = (line: (typeof goods)[number]) => text`${line.ProductName}${packing(line.style, line.SaleUnit)}`
  return {
    title: '出库单打印',
    header: 'OrgnizeName',
    lines: withoutEmptyLines([
      text`领用人：${order.Receiver_Name}`,
      `登记时间：${minuteOf(order.Createtime)}`,
      text`出库类型：${order.OutputType_Name}`,
      text`出库状态：${order.OutputStatus_Name}`,
      text`出库人：${order.Outputer_Name} ${minuteOf(order.OutputTime)}`,
      order.Note && `备注：${order.Note}`,
      ' ',
      ...ruled(goods.map((line) => [nameOf(line), text`要求数量：${line.Num}，实际${line.NumInFact}`])),
      ...isVoid ? [
        separator,
        text`取消处理人：${order.ToVoider_Name}`,
        `取消时间：${minuteOf(order.ToVoidTime)}`,
        order.ToVoidNote && `取消原因：${order.ToVoidNote}`,
      ] : [],
    ]),
    preview: [
      { left: '领用人', right: order.Receiver_Name },
      { left: '登记时间', right: minuteOf(order.Createtime) },
      { left: '出库类型', right: order.OutputType_Name },
      { left: '出库状态', right: order.OutputStatus_Name },
      ...goods.flatMap((line): PreviewRow[] => [
        { left: nameOf(line), apart: true },
        { left: text`要求数量： ${line.Num}`, right: `实际数量：${line.NumInFact || 0}` },
      ]),
      { left: '出库人', right: order.Outputer_Name, apart: true },
      { left: '出库时间', right: minuteOf(order.OutputTime) },
      { left: '备注', right: order.Note },
      ...isVoid ? [
        { left: '取消处理人', right: order.ToVoider_Name, apart: true },
        { left: '取消时间', right: minuteOf(order.ToVoidTime) },
        { left: '取消原因', right: order.ToVoidNote },
      ] : [],
    ],
  }
}

export function purchaseReceipt(purchase: Partial<AnswerOf<'PurchaseInfo'>>, goods: Partial<RowOf<'PurchaseDetailList'>>[]): Receipt {
  // Buyer, time and total are shown only in this state, even if the order already has them.
  const isBought = purchase.PurchaseState === 2
  // Purchase rows name these fields ProductID_Name and saleunit, issue rows ProductName and
  // SaleUnit, so the two functions aren't interchangeable.
  const nameOf = (line: (typeof goods)[number]) => text`${line.ProductID_Name}${packing(line.style, line.saleunit)}`
  // Drops rows without a value at the right, which withoutEmptyLines can't do: a row object is
  // truthy even if its right is empty. It must not be used on rows that have only a left text.
  const filled = (rows: PreviewRow[]) => rows.filter(({ right }) => right)
  // The total goes through text in the preview because right has to be a string.
  return {
    title: '采购单打印',
    header: 'OrgnizeName',
    lines: withoutEmptyLines([
      text`状态：${purchase.PurchaseState_Name}`,
      text`计划人：${purchase.PlanPerson_Name}`,
      `计划时间：${minuteOf(purchase.Createtime)}`,
      purchase.Note && `计划备注：${purchase.Note}`,
      ' ',
      ...ruled(goods.map((line) => [nameOf(line), text`单价: ￥${line.Price}`, text`计划：${line.PlanNum}，实际${line.FactNum}`])),
      ...isBought ? [
        separator,
        text`总价：￥${purchase.TotalMoney}`,
        text`采购人：${purchase.BuyPersonName}`,
        `采购时间：${minuteOf(purchase.BuyTime)}`,
        purchase.BuyNote && `采购备注：${purchase.BuyNote}`,
      ] : [],
    ]),
    preview: [
      ...filled([
        { left: '状态', right: purchase.PurchaseState_Name },
        { left: '计划人', right: purchase.PlanPerson_Name },
        { left: '计划时间', right: minuteOf(purchase.Createtime) },
        { left: '计划备注', right: purchase.Note },
      ]),
      ...goods.flatMap((line): PreviewRow[] => [
        { left: nameOf(line), right: text`单价: ￥${line.Price}`, apart: true },
        { left: text`计划: ${line.PlanNum}${line.saleunit}`, right: text`实际: ${line.FactNum}${line.saleunit}` },
      ]),
      ...isBought ? filled([
        { left: '采购人', right: purchase.BuyPersonName, apart: true },
        { left: '采购时间', right: minuteOf(purchase.BuyTime) },
        { left: '采购备注', right: purchase.BuyNote },
        { left: '总价', right: text`${purchase.TotalMoney}` },
      ]) : [],
    ],
  }
}
