import type { Table } from '../types'
import { CasePatient } from './case-patient'
import { PayFee } from './pay-fee'
import { ServiceRecord } from './service-record'
import { regRecord } from './registration'

/** The patient-side business. */
export const defaultlogics = {
  CasePatient,
  PayFee,
  ServiceRecord,
  regRecord,
  ReturnRecord,
} satisfies Table
