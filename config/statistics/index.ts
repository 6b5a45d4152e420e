import type { Table } from '../types'
import { CustomerStatics, PatientStatics, PredateStatics, ServiceRecordStatics } from './operational'

/** The statistics, and the lists behind their figures. */
export const statistics = {
  PatientStatics,
  ServiceRecordStatics,
  CustomerStatics,
  PredateStatics,
} satisfies Table
