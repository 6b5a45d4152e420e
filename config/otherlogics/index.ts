import type { Table } from '../types'
import { PreferType } from './cards'
import { InStorage } from './goods-receipts'
import { Customer } from './members'
import { Message } from './messages'
import { PrepaySale } from './prepaid'
import { Purchase } from './purchases'
import { OutStorage } from './stock-issue'
import { StorageManage } from './storage'

/** The other business: members, stock, messages, clinic operations. */
export const otherlogics = {
  Customer,
  Message,
  PrepaySale,
  PreferType,
  OutStorage,
  StorageManage,
  InStorage,
  Purchase,
} satisfies Table
