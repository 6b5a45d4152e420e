/*
 * Creates the ordinary guests with their visits, fee sheets, memberships and cards, and offers the
 * helpers that the other seeds use for the same records. A visit is added first, then chargeVisit
 * turns one service into a sheet, a sheet item and, if it is settled, a payment. Members start
 * with the full balance of their recharge. Their sheets are only booked by bookMembers, after
 * numberSheets has given all sheets their final numbers. Variety comes from remainders of the
 * index instead of random numbers, so each run on the same day gives the same data.
 */
import dayjs from 'dayjs'
import { dayOf } from '../../lib/dates'
import { payType } from '../../records/fee-payment'
import { addSettled, book, isCharged, memberOf, paymentsOf, pointsEarned } from '../books'
import type { Clinic } from '../clinic'

/**
 * The order matters: the index decides sex, age, source and file number, and other seeds refer to
 * these guests as patients 1 to 40.
 */
const names = [
  '张伟', '王芳', '李娜', '刘洋', '陈静', '杨帆', '黄丽', '赵磊', '吴倩', '周涛', '徐敏', '孙浩', '马超', '朱琳', '胡军', '郭婷',
  '何平', '高翔', '林峰', '罗兰', '郑凯', '梁燕', '谢飞', '宋佳', '唐亮', '许诺', '韩梅', '冯雪', '邓超群', '曹颖', '彭博', '曾莉',
  '萧然', '田甜', '董洁', '袁野', '潘晓', '欧阳若兰', "Sean O'Connor", '蒋小宝',
]

/** Guests with past, current and future visits. */
export function seedGuests(clinic: Clinic): void {
  const today = dayjs(clinic.now()).startOf('day')
  const doctors = [2, 3]

  names.forEach((PatientName, at) => {
    // Ages run from 4 to 78 years plus 20 to 319 days. The extra days keep these birthdays away
    // from today, so only the guest at index 4, exactly 36 years old, has one. Index 1 gives 21
    // years and 57 days.
    const born = today.subtract(4 + ((at * 17) % 75), 'year').subtract(20 + ((at * 37) % 300), 'day')
    clinic.patients.add({
      PatientName,
      Sex: at % 2 ? 2 : 1,
      Mobile: `1380000${String(1001 + at * 7)}`,
      // One guest has a birthday today, and some have none.
      Birthday: at % 9 === 8 ? '' : (at === 4 ? today.subtract(36, 'year') : born).format('YYYY-MM-DD'),
      DocumentCode: String(at + 1).padStart(6, '0'),
      PatientSource: at % 3,
      EditFlag: at % 9 !== 8,
      Createtime: today.subtract((names.length - at) * 3, 'day').add(10, 'hour').format('YYYY-MM-DD HH:mm:ss'),
    })
  })
  // Becomes '40', without the leading zeros of the file numbers. The organisation must exist by
  // now, or this line throws.
  clinic.organisations.find(1)!.CurrentDocumentCode = String(names.length)

  const time = (day: number, hour: number, minute = 0) =>
    today.add(day, 'day').add(hour, 'hour').add(minute, 'minute').format('YYYY-MM-DD HH:mm:ss')

  // Visits of the past weeks and of this morning, most of them with a fee sheet.
  for (let at = 0; at < 30; at++) {
    // The first four visits are today's. Then the distance grows by one or two days: index 4 gives
    // -2, 5 gives -3, 6 gives -5 and the last one, 29, gives -39.
    const day = at < 4 ? 0 : -Math.ceil((at - 3) * 1.5)
    // Steps of three spread the visits over the guests: index 2 is patient 7, index 3 is patient
    // 10. The first two go to patients 1 and 2, who also open the queue of today.
    const PatientID = at < 2 ? at + 1 : 1 + ((at * 3) % names.length)
    const DoctorID = doctors[at % 2]!
    const RecordTime = time(day, 8 + (at % 4), 40)
    const visit = clinic.visits.add({ PatientID, DoctorID, DepartmentID: 1, AidNurse1ID: 4, RecordTime, RecordType: at % 2, CreateUser: 5, Createtime: RecordTime })
    // Remainder 14 keeps to the first 14 services. Index 2 and 3 leave today's sheets unsettled in
    // two different states, and index 9 owes 100 of the 800 for service 3.
    chargeVisit(clinic, visit, { service: (at * 5) % 14, PayFlag: at === 2 ? 1 : at === 3 ? 0 : 3, owes: at === 9 ? 100 : 0, PayType: at % 4 })
  }
  for (const [at, CustomerName] of ['张伟', '陈静', '黄丽', '徐敏', '欧阳若兰'].entries()) {
    const guest = clinic.patients.rows.find(({ PatientName }) => PatientName === CustomerName)!
    // The first member joins today at midnight, before this morning's visit, so that visit still
    // counts as a member's. The others joined 20, 40, 60 and 80 days ago, and the two prepay types
    // alternate.
    const CustomerID = seedMember(clinic, guest, at % 2, { CustomerCode: `VIP000${at + 1}`, Createtime: time(-at * 20, at ? 9 : 0) })
    if (!at) continue
    // Two to eight days ago, thus after the member joined; bookMembers would skip an earlier
    // sheet.
    const Createtime = time(-at * 2, 15)
    const seen = { PatientID: guest.ID, DoctorID: 2, DepartmentID: 1, AidNurse1ID: 4, RecordTime: Createtime, RecordType: 1, CreateUser: 5, Createtime }
    chargeVisit(clinic, clinic.visits.add(seen), { service: 0, PayType: payType.prepaid })
    // Members 1 and 3 get a second visit at the same time for their card. The cards were bought 10
    // and 30 days ago, before that visit.
    if (at % 2) seedCard(clinic, clinic.visits.add({ ...seen, DepartmentID: 2 }), { CustomerID, SaleStuffID: 6, ExpiredDate: time(365 - at * 10, 0), Createtime: time(-at * 10, 0) })
  }
  clinic.followUps.add({ PatientID: 2, DoctorID: 2, FeedbackDayofPlay: dayOf(time(1, 0)), FeedbackContent: '询问术后有无肿痛' })
  clinic.patientTips.add({ PatientID: 1, TipTitle: '青霉素过敏', TipDetail: '用药前请再次确认。', CreateUser: 2 })
}

