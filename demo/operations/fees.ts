import { entity, list } from '../entity'
import { sum } from '../money'
import type { Operations } from '../operation'

/** Charge sheets, their lines and what was paid on them. */
export const fees: Operations = {
  ...entity('Fee', (clinic) => clinic.fees, { ownOrganisation: true, view: ({ ID }) => ({ fid: ID }) }),

  FeeListOfLeftMoney(call) {
    const owed = call.clinic.fees.rows.filter(({ LeftMoney, PayLeftMoneySheetID }) => LeftMoney > 0 && !PayLeftMoneySheetID)
    return list(call, owed, { totals: (rows) => ({ TotalLeftMoney: sum(rows, ({ LeftMoney }) => LeftMoney) }) })
  },

  ...entity('FeeDetail', (clinic) => clinic.feeItems, {
    view({ FeeID }, { clinic }) {
      const { PatientID, DoctorID, PayTime, PayFlag, PayIO, FeeSheetType, PreferID, Checker } = clinic.fees.find(FeeID) ?? {}
      return { PatientID, DoctorID, PayTime, PayFlag, PayIO, FeeSheetType, PreferID, Checker }
    },
  }),

  ...entity('FeePay', (clinic) => clinic.feePayments),
}
