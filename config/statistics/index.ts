import type { Table } from '../types'
import { ItemFeeStatics, OverallFeeStatics } from './charges'
import { CustomerStatics, PatientStatics, PredateStatics, ServiceRecordStatics } from './operational'
import { RelatedFeeStatics } from './related'
import { AchievementStatics, NursePerformanceStatics } from './staff'
import { StorageStatics } from './storage'

/** The statistics, and the lists behind their figures. */
export const statistics = {
  PatientStatics,
  ServiceRecordStatics,
  CustomerStatics,
  PredateStatics,
  StorageStatics,
  OverallFeeStatics,
  ItemFeeStatics,
  AchievementStatics,
  NursePerformanceStatics,
  RelatedFeeStatics,
} satisfies Table
