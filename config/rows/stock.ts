/*
 * Supplies the purchase mark and the total for stock lists; a missing total is shown as 0.
 */
import { isOn } from '../../lib/values'
import type { ListReply } from '../list-types'
import { small } from '../row-text'
import type { Row } from '../row-types'

/** Marks goods from a purchase. */
export const fromPurchase = ({ PurchaseID }: Row) => isOn(PurchaseID) && small('【采购入库】', 'blue')

export const stockTotal = (reply: ListReply): string => `合计金额：${reply.AllTotalMoney || 0}`
