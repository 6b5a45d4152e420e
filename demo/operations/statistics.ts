import { counts } from '../counting'
import type { Operations } from '../operation'

export const operations: Operations = {
  PatientStatics: counts('patients'),
  ServiceRecordStatics: counts('visits'),
  CustomerStatics: counts('members'),
  PredateStatics: counts('appointments'),
}
