/*
 * Fills the clinic with sterilisation plans and records, a leave and some bookkeeping. Methods,
 * objects and account types are added before the records that name them by number.
 */
import dayjs from 'dayjs'
import type { Clinic } from '../clinic'

/** Sterilisation, leave and the book of accounts. */
export function seedWork(clinic: Clinic): void {
  const today = dayjs(clinic.now())
  // Dates are relative to the clinic's day, so the leave stays a week ahead whenever the demo
  // starts.
  const date = (days: number) => today.add(days, 'day').format('YYYY-MM-DD')

  for (const SterilizeMethod of ['高温高压灭菌', '紫外线消毒', '含氯消毒液擦拭']) clinic.sterilisationMethods.add({ SterilizeMethod })
  for (const SterilizeObject of ['手机', '检查器械', '诊室台面', '拔牙钳']) clinic.sterilisationObjects.add({ SterilizeObject })
  const { ID: SterilizeID } = clinic.sterilisationTasks.add({ PlanName: '每日器械灭菌', SterlizeMethod: 1, SterlizeCycle: '每天一次' })
  for (const SterilizeObjectID of [1, 2]) clinic.taskObjects.add({ SterilizeID, SterilizeObjectID })
  clinic.taskExecutors.add({ SterilizeID, UserID: 4 })
  // The record holds the names of the objects as text, each followed by a space, instead of their
  // numbers.
  clinic.sterilisationRecords.add({ SterlizeID: SterilizeID, SterlizePerson: 4, SterlizeObject: '手机 检查器械 ' })

  clinic.leaves.add({ UserID: 3, StartDate: date(7), EndDate: date(9), StopWorkNote: '年假', AgreePersong: 1, AgreeTime: date(-1) })

  // The flag is 1 for expenses and 0 for income.
  for (const [InComeOrExpensesFlag, KeepAccountsName] of [[1, '办公用品'], [1, '水电费'], [1, '耗材采购'], [0, '设备租金收入'], [0, '其他收入']] as const) {
    clinic.accountTypes.add({ InComeOrExpensesFlag, KeepAccountsName })
  }
  // Printing paper is booked under type 1, the office supplies added first.
  clinic.accountEntries.add({ Type: 1, DailyDate: date(0), TotalMoney: 86.5, InOrExNote: '打印纸', Operator: 5, ChargePerson: 1, CreateUser: 5 })
}
