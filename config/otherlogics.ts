import { Customer } from './otherlogics/members'
import type { Table } from './types'

/** The other business: members, stock, messages, clinic operations. */
export const otherlogics: Table = {
  Customer,
}
