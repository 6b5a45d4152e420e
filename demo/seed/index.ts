/*
 * Builds the whole demo in memory: the clinic object with its tables and settings, then its
 * records, then the control centre. Each seed function writes into the same clinic object, and
 * later ones look up rows of earlier ones by ID, name or position, so their order is part of the
 * data. All of them take the current time from `now`, which lets a caller fix the date.
 */
import { appSettings } from '../app-settings'
import { createTables, type Clinic } from '../clinic'
import { ControlCentre } from '../control-centre'
import { seedAppointments } from './appointments'
import { seedCare } from './care'
import { seedCharges } from './charges'
import { bookMembers, numberSheets, seedGuests } from './guests'
import { seedHistories } from './histories'
import { seedLabOrders } from './lab-orders'
import { seedQueue } from './queue'
import { seedStaff } from './staff'
import { seedStatistics } from './statistics'
import { seedStock } from './stock'
import { seedTexts } from './texts'
import { seedVideos } from './videos'
import { seedWork } from './work'

export { signIns, type SignIn } from './staff'

/** The clinic's name in the control centre. */
export const clinicName = '安和口腔'

/** Creates a small dental clinic with two branches, dated relative to today, and a control centre that lists it. */
export function seed(now: () => Date, log: Clinic['log'] = () => {}): { clinic: Clinic; centre: ControlCentre } {
  // The tables get a function instead of `now` itself. It reads `clinic` only when called, which
  // has to be after this statement, since the constant isn't initialised before. A `now` that is
  // replaced later takes effect too.
  const clinic: Clinic = {
    ...createTables(() => clinic.now()),
    now,
    dialect: 'numbers',
    log,
    complaints: new Set(),
    sessions: new Map(),
    checkCodes: new Map(),
    uploads: new Map(),
    dictionaryVersion: 1,
    storage: { ServerMode: 0, ServerName: 'anhe' },
    appSetup: { PersonalizedSystemName: '', IsUseWeChat: 1, WeChatOpenID: 'anhe-account' },
    queryFlag: { notesearch: 0, videosize: 50, isusertest: 0 },
  }
  const branch = { Telephone: '0510-00000000', Responsible_person: '陈思远', Note: '美好的一天，从微笑开始！' }
  clinic.organisations.add({ OrgName: '安和口腔总院', Address: '梧桐路18号', DutyFunction: 1, Register: 1, ...branch })
  clinic.organisations.add({ OrgName: '安和口腔滨江分院', Address: '滨江大道66号', OrgID: 2, ...branch })
  // Print, business and message settings exist once per organisation, so both branches must be
  // added before this loop.
  for (const { ID: OrgID, OrgName, Address, Telephone } of clinic.organisations.rows) {
    clinic.printSetups.add({ OrgID, OrgnizeName: OrgName, RecordTitle: '到店记录', ReceiptTitle: '收费收据', PrintAddress: Address, PrintTelephone: Telephone })
    clinic.businessSettings.add({ OrgID, PrepayVIPCommission: 0.01, PrefertypeCommission: 0.01, RecormmendPointFlag: 1, RecommendPoint: 50, BirthdayMessageSale: '凭此短信到店可享免费口腔检查一次。' })
    clinic.messageAccounts.add({ OrgID, MessageUser: 'anhe', MessagePassword: 'anhe_2024', balance: 1280, sign: '【安和口腔】' })
  }
  seedStaff(clinic)
  // Guests, histories and the queue all need the services, and memberships and cards need their
  // types.
  seedCharges(clinic)
  seedStock(clinic)
  seedTexts(clinic)
  // Comes before the histories so that the generated guests get the first patient numbers, which
  // the queue, appointments, care plans and lab orders use directly.
  seedGuests(clinic)
  seedHistories(clinic)
  seedQueue(clinic)
  // Guests, histories and the queue add sheets out of date order: one from 720 days ago follows
  // those of this morning. Numbering waits for all three, and booking then goes through the sheets
  // from oldest to newest.
  numberSheets(clinic)
  bookMembers(clinic)
  seedAppointments(clinic)
  seedWork(clinic)
  seedCare(clinic)
  // Finds the guest with the long history by name, so it can't run before seedHistories.
  seedLabOrders(clinic)
  seedStatistics(clinic)
  seedVideos(clinic)
  // The guest whom the form in app/mode-text always shows.
  clinic.patients.add({ ID: 222, PatientName: '许知远', Mobile: '13912345678', EditFlag: true, Createtime: '2024-05-06 10:00:00' })
  return { clinic, centre: createControlCentre() }
}

/** Removes the optional settings, so that the app's defaults apply. */
export function clearSettings(clinic: Clinic): void {
  // Drops all query flags, but of the business settings only the birthday text; commissions and
  // points stay.
  clinic.queryFlag = {}
  for (const settings of clinic.businessSettings.rows) settings.BirthdayMessageSale = ''
}

function createControlCentre(): ControlCentre {
  const centre = new ControlCentre()
  // Another clinic that a search for this one also finds, in first place.
  centre.addCustomer(`${clinicName}义齿加工中心`, 'anheyachi')
  // The code is the same as the clinic's ServerName in `seed`.
  centre.addCustomer(clinicName, 'anhe')
  centre.addCustomer('演示系统', appSettings.demonstration.customCode, 1)
  for (const place of ['东湖', '西城', '南山', '北苑', '金桥', '银河', '春晓', '秋实', '青松', '翠竹', '白云', '星光', '海棠', '芙蓉', '玉兰', '丁香', '紫荆', '木棉']) {
    // The number is the length of the list before the new entry, so the codes differ as the list
    // grows, and another entry above shifts them all.
    centre.addCustomer(`${place}口腔门诊部`, `demo${centre.customers.length}`)
  }
  return centre
}
