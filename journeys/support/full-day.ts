/*
 * Fills a clinic in place with linked records of many kinds, from a guest's registration to goods
 * issued from stock. Records that others refer to are added first, because their generated IDs go
 * into the later ones. The fixed IDs, such as patient 1 or employee 4, have to exist already.
 */
import { sheetState } from '../../records/fee'
import { payType } from '../../records/fee-payment'
import { issueState } from '../../records/stock-issue'
import type { Clinic } from '../../demo/clinic'
import { dateTime } from '../../demo/clock'

/** Adds the records of a complete day. The demonstration clinic only has those of a morning. */
export function fullDay(clinic: Clinic): void {
  const now = dateTime(clinic.now())
  const guest = { PatientID: 1, DoctorID: 1, DepartmentID: 1, CreateUser: 1 }
  // Links the guest to the member who also gets the card below.
  Object.assign(clinic.patients.find(1)!, { CustomerID: 1 })

  clinic.patients.add({ PatientName: '新客人', Sex: 1, FirstDoctor: 1 })
  clinic.registrations.add({ ...guest, RegisterDoctorID: 1, RegisterNo: 9 })
  clinic.appointments.add({ ...guest, PredateStartTime: now, PredateEndTime: now, PredateCotent: '洁牙' })
  const { ID: ServerRecordID } = clinic.visits.add({ ...guest, RecordTime: now, AidNurse1ID: 4 })
  clinic.assistantPerformances.add({ ServerRecordID, UserID: 4, DoctorID: 1, PerformanceID: 1, PerformanceValue: 2, PointsFee: 2 })
  clinic.consents.add({ PatientID: 1, agreetitle: '拔牙知情同意书', agreedetail: '同意拔牙' })
  clinic.messages.add({ ObjectMobile: '13800001001', Detail: '您好', MsgType: 2, SendTime: now, CreateUser: 1 })
  clinic.cards.add({ CustomerID: 1, DepartmentID: 2, PreferTypeID: 1, PreferValue: 4, LeftValue: 4, SaleMoney: 498, PayMoney: 498, CreateUser: 1 })

  // The amounts have to agree: 80 paid and 20 left make the total of 100, the only item costs 100
  // with 80 paid, and the two payments of 40 make 80.
  const settled = { PayFlag: sheetState.settled, PayTime: now, Checker: 1, TotalFee: 100, PayMoney: 80, LeftMoney: 20, GetPoints: 8 }
  // `ServerRecordID` ties the sheet to the visit above, so both belong to the same treatment.
  const { ID: FeeID } = clinic.fees.add({ ...guest, ...settled, ServerRecordID })
  clinic.feeItems.add({ FeeID, ServerOrProduct: 1, FeeItemID: 1, FeeItem: '儿童牙刷', Num: 1, UnitPrice: 100, TotalFee: 100, PayMoney: 80 })
  for (const PayType of [payType.points, payType.prepaid]) clinic.feePayments.add({ FeeID, PayType, Money: 40, Points: 40 })

  const { ID: OutStorageID } = clinic.issues.add({ Receiver: 1, Outputer: 1, OutputStatus: issueState.issued, OutputTime: now, CreateUser: 1 })
  // Two pieces at 5 make the total of 10, and as many were issued as requested.
  clinic.issueLines.add({ OutStorageID, StockID: 1, Num: 2, NumInFact: 2, Price: 5, TotalPrice: 10 })
}
