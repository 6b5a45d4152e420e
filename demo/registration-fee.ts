import { addSettled } from './books'
import type { Clinic } from './clinic'

type Registration = Clinic['registrations']['rows'][number]

/** Charges the fee of a registration: with a settled sheet, because the guest has paid at the front desk. */
export function chargeRegistration(clinic: Clinic, registration: Registration): void {
  const { OrgID, CreateUser, Createtime, PatientID, DepartmentID, RegisterDoctorID: DoctorID, ServiceID: FeeItemID, RegisterFee: PayMoney } = registration
  if (!PayMoney) return
  const { ServiceName: FeeItem = '挂号费', Unit = '次', ServiceTypeID: FeeType = 0 } = clinic.services.find(FeeItemID) ?? {}
  const sheet = { OrgID, CreateUser, Createtime, FeeSheetType: 3, PatientID, DepartmentID, DoctorID, PayMoney }
  addSettled(clinic, sheet, { FeeItemID, FeeItem, Unit, FeeType }, registration.PayTypeSales)
}

/** Removes the sheet of a cancelled registration. */
export function cancelRegistrationFee({ fees, feeItems, feePayments }: Clinic, { OrgID, PatientID, Createtime }: Registration): void {
  const sheet = fees.rows.find((one) =>
    one.FeeSheetType === 3 && one.OrgID === OrgID && one.PatientID === PatientID && one.Createtime === Createtime)
  if (!sheet) return
  for (const parts of [feeItems, feePayments]) parts.replace(({ FeeID }) => FeeID === sheet.ID, [])
  fees.remove(sheet.ID)
}
