import type { Table } from '../types'
import { ServiceRecordImage } from './archive-file'
import { HealthPlan } from './care-plan'
import { CasePatient } from './case-patient'
import { CasePatientRecord, InformedConsentForm_mould } from './consent'
import { ReturnRecord } from './follow-up'
import { Outmade } from './lab-orders'
import { PayFee } from './pay-fee'
import { regRecord } from './registration'
import { ServiceRecord } from './service-record'

/** The patient-side business. */
export const defaultlogics = {
  CasePatient,
  CasePatientRecord,
  HealthPlan,
  InformedConsentForm_mould,
  Outmade,
  PayFee,
  regRecord,
  ReturnRecord,
  ServiceRecord,
  ServiceRecordImage,
} satisfies Table
