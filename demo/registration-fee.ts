import { sheetState } from '../records/fee'
import type { Clinic } from './clinic'

type Registration = Clinic['registrations']['rows'][number]

/** Charges the fee of a registration: with a settled sheet, because the guest has paid at the front desk. */
export function chargeRegistration({ fees, feeItems, feePayments, services }: Clinic, registration: Registration): void {
  const { OrgID, CreateUser, Createtime, PatientID, DepartmentID, RegisterDoctorID: DoctorID, ServiceID: FeeItemID, RegisterFee: PayMoney, PayTypeSales: PayType } = registration
  if (!PayMoney) return
  const kept = { OrgID, CreateUser, Createtime }
  const { ID: FeeID } = fees.add({
    ...kept, FeeSheetType: 3, PatientID, DepartmentID, DoctorID, PayFlag: sheetState.settled, TotalFee: PayMoney, PayMoney, Checker: CreateUser, PayTime: Createtime,
  })
  const { ServiceName: FeeItem = '挂号费', Unit = '次', ServiceTypeID: FeeType = 0 } = services.find(FeeItemID) ?? {}
  feeItems.add({ ...kept, FeeID, FeeItemID, FeeItem, Unit, FeeType, UnitPrice: PayMoney, TotalFee: PayMoney, PayMoney })
  feePayments.add({ ...kept, FeeID, PayType, Money: PayMoney })
}

/** Removes the sheet of a cancelled registration. */
export function cancelRegistrationFee({ fees, feeItems, feePayments }: Clinic, { PatientID, Createtime }: Registration): void {
  const sheet = fees.rows.find((one) => one.FeeSheetType === 3 && one.PatientID === PatientID && one.Createtime === Createtime)
  if (!sheet) return
  for (const parts of [feeItems, feePayments]) parts.replace(({ FeeID }) => FeeID === sheet.ID, [])
  fees.remove(sheet.ID)
}
