/*
 * Creates one lab order for each of several states, with dates relative to today, and three
 * consent forms. The inner `order` function adds the order first and then its items, which carry
 * the ID of the new order. Patients are given by number, except for one who is looked up by name
 * and must have been added before.
 */
import dayjs from 'dayjs'
import type { Clinic } from '../clinic'

/** Lab orders in all states, and templates of consent forms. */
export function seedLabOrders({ labOrders, labOrderItems, consentTemplates, patients, now }: Clinic): void {
  const today = dayjs(now()).startOf('day')
  const date = (days: number) => today.add(days, 'day').format('YYYY-MM-DD')
  const time = (days: number) => `${date(days)} 00:00:00`

  type Item = Partial<typeof labOrderItems.blank>
  function order(days: number, more: Partial<Clinic['labOrders']['rows'][number]>, ...items: Item[]) {
    const Createtime = time(days)
    // The planned date is ten days after the order unless `more` sets another: the order of nine
    // days ago is due tomorrow, while the oldest one names its own date, 33 days ago.
    const { ID: OutMadeID } = labOrders.add({ DoctorID: 2, CreateUser: 2, FinishedFactoryID: 1, PlanWearToothDate: date(days + 10), Updatetime: Createtime, Createtime, ...more })
    // One tooth is the default. Items for two teeth, such as '56', have to set ToothNum to 2
    // themselves, as it isn't derived from the position.
    for (const item of items) labOrderItems.add({ OutMadeID, CreateUser: 2, Createtime, ToothNum: 1, ...item })
  }
  const crown = { ToothMadeDetail: '全瓷单冠', OutMadeMaterial: '氧化锆', ToothColor: 'A2' }

  // The dates follow the guest's visits: sent on the day of the impression 40 days ago, back after
  // five days and fitted at the visit 33 days ago.
  order(-40, {
    PatientID: patients.rows.find(({ PatientName }) => PatientName === '孟晚晴')?.ID, OutmadeName: 'JG-1018', OutmadeState: 5, StateUser: 2, OutmadeMoney: 600,
    PlanWearToothDate: date(-33), sendTime: time(-40), backTime: time(-35), trueSwearTime: time(-33), Updatetime: time(-33),
  }, { ...crown, TopLeft: '7' })
  order(-9, { PatientID: 3, OutmadeName: 'JG-1163', OutmadeState: 2, StateUser: 5, sendTime: time(-8), backTime: time(-1) }, { ...crown, TopRight: '6' }, { ...crown, BottomLeft: '56', ToothNum: 2 })
  order(-6, { PatientID: 7, OutmadeType: 1, FinishedFactoryID: 2, OutmadeState: 6, StateUser: 2, StateTime: time(-2), OutmadeStateNote: '客人改做种植' }, { ToothMadeDetail: '隐形义齿', BottomRight: '5' })
  order(0, { PatientID: 5, OutmadeType: 2, DoctorID: 3, CreateUser: 3, OutmadeName: 'JG-1190', OutmadeState: 1, StateUser: 3, sendTime: time(0), OutmadeMoney: 1800 }, { ToothMadeDetail: '种植基台冠', OutMadeMaterial: '钛/氧化锆', ToothColor: 'A3', BottomRight: '67', ToothNum: 2 })
  // An order without items, whose state is left to the table's default.
  order(0, { PatientID: 9 })

  // The text is plain, with \n between the points and an empty line before the closing statement.
  consentTemplates.add({
    agreetitle: '拔牙知情同意书',
    agreedetail: '一、拔牙前请如实告知全身疾病、药物过敏及近期用药情况。\n二、术中可能出现断根、邻牙松动、出血等情况，医生将视情况处理。\n三、术后24小时内不刷牙、不漱口，两小时后可进温凉软食。\n四、术后如持续出血、肿痛加重或发热，请及时复诊。\n\n本人已了解以上内容，同意接受治疗。',
  })
  consentTemplates.add({
    agreetitle: '根管治疗知情同意书',
    agreedetail: '一、根管治疗通常需要多次就诊，请按预约时间复诊。\n二、治疗期间及治疗后数日内可能有轻度不适或咬合痛。\n三、根管钙化、弯曲时可能无法完全疏通，存在器械分离的可能。\n四、治疗后牙体变脆，建议及时进行冠修复。\n\n本人已了解以上内容，同意接受治疗。',
  })
  consentTemplates.add({
    agreetitle: '种植牙手术知情同意书',
    agreedetail: '一、种植手术需要足够的骨量，必要时须先行植骨。\n二、吸烟、糖尿病等会提高种植体脱落的风险。\n三、种植体愈合期约三至六个月，期间请按时复查。\n\n本人已了解以上内容，同意接受手术。',
  })
}
