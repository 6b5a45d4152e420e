import { entity } from '../entity'
import { sum } from '../money'
import type { Operations } from '../operation'

/** Lab orders and care plans. */
export const operations: Operations = {
  ...entity('labOrders', {
    ownOrganisation: true,
    view: ({ FinishedFactoryID }, { clinic }) => ({ FinishedFactoryMobile: clinic.dentureLabs.find(FinishedFactoryID)?.Mobile ?? '' }),
    totals: (rows) => ({ totaloutmademoney: sum(rows, ({ OutmadeMoney }) => OutmadeMoney) }),
  }),

  ...entity('carePlans', {
    ownOrganisation: true,
    view: ({ Status }) => ({ Status_Name: Status ? '执行中' : '停止执行' }),
  }),


}
