/*
 * Builds the standard operations on lab orders, adding the lab's mobile number to each row and the
 * sum of OutmadeMoney to lists.
 */
import { entity } from '../entity'
import { sum } from '../money'
import type { Operations } from '../operation'

/** Lab orders. */
export const operations: Operations = {
  ...entity('labOrders', {
    ownOrganisation: true,
    view: ({ FinishedFactoryID }, { clinic }) => ({ FinishedFactoryMobile: clinic.dentureLabs.find(FinishedFactoryID)?.Mobile ?? '' }),
    totals: (rows) => ({ totaloutmademoney: sum(rows, ({ OutmadeMoney }) => OutmadeMoney) }),
  }),
}