/** A member with a recharge. Their payments are booked later. */
export function seedMember(clinic: Clinic, guest: Clinic['patients']['rows'][number], type: number, { CustomerCode, Createtime }: { CustomerCode: string; Createtime: string }): number {
  const { PatientName: CustomerName, Mobile } = guest
  const { ID: PrepayTypeID, PrepayMoney, FreeMoney, Discount } = clinic.prepayTypes.rows[type]!
  // The link is written to the guest object that was passed in, so callers must pass the table's
  // own row and not a copy. The first prepay type gives a balance of 1000 + 50 = 1050.
  guest.CustomerID = clinic.members.add({
    CustomerName, Mobile, CustomerCode, PrepayType: PrepayTypeID, Discount,
    Balance: PrepayMoney + FreeMoney, PrepayMoneyTotal: PrepayMoney, SendMoneyTotal: FreeMoney, Createtime,
  }).ID
  clinic.prepaySales.add({
    CustomerID: guest.CustomerID, PrepayTypeID, PrepayMoney, OriginalPrepayMoney: PrepayMoney, FreeMoney, PrepayDiscount: Discount, StuffID: 5, PayMoneyPerson: CustomerName, Createtime,
  })
  return guest.CustomerID
}

/** A card that was used once, at this visit. */
function seedCard(clinic: Clinic, visit: Clinic['visits']['rows'][number], sold: Partial<Clinic['cards']['blank']> & { Createtime: string }): void {
  const { ID: PreferTypeID, PreferName: FeeItem, DepartmentID, PreferValue, SaleMoney } = clinic.cardTypes.rows[0]!
  // One use is already taken off: a card for 4 uses has 3 left, matching the single sheet below.
  const { ID: PreferID } = clinic.cards.add({ ...sold, DepartmentID, PreferTypeID, PreferValue, LeftValue: PreferValue - 1, SaleMoney, PayMoney: SaleMoney, IsHaveExpire: 2 })
  const { ID: ServerRecordID, PatientID, DoctorID, CreateUser, Createtime } = visit
  // Type 2 keeps this sheet out of bookMembers, which only takes types below 2.
  const sheet = { CreateUser, Createtime, FeeSheetType: 2, PatientID, PreferID, ServerRecordID, DepartmentID, DoctorID, PayMoney: SaleMoney / PreferValue }
  addSettled(clinic, sheet, { FeeItem, Unit: '次' }, payType.card)
}

