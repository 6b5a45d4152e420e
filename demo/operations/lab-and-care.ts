import { entity, verbs } from '../entity'
import { sum } from '../money'
import type { Operations } from '../operation'

const templates = verbs((clinic) => clinic.consentTemplates)
const consents = verbs((clinic) => clinic.consents)

/** Lab orders, care plans, the archive of photos and documents, and consent forms. */
export const labAndCare: Operations = {
  ...entity('Outmade', (clinic) => clinic.labOrders, {
    ownOrganisation: true,
    view: ({ FinishedFactoryID }, { clinic }) => ({ FinishedFactoryMobile: clinic.dentureLabs.find(FinishedFactoryID)?.Mobile ?? '' }),
    totals: (rows) => ({ totaloutmademoney: sum(rows, ({ OutmadeMoney }) => OutmadeMoney) }),
  }),
  ...entity('OutmadeDetail', (clinic) => clinic.labOrderItems),

  ...entity('HealthPlan', (clinic) => clinic.carePlans, {
    ownOrganisation: true,
    view: ({ Status }) => ({ Status_Name: Status ? '执行中' : '停止执行' }),
  }),
  ...entity('HealthPlanInform', (clinic) => clinic.careTasks),

  ...entity('ServiceRecordImage', (clinic) => clinic.archiveFiles),

  treatementagreetemplelist: templates.List,
  treatementagreetempleinfo: templates.Info,
  treatementagreetemplenew: templates.New,
  treatementagreetempleupdate: templates.Update,
  treatementagreetempledel: templates.Delete,
  patientagreefortreatementlist: consents.List,
  patientagreefortreatementinfo: consents.Info,
  patientagreefortreatementnew: consents.New,
  patientagreefortreatementupdate: consents.Update,
  patientagreefortreatementdel: consents.Delete,
}
