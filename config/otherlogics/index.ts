import type { Table } from '../types'
import { Customer } from './members'

/** The other business: members, stock, messages, clinic operations. */
export const otherlogics = {
  Customer,
} satisfies Table