interface Charge { service: number; PayFlag?: number; owes?: number; PayType?: number }

/** Creates a fee sheet with one catalogue item. */
export function chargeVisit(clinic: Clinic, visit: Clinic['visits']['rows'][number], charge: Charge): void {
  const { PayFlag = 3, owes = 0, PayType = 0 } = charge
  const service = clinic.services.rows[charge.service]!
  const { PatientID, DoctorID, DepartmentID, AidNurse1ID, Createtime } = visit
  const TotalFee = service.CommonPrice
  // With PayFlag 0 nothing is paid, whatever is owed. Otherwise a price of 800 with 100 owed gives
  // 700.
  const PayMoney = PayFlag ? TotalFee - owes : 0
  const { ID: FeeID } = clinic.fees.add({
    PatientID, DoctorID, DepartmentID, Nurse1ID: AidNurse1ID, ServerRecordID: visit.ID, PayFlag, TotalFee, PayMoney, LeftMoney: owes,
    Checker: PayFlag === 3 ? 5 : 0, PayTime: PayFlag === 3 ? Createtime : '', CreateUser: 5, Createtime,
  })
  const { ID: FeeItemID, ServiceName: FeeItem, Unit, CommonPrice: UnitPrice, ServiceTypeID: FeeType } = service
  clinic.feeItems.add({ FeeID, FeeItemID, FeeItem, FeeType, Unit, UnitPrice, TotalFee, PayMoney, LeftMoney: owes, PreferentialYesOrNo: 1, Createtime })
  // Only settled sheets get a payment, just as only they have a PayTime and a checker above.
  if (PayFlag === 3) clinic.feePayments.add({ FeeID, PayType, Money: PayMoney, Createtime })
}

/** Books the payments of members, so that their balances and points follow from their sheets. */
export function bookMembers(clinic: Clinic): void {
  for (const sheet of clinic.fees.rows.filter((one) => isCharged(one) && one.FeeSheetType < 2)) {
    const member = memberOf(clinic, sheet)
    // Both times are texts from year down to second, so comparing them as text compares the
    // moments. A sheet paid at the very moment of joining is booked, an earlier one is not.
    if (!member || member.Createtime > sheet.PayTime) continue
    sheet.GetPoints = pointsEarned(clinic, sheet, paymentsOf(clinic, sheet))
    book(clinic, sheet)
  }
}

/** Numbers the sheets in the order of their creation. */
export function numberSheets({ fees, feeItems, feePayments }: Clinic): void {
  // Sheets of the same second keep the order in which they were added, as the sort is stable.
  fees.rows.sort((one, other) => one.Createtime.localeCompare(other.Createtime))
  // The map must be complete before the first ID changes, because the items and payments still
  // hold the old numbers.
  const numbers = new Map(fees.rows.map(({ ID }, at) => [ID, at + 1]))
  for (const sheet of fees.rows) sheet.ID = numbers.get(sheet.ID)!
  // Only these two tables follow the new numbers, so any other record that refers to a sheet by ID
  // has to be made after this step.
  for (const part of [...feeItems.rows, ...feePayments.rows]) part.FeeID = numbers.get(part.FeeID)!
}
