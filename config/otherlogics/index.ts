import type { Table } from '../types'
import { KeepAccount } from './accounts'
import { PreferType } from './cards'
import { InStorage } from './goods-receipts'
import { StopWork } from './leave'
import { Customer } from './members'
import { Message } from './messages'
import { PrepaySale } from './prepaid'
import { Purchase } from './purchases'
import { OutStorage } from './stock-issue'
import { StorageManage } from './storage'
import { SterlizeRecord } from './sterilisation'

/** The other business: members, stock, messages, clinic operations. */
export const otherlogics = {
  Customer,
  KeepAccount,
  Message,
  PrepaySale,
  PreferType,
  OutStorage,
  StorageManage,
  InStorage,
  Purchase,
  SterlizeRecord,
  StopWork,
} satisfies Table
