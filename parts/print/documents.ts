/*
 * Turns the ID of a stored record into a receipt. Each entry of `documents` requests the record
 * and what belongs to it, then hands the answers to the function that builds that receipt. Fees
 * and card uses read their sheet first, because its fields decide what else to request, and then
 * ask for the rest in parallel.
 */
import { allRows } from '../../core/all-rows'
import { ifGiven } from '../../core/ask'
import type { AskOptions, Page } from '../../core/page'
import { today } from '../../core/today'
import { signedIn } from '../../core/user'
import { catalogue, orderOf } from '../../records/catalogue'
import { sheetKind, sheetState } from '../../records/fee'
import type { PaidAmounts } from '../../records/fee-amounts'
import { cardSaleReceipt, cardUseReceipt, prepaidReceipt } from '../../records/receipts/cards'
import { feeReceipt } from '../../records/receipts/fee'
import type { Receipt, ReceiptName } from '../../records/receipts/receipt'
import { issueReceipt, purchaseReceipt } from '../../records/receipts/stock'
import { consentReceipt, registrationReceipt, visitReceipt } from '../../records/receipts/visit'
import { readOrder } from '../stock/stored-order'

type Request = Page['request']
/** Leaves out data that the server refuses. Without any answer there is no receipt, rather than half a one. */
const quietly: AskOptions = { quiet: 'refused' }

interface Given {
  /** The organisation's consent text. */
  ConsentForm?: string
  /**
   * Laid over the stored sheet while the fee is submitted but not settled.
   */
  amounts?: PaidAmounts
  /**
   * Used when the fee sheet itself names no card.
   */
  PreferID?: number
}

async function readFee(request: Request, ID: number, { amounts }: Given): Promise<Receipt> {
  const { data } = await request('FeeInfo', { ID })
  // The amounts given by the caller win over the stored ones, but only in the submitted state. In
  // other states the stored sheet counts as it is.
  const sheet = data.PayFlag === sheetState.submitted ? { ...data, ...amounts } : data
  const isRefund = sheetKind(sheet) === 'refund'
  const isSettled = sheet.PayFlag === sheetState.settled
  // A settled sheet has its own payments, while an unsettled refund shows those of the sheet it
  // refunds. For example, refund 81 of sheet 40 reads the payments of 40 until it is settled, then
  // those of 81. For other unsettled sheets this is false and no payments are requested.
  const paidFor = isSettled ? ID : isRefund && sheet.ReturnMoneySheetID
  // Items and payments are essential, so a failure there rejects the whole receipt. Visit details
  // and member are optional: they are requested only for an ID above 0, and a refusal leaves them
  // out.
  const [items, payments, details, member] = await Promise.all([
    request('FeeDetailList', { ...orderOf('FeeDetailList'), FeeID: ID }),
    paidFor ? request('FeePayList', { ...catalogue.FeePayList.data, FeeID: paidFor }) : undefined,
    sheet.ServerRecordID > 0 ? ifGiven(request('ServiceRecordDetailList', { ...orderOf('ServiceRecordDetailList'), ServerRecordID: sheet.ServerRecordID }, quietly)) : undefined,
    sheet.CustomerID > 0 ? ifGiven(request('CustomerInfo', { ID: sheet.CustomerID }, quietly)) : undefined,
  ])
  return feeReceipt({ sheet, items: items.data.items ?? [], payments: payments?.data.items, details: details?.data.items, member: member?.data })
}

async function readCardUse(request: Request, ID: number, { PreferID }: Given): Promise<Receipt> {
  const { data: sheet } = await request('FeeInfo', { ID })
  const [items, card] = await Promise.all([
    request('FeeDetailList', { ...orderOf('FeeDetailList'), FeeID: ID }),
    ifGiven(request('PreferInfo', { ID: sheet.PreferID ?? PreferID }, quietly)),
  ])
  // Only the first item of the sheet goes on the receipt. User name and date are those of the
  // moment of printing, not of the sale.
  return cardUseReceipt({ sheet, item: items.data.items?.[0], card: card?.data, now: { UserName: signedIn().UserName, today: today.value } })
}

/** The available receipts and the data that each one reads. */
export const documents: Record<ReceiptName, (request: Request, ID: number, given: Given) => Promise<Receipt>> = {
  visit: async (request, ID) => visitReceipt((await request('ServiceRecordInfo', { ID })).data),
  // The consent text isn't read here, so the caller has to supply it.
  consent: async (request, ID, { ConsentForm }) => consentReceipt((await request('ServiceRecordInfo', { ID })).data, ConsentForm),
  registration: async (request, ID) => registrationReceipt((await request('RegisterRecordInfo', { ID })).data),
  fee: readFee,
  cardUse: readCardUse,
  cardSale: async (request, ID) => cardSaleReceipt((await request('PreferInfo', { ID })).data),
  issue: async (request, ID) => {
    const { order, lines } = await readOrder(request, ID)
    return issueReceipt(order, lines)
  },
  purchase: async (request, ID) =>
    purchaseReceipt((await request('PurchaseInfo', { ID })).data, await allRows(request, 'PurchaseDetailList', { PurchaseID: ID })),
  prepaid: async (request, ID) => prepaidReceipt((await request('PrepaySaleInfo', { ID })).data),
}
