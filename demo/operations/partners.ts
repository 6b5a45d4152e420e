/*
 * Builds the operations for four kinds of partner, pairing each operation name with the clinic's
 * table that holds its rows.
 */
import { entity } from '../entity'
import type { Operations } from '../operation'

export const partners: Operations = {
  ...entity('FinishedFactory', (clinic) => clinic.dentureLabs),
  ...entity('Provider', (clinic) => clinic.suppliers),
  ...entity('Manufactor', (clinic) => clinic.manufacturers),
  ...entity('CoPlatform', (clinic) => clinic.platforms),
}
