/*
 * Builds the receipts for selling a discount card, using one, and moving money on a prepaid
 * balance. The functions turn a server answer into a `Receipt` with two versions of the same
 * content: `lines` of text and `preview` rows with a left and a right part. The two are written
 * separately and differ in wording and in some fields, so a change to one usually has to be
 * repeated in the other. Optional entries are written as `value && entry`, and `withoutEmptyLines`
 * removes those without a value.
 */
import { dayOf } from '../../lib/dates'
import { accMul, formatPrice, roundMoney } from '../../lib/money'
import { text } from '../../lib/text'
import type { AnswerOf, RowOf } from '../catalogue/shapes'
import { sheetState } from '../fee'
import { isCancelled } from '../cards'
import { cancelledText, discountMark, freeMark, movementKind } from '../prepaid'
import { guestLine, guestRow, withoutEmptyLines, separator, type PreviewRow, type Receipt } from './receipt'

/**
 * The receipt for a sold card, which also serves after its return. An intended blank line is ' '
 * rather than '', so that it isn't taken for an empty entry.
 */
export function cardSaleReceipt(card: Partial<AnswerOf<'PreferInfo'>>): Receipt {
  // A returned card gets a warning at the top and the details of the return at the end, in both
  // versions.
  const isReturned = Boolean(card.Flag)
  // Decides whether `ExpiredDate` is shown. Without the flag the date is ignored, even if it is
  // set.
  const expires = Boolean(card.IsHaveExpire)
  const sold = dayOf(card.Createtime)
  return {
    title: '优惠卡打印',
    header: 'OrgnizeName',
    lines: withoutEmptyLines([
      ...isReturned ? ['本卡已退！', separator] : [],
      text`优惠卡名称：${card.PreferTypeID_Name}`,
      `有效期：${expires ? dayOf(card.ExpiredDate) : '无'}`,
      text`售价：￥${card.SaleMoney}`,
      text`可用次数：${card.PreferValue}次`,
      text`支付：${card.PayTypeName}，￥${card.PayMoney}`,
      text`购买人：${card.CustomerName}`,
      `销售：${card.SaleStuffID_Name || ' '}${sold}`,
      card.Note && `备注：${card.Note}`,
      ' ',
      text`本卡剩余次数：${card.LeftValue}次`,
      ...isReturned ? [
        separator,
        text`退卡人：${card.Returner_Name}`,
        text`退卡金额：￥${card.ReturnMoney}`,
        `退卡时间：${dayOf(card.ReturnTime)}`,
        card.ReturnNote && `退卡原因：${card.ReturnNote}`,
      ] : [],
    ]),
    preview: withoutEmptyLines<PreviewRow>([
      isReturned && { left: '本卡已退！', tone: 'warn' },
      { left: '优惠卡名称', right: card.PreferTypeID_Name },
      { left: '有效期', right: expires ? dayOf(card.ExpiredDate) : '无有效期' },
      { left: '售价', right: text`￥${card.SaleMoney}` },
      { left: '可用次数', right: text`${card.PreferValue}次` },
      { left: '付款金额', right: text`${card.PayMoney}元` },
      card.PayTypeName && { left: '支付方式', right: card.PayTypeName },
      { left: '购买人', right: card.CustomerName },
      { left: '销售人', right: card.SaleStuffID_Name || '无' },
      { left: '销售时间', right: sold },
      card.Note && { left: '备注', right: card.Note },
      { left: '本卡剩余次数', right: text`${card.LeftValue}次`, apart: true },
      ...isReturned ? [
        { left: '退卡人', right: card.Returner_Name, apart: true },
        { left: '退卡金额', right: text`￥${card.ReturnMoney}` },
        { left: '退卡时间', right: card.ReturnTime },
        card.ReturnNote && { left: '退卡原因', right: card.ReturnNote },
      ] : [],
    ]),
  }
}

/**
 * What is needed to print the use of a card. `item` and `card` are optional, so the receipt has to
 * cope without them.
 */
interface CardUse {
  sheet: AnswerOf<'FeeInfo'>
  /** The sheet's item that used the card. */
  item?: RowOf<'FeeDetailList'>
  card?: Pick<AnswerOf<'PreferInfo'>, 'PreferTypeID_Name'>
  /** The printing user and the day, shown until the use is confirmed. */
  now: { UserName: string; today: string }
}

/**
 * The receipt for a sheet paid with a card, before or after it is settled. Its `preview` isn't
 * filtered, so the row for the note is there even if `PayNote` is empty.
 */
