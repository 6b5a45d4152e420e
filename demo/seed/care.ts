import dayjs from 'dayjs'
import type { Clinic } from '../clinic'

/** Care plans in all states: due today, overdue, completed and stopped. */
export function seedCare({ carePlans, careTasks, now }: Clinic): void {
  const today = dayjs(now()).startOf('day')
  const date = (days: number) => today.add(days, 'day').format('YYYY-MM-DD')
  const time = (days: number) => `${date(days)} 10:00:00`

  /** A plan with its next due date in `due` days, and the result of the previous one if there was one. */
  function plan(due: number, more: Partial<typeof carePlans.blank>, round: Partial<typeof careTasks.blank> = {}, before?: Partial<typeof careTasks.blank>) {
    const { ID: HealthPlanID } = carePlans.add({ DoctorID: 2, CreateUser: 2, HealthPlanDate: date(due), Createtime: time(-200), ...more })
    if (before) {
      careTasks.add({ HealthPlanID, HealthPlanDate: date(-5), NoticeStatus: 3, UpdateUser: 4, Updatetime: time(-6), Createtime: time(-6), ...before })
    }
    if (more.Status !== 0) careTasks.add({ HealthPlanID, HealthPlanDate: date(due), Createtime: time(-1), ...round })
  }
  plan(0, { PatientID: 3, HealthType: '洁牙及口腔检查', HealthCycle: 1 })
  plan(0, { PatientID: 5, HealthType: '牙周维护：龈下刮治后的复查与冲洗', HealthCycle: 9, CustomizeCyle: 45, Note: '上午联系' }, { NoticeStatus: 2, UpdateUser: 5, Updatetime: time(-1) })
  plan(-9, { PatientID: 7, HealthType: '儿童涂氟', HealthCycle: 2, DoctorID: 3 }, { NoticeStatus: 1, InformWay: 1, UpdateUser: 5, Updatetime: time(-9) })
  plan(175, { PatientID: 9, HealthType: '种植体维护', HealthCycle: 1 }, {}, { PatientFeedback: '下周二上午可以来' })
  plan(-5, { PatientID: 11, HealthType: '洁牙', HealthCycle: 0, Status: 0 }, {}, { FeedbackHandle: 2, InformWay: 1, PatientFeedback: '搬到外地了' })
}
