import { entity, list } from '../entity'
import { sum } from '../money'
import type { Operations } from '../operation'

const accounts = entity('Customer', (clinic) => clinic.members, {
  search: ['CustomerName', 'Mobile'],
  view(_member, { clinic, orgID }) {
    const { ScoreRatioFlag, ScoreRatio } = clinic.businessSettings.rows.find(({ OrgID }) => OrgID === orgID) ?? {}
    return { ScoreRatioFlag, ScoreRatio }
  },
  filters: {
    MinPoints: ({ PointsLeft }, asked) => PointsLeft >= Number(asked),
    MaxPoints: ({ PointsLeft }, asked) => PointsLeft <= Number(asked),
  },
  usedBy: [['cards', 'CustomerID', '该会员已有优惠卡，不能删除！'], ['prepaySales', 'CustomerID', '该会员已有充值记录，不能删除！']],
})

export const members: Operations = {
  ...accounts,
  /** A guest who becomes a member is linked at once. */
  CustomerNew(call) {
    const answer = accounts.CustomerNew!(call)
    const guest = call.clinic.patients.find(call.params.PatientID)
    if (guest) guest.CustomerID = answer.ID!
    return answer
  },

  CustomerPatientList: (call) =>
    list(call, call.clinic.patients.rows.filter(({ CustomerID }) => CustomerID === Number(call.params.CustomerID))),

  ...entity('PrepaySale', (clinic) => clinic.prepaySales, {
    ownOrganisation: true,
    totals: (rows) => ({
      TotalPrepayMoney: sum(rows, ({ PrepayMoney, PrepayIO }) => (PrepayIO ? -PrepayMoney : PrepayMoney)),
      TotalFeeMoney: sum(rows, ({ FreeMoney }) => FreeMoney),
    }),
  }),

  ...entity('Prefer', (clinic) => clinic.cards, {
    ownOrganisation: true,
    view: ({ OrgID }) => ({ OrgID_ID: OrgID }),
    listed: ({ OrgID_Name }) => ({ OrgID: OrgID_Name }),
    totals: (rows) => ({ TotalPreferMoney: sum(rows, ({ PayMoney }) => PayMoney), allReturnMoney: sum(rows, ({ ReturnMoney }) => ReturnMoney) }),
  }),
}