export function cardUseReceipt({ sheet, item, card, now }: CardUse): Receipt {
  const isSettled = sheet.PayFlag === sheetState.settled
  // A settled sheet names its recorded checker and payment time. Until then the printing user and
  // the current day stand in, so the same sheet can show another person and time once it is
  // settled.
  const [who, when] = isSettled ? [sheet.Checker_Name, sheet.PayTime] : [now.UserName, now.today]
  const price = item && formatPrice(item.UnitPrice)
  // Multiplies the formatted price, not the raw one, so that the total fits the unit price shown
  // above it: 12.5 used 2 times gives 25. Without an item it is undefined and the receipt falls
  // back to `TotalFee`. The fallback uses `??`, so a total of 0 is kept.
  const total = item && roundMoney(accMul(formatPrice(item.UnitPrice), item.Num))
  return {
    title: `优惠卡收费单打印（${isSettled ? '已结账' : '已提交'}）`,
    header: 'ReceiptTitle',
    lines: withoutEmptyLines([
      guestLine(sheet),
      ' ',
      text`${dayOf(sheet.Createtime)}  技师:${sheet.DoctorID_Name} ${sheet.DepartmentID_Name}`,
      separator,
      '优惠卡：',
      text`${card?.PreferTypeID_Name}`,
      text`使用次数：${item?.Num}次`,
      text`单价：￥${price}，合计：￥${total}`,
      separator,
      text`总计：￥${total ?? sheet.TotalFee}`,
      text`确定人：${who}`,
      text`确定时间：${when}`,
      sheet.PayNote && `备注：${sheet.PayNote}`,
    ]),
    preview: [
      guestRow(sheet),
      { left: text`${dayOf(sheet.Createtime)}\u3000技师：${sheet.DoctorID_Name} ${sheet.DepartmentID_Name}` },
      { left: text`${card?.PreferTypeID_Name}`, tone: 'strong', apart: true },
      { left: '使用次数：', right: text`${item?.Num}次` },
      { left: '单价(￥)：', right: text`${price}` },
      { left: '合计(￥)：', right: text`${total}` },
      { left: '总计(￥)', right: text`${total ?? sheet.TotalFee}`, apart: true },
      { left: '备注', right: sheet.PayNote },
      { left: '确定人', right: who },
      { left: '确定时间', right: when },
    ],
  }
}

/**
 * The receipt for a recharge, its cancellation or a refund. The title and the label of the amount
 * depend on the kind of movement.
 */
export function prepaidReceipt(movement: Partial<AnswerOf<'PrepaySaleInfo'>>): Receipt {
  // Cancellations (1) and refunds (2) both count as refunds here. A missing `PrepayIO` counts as a
  // recharge (0).
  const isRefund = (movement.PrepayIO ?? 0) > movementKind.recharge
  const isGone = isCancelled(movement)
  // Empty if nothing was given for free; 50 becomes '送￥50'.
  const free = freeMark(movement.FreeMoney)
  // `PrepayMoney` is used if there is no original amount. An original amount of 0 is kept. The
  // preview shows this value as the amount paid and `PrepayMoney` as the amount due.
  const paid = movement.OriginalPrepayMoney ?? movement.PrepayMoney
  // Controls the preview's row with the discount, the free amount and the amount due. The text
  // line with the discount and the free amount doesn't depend on it.
  const hasDiscount = Boolean(movement.PrepayDiscount)
  return {
    title: isRefund ? '预付费退费详情' : '预付费充值详情',
    header: 'OrgnizeName',
    lines: withoutEmptyLines([
      ...isGone ? [cancelledText(movement), separator] : [],
      ' ',
      text`充值类型：${movement.PrepayTypeID_Name}`,
      `充值说明：${discountMark(movement.PrepayDiscount)} ${free}`,
      text`${isRefund ? '退费金额' : '付款金额'}：￥${paid}`,
      text`支付方式：${movement.PayType}`,
      text`充值来源：${movement.PrepaySource_Name}`,
      movement.PayMoneyPerson && `付款人：${movement.PayMoneyPerson}`,
      movement.StuffID_Name && `销售人：${movement.StuffID_Name}`,
      movement.PrepayTypeOld_Name && `原会员类型：${movement.PrepayTypeOld_Name}`,
      `充值时间：${dayOf(movement.Createtime)}`,
      movement.Note && `备注：${movement.Note}`,
    ]),
    preview: withoutEmptyLines<PreviewRow>([
      isGone && { left: cancelledText(movement), tone: 'warn' },
      { left: '充值类型', right: movement.PrepayTypeID_Name || '自定义' },
      hasDiscount && { left: '充值说明', right: text`${discountMark(movement.PrepayDiscount)} ${free}(须付￥${movement.PrepayMoney})` },
      { left: isRefund ? '退费金额（元）' : '实付金额（元）', right: text`${paid}` },
      { left: '支付方式', right: movement.PayType },
      { left: '充值来源', right: movement.PrepaySource_Name },
      movement.PayMoneyPerson && { left: '付款人', right: movement.PayMoneyPerson },
      { left: '销售人', right: movement.StuffID_Name || '无' },
      movement.PrepayTypeOld_Name && { left: '原会员类型', right: movement.PrepayTypeOld_Name },
      { left: '充值时间', right: movement.Createtime },
      movement.Note && { left: '备注', right: movement.Note },
    ]),
  }
}
