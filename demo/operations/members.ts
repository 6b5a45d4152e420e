import { entity, list } from '../entity'
import { sum } from '../money'
import type { Operations } from '../operation'

export const members: Operations = {
  ...entity('Customer', (clinic) => clinic.members, {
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
  }),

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
