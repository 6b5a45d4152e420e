import { entity } from '../entity'
import type { Operations } from '../operation'

/** Appointments, the front desk's queue, visits and the calls after them. */
export const reception: Operations = {
  ...entity('Predatep', (clinic) => clinic.appointments, { ownOrganisation: true }),
  ...entity('RegisterRecord', (clinic) => clinic.registrations, { ownOrganisation: true }),
  ...entity('ServiceRecord', (clinic) => clinic.visits, { ownOrganisation: true }),
  ...entity('ServiceRecordDetail', (clinic) => clinic.visitDetails),
  ...entity('ReturnRecord', (clinic) => clinic.followUps, { ownOrganisation: true }),
}
