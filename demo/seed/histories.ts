/*
 * Adds a few guests with set stories for cases that the generated ones don't cover. Each gets a
 * file through `register` and visits through `come`, and chargeVisit from the guests' seed adds
 * the fee sheets. The guest with the long history also gets a membership, and a loop over the
 * table of visits then builds the details, appointment, follow-up and pictures of each visit
 * around the same IDs and times. The services are positions in the price list, so that must be
 * filled first.
 */
import dayjs from 'dayjs'
import { dayOf } from '../../lib/dates'
import type { Clinic } from '../clinic'
import { payType } from '../../records/fee-payment'
import { chargeVisit, seedMember } from './guests'
import { storeText, storeXray } from './pictures'

/** The visits of 孟晚晴: days relative to today, the service's number in the catalogue, and the tooth. */
const visits = [
  { day: -720, service: 6, Problem: '超声洁牙' },
  { day: -541, service: 8, Problem: '龈下刮治' },
  { day: -540, service: 1, Problem: '右下6充填', BottomRight: '6' },
  { day: -360, service: 6, Problem: '超声洁牙' },
  { day: -95, service: 4, Problem: '左上7根管治疗', TopLeft: '7' },
  { day: -88, service: 4, Problem: '左上7根管复诊', TopLeft: '7' },
  { day: -40, service: 10, Problem: '左上7备牙取模', TopLeft: '7' },
  { day: -33, service: 0, Problem: '左上7戴牙冠', TopLeft: '7' },
]

/**
 * Special guests: 孟晚晴 has a long history, 谭松 has arrears, 白露 has no records, and 林秀英 has two files. Their file numbers
 * are handwritten ones.
 */
export function seedHistories(clinic: Clinic): void {
  const today = dayjs(clinic.now()).startOf('day')
  const time = (day: number, hour = 10) => today.add(day, 'day').add(hour, 'hour').format('YYYY-MM-DD HH:mm:ss')
  const date = (day: number) => dayOf(time(day))

  // Fields in `more` win over the defaults, such as the sex of the second guest. The default of
  // 800 days ago lies before the earliest visit, 720 days ago.
  const register = (DocumentCode: string, PatientName: string, Mobile: string, more: Partial<Clinic['patients']['blank']> = {}, day = -800) =>
    clinic.patients.add({ DocumentCode, PatientName, Mobile, Sex: 2, CreateUser: 5, Createtime: time(day), ...more }).ID
  const come = (PatientID: number, day: number, Problem = '') => clinic.visits.add({
    PatientID, DoctorID: 2, DepartmentID: 1, AidNurse1ID: 4, RecordType: 1, RecordTime: time(day), DoctorVerifyFlag: 1, Problem, CreateUser: 5, Createtime: time(day),
  })

  register('A0001', '白露', '13700001001')

  const debtor = register('A0002', '谭松', '13700001002', { Sex: 1 })
  // Pays 500 of 800 here and 199.5 of 280 on the next sheet, so the arrears add up to 380.5.
  chargeVisit(clinic, come(debtor, -60), { service: 3, owes: 300 })
  chargeVisit(clinic, come(debtor, -32), { service: 0, owes: 80.5 })

  const first = register('A0003', '林秀英', '13700001003', {}, -400)
  chargeVisit(clinic, come(first, -400), { service: 6 })
  clinic.patientTips.add({ PatientID: first, TipTitle: '怕疼', CreateUser: 5, Createtime: time(-400) })
  // Same name but another mobile number, file and visit, so the name alone can't identify a guest.
  const second = register('A0004', '林秀英', '13900001003', {}, -45)
  chargeVisit(clinic, come(second, -45), { service: 0 })

  const PatientID = register('A0005', '孟晚晴', '13700001005', {
    Birthday: '1986-09-17', Address: '梧桐路102号6幢', PatientSource: 1, OriginalHistory: '高血压，服药控制', AllergyDrugs: '青霉素', FirstDoctor: 2,
    EditFlag: true,
  })
  // Joins at 10:00 on the day of the fourth visit, the same second as that visit's sheet, which
  // therefore still counts as a member's sheet; the three earlier ones don't. The second prepay
  // type gives a balance of 5500.
  seedMember(clinic, clinic.patients.find(PatientID)!, 1, { CustomerCode: 'VIP0101', Createtime: time(-360) })
  for (const { day, service, Problem, ...teeth } of visits) {
    const visit = come(PatientID, day, Problem)
    // Shared by all records of this visit. They are dated 11:00, one hour after the visit began
    // and just when its appointment ends.
    const of = { PatientID, ServerRecordID: visit.ID, CreateUser: 2, Createtime: time(day, 11) }
    // Only the first root canal visit, 1600, is paid from the prepaid balance.
    chargeVisit(clinic, visit, { service, PayType: day === -95 ? payType.prepaid : 2 })
    clinic.visitDetails.add({ ...of, ...teeth, DetailType: 12, ServiceDetail: Problem })
    clinic.appointments.add({
      ...of, DoctorID: 2, DepartmentID: 1, PredateStartTime: time(day), PredateEndTime: time(day, 11), PredateCotent: Problem, PredateState: 4,
    })
    clinic.followUps.add({
      ...of, DoctorID: 2, FeedbackDayofPlay: date(day + 2), FeedbackContent: '询问术后有无肿痛', FeedbackState: 1, FeedbackHandle: 2,
      FeedbackResult: '无不适', UpdateUser: 4, Updatetime: time(day + 2),
    })
    // Service 4 is the root canal treatment, so the visits 95 and 88 days ago go on to get a
    // diagnosis and an X-ray. Their dates differ, which keeps the file names apart.
    if (service !== 4) continue
    clinic.visitDetails.add({ ...of, ...teeth, DetailType: 10, ServiceDetail: '慢性牙髓炎' })
    clinic.archiveFiles.add({ ...of, FileName: storeXray(clinic, `${date(day).replaceAll('-', '')}/xray`), FileNote: '左上7根管影像' })
  }
  for (const [at, FileNote] of ['全景片', '术前口内照，正面', '术前口内照，上颌', '术前口内照，下颌'].entries()) {
    const Createtime = time(-540, 9 + at)
    // The index in the name keeps the four pictures of one day from overwriting each other. They
    // have no ServerRecordID and thus belong to the guest, not to a visit.
    clinic.archiveFiles.add({ PatientID, FileName: storeXray(clinic, `${date(-540).replaceAll('-', '')}/xray${at}`), FileNote, CreateUser: 4, Createtime })
  }
  // A document in the format of earlier versions.
  clinic.archiveFiles.add({
    PatientID, FileType: 1, FileName: `体检报告.txt|${storeText(clinic, `${date(-720).replaceAll('-', '')}/report.txt`, '血压偏高，请定期复查。')}`,
    FileNote: '客人带来的报告', CreateUser: 5, Createtime: time(-720),
  })
  clinic.patientTips.add({ PatientID, TipTitle: '青霉素过敏', TipDetail: '用药前请再次确认。', CreateUser: 2, Createtime: time(-720) })
  clinic.patientTips.add({ PatientID, TipTitle: '喜欢上午来', CreateUser: 5, Createtime: time(-95) })

  // The plan and its task carry the same due date, 20 days ahead, as in the seed of the other care
  // plans.
  const plan = clinic.carePlans.add({ PatientID, DoctorID: 2, HealthType: '洁牙及口腔检查', HealthCycle: 0, HealthPlanDate: date(20), Createtime: time(-33) })
  clinic.careTasks.add({ HealthPlanID: plan.ID, HealthPlanDate: date(20) })
}
