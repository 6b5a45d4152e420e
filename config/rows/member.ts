/*
 * Draws the rows of a member's recharges and of the money used. Both share one layout and differ
 * only in the field that holds the amount, which shows as ￥0 if it is missing.
 */
import { dayOf } from '../../lib/dates'
import { field, line, lines } from '../row-text'
import type { DrawRow } from '../row-types'
import { elsewhere } from './organisation-line'

const movement = (money: string): DrawRow => (row, { session }) =>
  lines(line(dayOf(row.Createtime), `${field(row, 'PrepayIO_Name')} ￥${row[money] ?? 0}`), elsewhere(row, session))

export const RechargeRecord_List = movement('OriginalPrepayMoney')
export const Customer_useList_List = movement('Money')
