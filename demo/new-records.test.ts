/*
 * Checks that a new record is neither duplicated nor wrongly reported when a request or its reply
 * gets lost. The tests work on a fresh clinic and a phone connected to it: newRecord of an opened
 * page can request the list of earlier records at once, and returns the function, usually called
 * make, that saves. Faults set on the phone lose, refuse or hold chosen requests, while phone.ask
 * reaches the clinic past them. make then resolves with the ID of the record or rejects with
 * Handled. The outcome is judged by the rows in the clinic, the toasts and the questions asked
 * through the mocked present.
 */
import { showToast, type ToastOptions } from 'vant'
import { beforeEach, expect, test, vi } from 'vitest'
import { usePage } from '../core/page'
import { changeUser } from '../core/user'
import { recordOf } from '../core/arrival'
import { present } from '../platform/overlay'
import { Handled } from '../platform/handled'
import type { OperationName, Params } from '../records/catalogue'
import { makeUpSheet } from '../records/fee-moves'
import { ownersIn } from '../records/new-record'
import { partsOf } from '../records/table'
import type { Clinic, TableName } from './clinic'
import { throwComplaints } from './known'
import { phoneIn } from './phone'
import { serverTables } from './tables'
import { testClinic } from './testing'

// Vitest moves vi.mock calls above the imports, so the modules under test already load with these
// mocks.
vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('vant', () => ({ showToast: vi.fn(), closeToast: vi.fn() }))
// Only present is replaced; the spread keeps the module's other exports real. A test that expects
// a question has to set its answer first, because the bare mock returns undefined.
vi.mock('../platform/overlay', async (real) => ({ ...await real<object>(), present: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

let clinic: Clinic
let phone: ReturnType<typeof phoneIn>
beforeEach(() => {
  vi.clearAllMocks()
  // clearAllMocks forgets calls but keeps implementations, so an answer set by answers() could
  // otherwise carry over into the next test.
  vi.mocked(present).mockReset()
  // Some tests fix Date with vi.setSystemTime; this gives the real clock back.
  vi.useRealTimers()
  clinic = testClinic()
  phone = phoneIn(clinic)
})

const time = { PredateStartTime: '2026-03-05 18:00:00', PredateEndTime: '2026-03-05 18:30:00' }
/**
 * After a lost reply, each entry must be found again without a question to the user. Amounts are
 * text in some entries ('900') and numbers in others (RegisterFee 10), and FeeNew and
 * PrepaySaleNew appear with several kinds of content.
 */
const made: [operation: OperationName, table: TableName, sent: Params][] = [
  ['PatientNew', 'patients', { PatientName: '周敏', Mobile: '13900000000', Sex: '1', IsCheckRepeat: 0, DocumentCode: '' }],
  ['PatientTipsNew', 'patientTips', { PatientID: 3, TipTitle: '提醒', TipDetail: '怕疼' }],
  ['PredatepNew', 'appointments', { ...time, PatientID: 5, PatientName: '陈静', DoctorID: 2, DepartmentID: 0, PredateType: 0, Note: '' }],
  ['RegisterRecordNew', 'registrations', { PatientID: 3, RegisterDoctorID: 3, RegisterFee: 10, PayTypeSales: '0', OrgID: 1 }],
  ['ServiceRecordNew', 'visits', { PatientID: 3, DoctorID: 3, RecordTime: '2026-03-04 10:00' }],
  ['ServiceRecordDetailNew', 'visitDetails', { ServerRecordID: 1, DetailType: 1, ServiceDetail: '龋齿\n两颗', ChildFlag: 0 }],
  ['ReturnRecordNew', 'followUps', { PatientID: 3, DoctorID: 3, FeedbackContent: '复诊', FeedbackDayofPlay: '2026-03-05' }],
  ['FeeNew', 'fees', { PatientID: 3, DoctorID: 3, FeeSheetType: 1, PayIO: 0, Createtime: '2026-03-04 09:30', CreateUser: 1 }],
  ['FeeNew', 'fees', { PatientID: 3, DoctorID: 3, FeeSheetType: 0, ServerRecordID: 0, PayIO: 0, Createtime: '2026-03-04 09:30', CreateUser: 1 }],
  ['FeeNew', 'fees', { PatientID: 5, DoctorID: 3, DepartmentID: 0, FeeSheetType: 2, PreferID: 1, PayIO: 0, Createtime: '2026-03-04 09:30', CreateUser: 1 }],
  ['CustomerNew', 'members', { PatientID: 3, CustomerName: '李娜', Mobile: '13800001003', Sex: 2 }],
  ['PrepaySaleNew', 'prepaySales', { CustomerID: 1, PrepayIO: 0, PrepayMoney: '100', FreeMoney: 20, PayType: 2, Discount: 1 }],
  ['PrepaySaleNew', 'prepaySales', { CustomerID: 1, PrepayIO: 0, PrepayTypeID: 1, PrepayMoney: '900', FreeMoney: 50, PayType: 2, Discount: 0.95 }],
  ['PreferNew', 'cards', { CustomerID: 1, DepartmentID: 2, PreferTypeID: 1, PayMoney: '500', PayType: 2, OrgID: '1' }],
  ['DepartmentNew', 'departments', { DepartmentName: '美白' }],
  ['ThesaurusNew', 'phrases', { CaseFlow: 1, ThesaurusName: '牙龈出血', DepartmentID: 1 }],
  ['ThesaurusSampleNew', 'templateRows', { DepartmentID: 1, NameOrDetail: '洁牙', SampleDetail: '[]' }],
  ['WorkstationNew', 'workstations', { OrgID: 1, WorkstationName: '五号椅' }],
  ['MessageRecordNew', 'messages', { ObjectMobile: '13800001003', Detail: '生日快乐', MsgType: 2 }],
  ['FinishedFactoryNew', 'dentureLabs', { FinishedFactoryName: '新义齿厂' }],
  ['UserNew', 'users', { UserName: '周敏', LoginName: 'zhoumin', PasswordSalt: '123456', Mobile: '13900000000', HasMobile: 1 }],
  ['OutStorageNew', 'issues', { Receiver: 1, OutputType: 0, OutputStatus: 0, OutStorageDetail: '[{"StockID":1,"Num":2}]' }],
]

test.each(made)('%s creates its record once, even if the reply is lost or the request arrives late', async (operation, table, sent) => {
  const { rows } = clinic[table]
  // Owners that sent doesn't have are passed as undefined; the DepartmentNew entry, for example,
  // has neither.
  const make = phone.openPage(usePage).newRecord(operation, ownersIn({ PatientID: sent.PatientID, ServerRecordID: sent.ServerRecordID }))
  const before = rows.length
  // Two failures that leave nothing behind: a refusal shows the server's own words, a request that
  // never arrives shows the app's. The row count stays at before, and the same make can be used
  // again.
  phone.faults.refuse(operation, '002', '系统繁忙')
  await expect(make(sent)).rejects.toThrow(Handled)
  phone.faults.clear()
  phone.faults.unreachable(operation)
  await expect(make(sent)).rejects.toThrow(Handled)
  expect([rows.length, toasts()]).toEqual([before, ['系统繁忙', '网络中断，刚才的操作没有成功，请重试']])
  phone.faults.clear()
  // ask goes directly to the clinic and so plays the request that was thought lost and now
  // arrives. The next make must return this ID instead of creating a second record.
  const { ID } = phone.ask(operation, sent)
  expect(await make(sent)).toEqual({ ID })

  // Takes the late record away again, so the count is back at before. The following save is stored
  // although its reply is lost, which gives before + 1; an extra row from either save would break
  // that sum.
  rows.pop()
  phone.faults.loseAnswer(operation)
  expect(await make(sent)).toEqual({ ID: rows.at(-1)!.ID })
  expect([rows.length, vi.mocked(present).mock.calls]).toEqual([before + 1, []])
  throwComplaints(clinic)
})

test.each<[operation: OperationName, table: TableName, sent: Params]>([
  ['MessageSettingNew', 'messageAccounts', { MessageUser: 'anhe', MessagePassword: 'secret' }],
  ['PrintSetupNew', 'printSetups', { OrgnizeName: '安和口腔', ReceiptStyle: 1 }],
])("after a lost reply, %s finds the organisation's only record without a list", async (operation, table, sent) => {
  // With the table emptied, the first row can only be the record that this save creates.
  clinic[table].rows.length = 0
  phone.faults.loseAnswer(operation)
  expect(await phone.openPage(usePage).newRecord(operation)(sent)).toEqual({ ID: clinic[table].rows[0]!.ID })
  expect(present).not.toHaveBeenCalled()
  throwComplaints(clinic)
})

// Compares the lists that the app would use with the operations of the server tables. An operation
// name is stem plus verb, partsOf takes it apart again, and a list that the server lacks appears
// by name in the array that should be empty.
test('every record that can be created has a list in which the app can look for it', () => {
  const tables = Object.values(serverTables)
  const operations = tables.flatMap(({ stem, verbs }) => verbs.map((verb) => stem + verb as OperationName))
  const lists = operations.filter((name) => partsOf(name).verb === 'New').map((name) => recordOf(name).list)
  expect(lists.filter((name) => !operations.includes(name))).toEqual([])
})

/** The question that the user is asked, and their answer. */
function answers(index: 0 | 1) {
  // The answer holds for later questions too, until answers is called again or the mock is reset.
  // The returned function reads the calls when it runs, so call it after the save; questions from
  // earlier in the same test are included.
  const asked = vi.mocked(present).mockResolvedValue({ index })
  return () => asked.mock.calls.map(([, props]) => (props as { message: string }).message)
}

/**
 * The last item is what the question must contain: names instead of IDs, and the amount with its
 * payment type, so that the user can recognise the record. The RegisterRecordNew entry in made,
 * with PayTypeSales '0', needs no question, whereas the number 2 here leads to one.
 */
const doubtful: [what: string, operation: OperationName, table: TableName, sent: Params, words: RegExp][] = [
  ['a registration with its payment type as a text', 'RegisterRecordNew', 'registrations', { PatientID: 3, RegisterDoctorID: 3, RegisterFee: 10, PayTypeSales: 2 }, /李娜.*李明轩.*￥10 微信/],
  ['a role that inherits rights', 'RoleNew', 'roles', { RoleName: '学徒', InheritID: 4 }, /学徒/],
  ['a video whose file has another name', 'VideoNew', 'videos', { VideoClass: '种植', VideoName: '术后须知', FileName: 'a.mp4', FileSize: 5 }, /种植 术后须知/],
]
test.each(doubtful)('after a lost reply, the user is asked whether %s is theirs', async (_what, operation, table, sent, words) => {
  const before = clinic[table].rows.length
  phone.faults.loseAnswer(operation)
  // Index 1 accepts the record as the user's own, so make resolves with its ID.
  const asked = answers(1)
  expect(await phone.openPage(usePage).newRecord(operation)(sent)).toEqual({ ID: clinic[table].rows.at(-1)!.ID })
  expect(asked()).toEqual([expect.stringMatching(words)])
  // The record belongs to a colleague with the same account, so the user's own doesn't exist yet.
  answers(0)
  // The fault is still set, so this save is stored and loses its reply like the first. With answer
  // 0 the call rejects although the row exists, which makes before + 2 rows in all.
  await expect(phone.openPage(usePage).newRecord(operation)(sent)).rejects.toThrow(Handled)
  expect(clinic[table].rows).toHaveLength(before + 2)
})

const recharge = { CustomerID: 1, PrepayIO: 0, PrepayMoney: 1000, PayType: 2, Discount: 1, Createtime: '2026-01-05 12:00:00' }
test.each<[operation: OperationName, table: TableName, sent: Params, later: Params]>([
  ['PrepaySaleNew', 'prepaySales', recharge, { CustomerID: 1 }],
  ['OutStorageNew', 'issues', { Receiver: 1, OutputType: 0, OutStorageDetail: '[{"StockID":1,"Num":2}]', Createtime: '2026-01-05 12:00:00' }, {}],
  ['PredatepNew', 'appointments', { ...time, PatientID: 5, DoctorID: 2 }, { PredateStartTime: '2026-04-01 09:00:00' }],
])('after a lost reply, %s finds its record behind a hundred later ones', async (operation, table, sent, later) => {
  // These rows exist before the save but carry later times, so in a list with the newest first the
  // wanted record comes after all 120. The added appointments, for example, start on 2026-04-01,
  // the one sent on 2026-03-05.
  for (let at = 0; at < 120; at++) clinic[table].add(later)
  phone.faults.loseAnswer(operation)
  expect(await phone.openPage(usePage).newRecord(operation, { CustomerID: sent.CustomerID })(sent)).toEqual({ ID: clinic[table].rows.at(-1)!.ID })
})

test('after a lost reply, a recharge is found even if the server has changed its time', async () => {
  // Replaces the phone from beforeEach by one of another user on the same clinic.
  phone = phoneIn(clinic, 'reception')
  phone.faults.loseAnswer('PrepaySaleNew')
  expect(await phone.openPage(usePage).newRecord('PrepaySaleNew')(recharge)).toEqual({ ID: clinic.prepaySales.rows.at(-1)!.ID })
  // Confirms the premise: the stored time differs from the one sent, so the record can't have been
  // found by an equal Createtime.
  expect(clinic.prepaySales.rows.at(-1)!.Createtime).not.toBe(recharge.Createtime)
})

test('after a lost reply, an expense for a colleague is found by a user who sees only their own', async () => {
  phone = phoneIn(clinic, 'reception')
  phone.faults.loseAnswer('KeepAccountsNew')
  const sent = { InComeOrExpensesFlag: 1, Type: 1, TotalMoney: '12.50', Operator: 2, DailyDate: '2026-03-04' }
  expect(await phone.openPage(usePage).newRecord('KeepAccountsNew')(sent)).toEqual({ ID: clinic.accountEntries.rows.at(-1)!.ID })
})

test("after a lost reply, a user who can't read the list is told to check, and can send again", async () => {
  // Set before the form opens, because newRecord asks for the list right away and that request
  // must be refused as well.
  phone.faults.refuse('PatientTipsList', '002', '您无权限进行此操作！')
  const make = phone.openPage(usePage).newRecord('PatientTipsNew', { PatientID: 3 })
  phone.faults.loseAnswer('PatientTipsNew')
  await expect(make(memo)).rejects.toThrow(Handled)
  // The refusal of the list isn't shown to the user; the only message says that the save may have
  // succeeded.
  expect([toasts(), vi.mocked(present).mock.calls]).toEqual([['刚才的操作可能已经成功，请核对后再继续'], []])
  phone.faults.clear()
  // The user has been told to check, so a further save is sent although the first memo exists, and
  // the clinic then holds two.
  await make(memo)
  expect(memos()).toBe(2)
})

test("a save doesn't wait for the list of earlier records; after a lost reply the user is asked", async () => {
  // The app and the clinic must agree on the day: without the list from the opening, the date of a
  // record helps to tell old from new, as in the next test.
  vi.setSystemTime(clinic.now())
  // Holds back one request, the list from the opening. The list request after the lost reply gets
  // through, and calling look releases the held one at the end.
  const look = phone.faults.hold('PatientTipsList', 1)
  phone.faults.loseAnswer('PatientTipsNew')
  const asked = answers(1)
  const { ID } = await phone.openPage(usePage).newRecord('PatientTipsNew', { PatientID: 3 })(memo)
  look()
  expect([ID, asked()]).toEqual([clinic.patientTips.rows.at(-1)!.ID, [expect.stringContaining('提醒 怕疼')]])
})

test("on a connection that has been dead since the form opened, no record of another day is taken for the user's new one", async () => {
  vi.setSystemTime(clinic.now())
  phone.ask('PatientTipsNew', memo)
  // An equal memo, but of an earlier day. The list at the opening fails, so the app hasn't seen
  // this memo as an earlier record; its date has to rule it out, and the second try creates the
  // second memo.
  clinic.patientTips.rows.at(-1)!.Createtime = '2026-03-01 09:00:00'
  phone.faults.unreachable('all')
  const make = phone.openPage(usePage).newRecord('PatientTipsNew', { PatientID: 3 })
  await expect(make(memo)).rejects.toThrow(Handled)
  phone.faults.clear()
  await make(memo)
  expect([memos(), vi.mocked(present).mock.calls]).toEqual([2, []])
})

/**
 * Tests further up use this too. That works because their callbacks run only after the whole
 * module has been evaluated; a test.each table above this line couldn't refer to it directly.
 */
const memo = { PatientID: 3, TipTitle: '提醒', TipDetail: '怕疼' }
/**
 * The clinic starts without such a memo, so the count covers just those that the test has created.
 */
const memos = () => clinic.patientTips.rows.filter(({ TipDetail }) => TipDetail === memo.TipDetail).length
const toasts = () => vi.mocked(showToast).mock.calls.map(([options]) => (options as ToastOptions).message)

test('a save that gets its reply sends no further requests', async () => {
  const make = phone.openPage(usePage).newRecord('PatientTipsNew', { PatientID: 3 })
  // Waits for the list from the opening, which hold could otherwise stop too. A later look at the
  // list would appear as a third request.
  await vi.waitFor(() => expect(phone.requests).toHaveLength(1))
  phone.faults.hold('PatientTipsList')
  await make(memo)
  expect(phone.requests).toEqual(['PatientTipsList', 'PatientTipsNew'])
})

test('after an error status the app looks for the record, too, and the message tells of no lost connection', async () => {
  // Taken before the stub is installed; calling the global fetch inside the stub would call the
  // stub itself.
  const line = globalThis.fetch
  // With isLate, the save reaches the clinic and only its reply is replaced by the 504; without
  // it, the save never gets there. Other requests, such as the list, pass unchanged in both cases.
  const answerWithError = (isLate: boolean) => vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    const isSave = /PatientTips(New|Update)$/.test(address)
    const reply = isSave && !isLate ? undefined : await line(address, init)
    return isSave ? new Response('<html>', { status: 504 }) : reply
  })
  const { newRecord, request } = phone.openPage(usePage)
  const make = newRecord('PatientTipsNew', { PatientID: 3 })
  answerWithError(true)
  expect(await make(memo)).toEqual({ ID: clinic.patientTips.rows.at(-1)!.ID })
  answerWithError(false)
  await expect(make(memo)).rejects.toThrow(Handled)
  await expect(request('PatientTipsUpdate', { ID: 1, ...memo })).rejects.toThrow(Handled)
  // The first save counts as successful, since its memo was found, and shows no message. The two
  // requests that never arrived add no memo and leave a single toast.
  expect([memos(), toasts()]).toEqual([1, ['遇到错误,请稍后再试']])
})

test.each([
  ["the user's own record of a minute ago", () => phone.ask('PatientTipsNew', memo), undefined],
  ["a colleague's record of the same moment", undefined, () => clinic.patientTips.add({ ...memo, CreateUser: 2 })],
])("%s isn't taken for one that never arrived", async (_whose, before, meanwhile) => {
  // The user's own earlier memo is there before the form opens, so the list from the opening
  // contains it.
  before?.()
  const make = phone.openPage(usePage).newRecord('PatientTipsNew', { PatientID: 3 })
  // The list has to be requested before meanwhile runs. Otherwise the colleague's memo could count
  // as an earlier record, and the test wouldn't show that its CreateUser rules it out.
  await vi.waitFor(() => expect(phone.requests).toHaveLength(1))
  phone.faults.unreachable('PatientTipsNew')
  meanwhile?.()
  await expect(make(memo)).rejects.toThrow(Handled)
  expect(toasts()).toEqual(['网络中断，刚才的操作没有成功，请重试'])
  phone.faults.clear()
  await make(memo)
  expect(memos()).toBe(2)
})

test.each<[string, OperationName, TableName, sent: Params, other: Params]>([
  ['another member', 'PrepaySaleNew', 'prepaySales', { CustomerID: 1, PrepayIO: 0, PrepayMoney: 100, FreeMoney: 0, PayType: 2 }, { CustomerID: 2 }],
  ['the same member with another payment type', 'PrepaySaleNew', 'prepaySales', { CustomerID: 1, PrepayIO: 0, PrepayMoney: 100, FreeMoney: 0, PayType: 2 }, { PayType: 0 }],
  ['the same task with another note', 'SterlizeRecordNew', 'sterilisationRecords', { SterlizeID: 1, SterlizePerson: 1, SterlizeObject: '手机', Note: '补做' }, { Note: '' }],
  ['the same person with other goods', 'OutStorageNew', 'issues', { Receiver: 1, OutputType: 0, OutStorageDetail: '[{"StockID":1,"Num":2}]' }, { OutStorageDetail: '[{"StockID":2,"Num":2}]' }],
])("a similar record for %s isn't taken for the one that never arrived", async (_whose, operation, table, sent, other) => {
  const make = phone.openPage(usePage).newRecord(operation)
  await vi.waitFor(() => expect(phone.requests).toHaveLength(1))
  phone.faults.unreachable(operation)
  // ask gets through despite the fault. Its record comes from the same phone after the form has
  // opened, and differs from sent only in the fields of other.
  phone.ask(operation, { ...sent, ...other })
  // This count already includes the similar record, so one more row at the end means that the
  // second try was really sent.
  const there = clinic[table].rows.length
  await expect(make(sent)).rejects.toThrow(Handled)
  phone.faults.clear()
  await make(sent)
  expect(clinic[table].rows).toHaveLength(there + 1)
})

// How a record is cancelled depends on its table: a recharge by a second sale that names it in
// ReturnPrepayID, the others by a changed field of the record itself.
test.each<[operation: OperationName, table: TableName, sent: Params, cancel: (ID: number) => unknown]>([
  ['PrepaySaleNew', 'prepaySales', recharge, (ReturnPrepayID) => phone.ask('PrepaySaleNew', { CustomerID: 1, PrepayIO: 1, ReturnPrepayID })],
  ['PreferNew', 'cards', { CustomerID: 1, DepartmentID: 2, PreferTypeID: 1, PayMoney: '500', PayType: 2 }, (ID) => Object.assign(clinic.cards.find(ID)!, { Flag: 1 })],
  ['PredatepNew', 'appointments', { ...time, PatientID: 5, DoctorID: 2 }, (ID) => phone.ask('PredatepUpdate', { ID, PredateState: 6 })],
  ['InStorageNew', 'receipts', { ProductID: 1, Num: 20 }, (ID) => Object.assign(clinic.receipts.find(ID)!, { InStatus: 2 })],
  ['OutStorageNew', 'issues', { Receiver: 1, OutputType: 0, OutStorageDetail: '[{"StockID":1,"Num":2}]' }, (ID) => Object.assign(clinic.issues.find(ID)!, { OutputStatus: 3 })],
])("%s isn't reported as successful if a colleague has cancelled the record since the reply was lost", async (operation, table, sent, cancel) => {
  const make = phone.openPage(usePage).newRecord(operation)
  await vi.waitFor(() => expect(phone.requests).toHaveLength(1))
  // Both replies are lost, that of the save and that of the list, so the app can't find out yet
  // whether the record exists. This leaves room for the cancellation before the next try.
  phone.faults.loseAnswer(operation, recordOf(operation).list)
  await expect(make(sent)).rejects.toThrow(Handled)
  phone.faults.clear()
  cancel(clinic[table].rows.at(-1)!.ID)
  // Counted after the cancellation, because cancelling a recharge adds a row of its own.
  const there = clinic[table].rows.length
  await make(sent)
  expect(clinic[table].rows).toHaveLength(there + 1)
  expect(present).not.toHaveBeenCalled()
})

test.each<[operation: OperationName, table: TableName, sent: Params]>([
  ['PredatepNew', 'appointments', { ...time, PatientID: 5, DoctorID: 2 }],
  ['ServiceRecordNew', 'visits', { PatientID: 3, DoctorID: 2, RecordTime: '2026-03-04 10:00' }],
])('after a lost reply, %s finds its record even if a colleague has given it to another technician before the next try', async (operation, table, sent) => {
  const make = phone.openPage(usePage).newRecord(operation)
  await vi.waitFor(() => expect(phone.requests).toHaveLength(1))
  phone.faults.loseAnswer(operation, recordOf(operation).list)
  await expect(make(sent)).rejects.toThrow(Handled)
  phone.faults.clear()
  // The stored record now differs from sent in DoctorID, 3 instead of 2, so the app asks instead
  // of taking it silently.
  const lost = Object.assign(clinic[table].rows.at(-1)!, { DoctorID: 3 })
  const asked = answers(1)
  // Array elements are evaluated in order, so asked() reads the questions after the save has
  // finished.
  expect([await make(sent), asked()]).toEqual([{ ID: lost.ID }, [expect.stringContaining('李明轩')]])
  expect(clinic[table].rows.at(-1)).toBe(lost)
})

test('the user can create two equal records one after the other', async () => {
  const make = phone.openPage(usePage).newRecord('PatientTipsNew', { PatientID: 3 })
  phone.faults.loseAnswer('PatientTipsNew')
  // The second save must not be matched with the first record, although both are equal: make has
  // already returned that one.
  const [first, second] = [await make(memo), await make(memo)]
  expect(second.ID).toBe(first.ID + 1)
  expect(memos()).toBe(2)
})

test("a save that arrives late isn't sent again by the next try", async () => {
  const { newRecord } = phone.openPage(usePage)
  const make = newRecord('PatientTipsNew', { PatientID: 3 })
  phone.faults.unreachable('PatientTipsNew')
  await expect(make(memo)).rejects.toThrow(Handled)
  phone.faults.clear()
  const { ID } = phone.ask('PatientTipsNew', memo)
  // Checks before the save, e.g. for a free time, would conflict with the record itself.
  const check = vi.fn()
  // make looks for the late record first. As it finds one, it neither runs the check nor sends the
  // save.
  expect(await make(memo, { check })).toEqual({ ID })
  expect(check).not.toHaveBeenCalled()
  expect(present).not.toHaveBeenCalled()
  expect(memos()).toBe(1)
})

test('a save that arrives late is found, even if a second try has been refused', async () => {
  const make = phone.openPage(usePage).newRecord('PatientTipsNew', { PatientID: 3 })
  phone.faults.unreachable('PatientTipsNew')
  await expect(make(memo)).rejects.toThrow(Handled)
  phone.faults.clear()
  phone.faults.refuse('PatientTipsNew', '002', '已有相同的备忘')
  // The check runs after the look for an earlier record and before the request, so the late memo
  // arrives exactly between the two. The request is then refused, and the app must still remember
  // the first try.
  await expect(make(memo, { check: async () => void phone.ask('PatientTipsNew', memo) })).rejects.toThrow(Handled)
  // The refusal is still in force, so this ID can only come from the late memo.
  expect(await make(memo)).toEqual({ ID: clinic.patientTips.rows.at(-1)!.ID })
  expect(memos()).toBe(1)
})

test('a second tap during a save sends nothing', async () => {
  const make = phone.openPage(usePage).newRecord('PatientTipsNew', { PatientID: 3 })
  const [saved, again] = [make(memo), make(memo)]
  // Awaited first, so that its rejection has a handler before the save is through.
  await expect(again).rejects.toThrow(Handled)
  await saved
  expect(memos()).toBe(1)
})

test("a lost reply to a recharge doesn't hold up the recharge of another member", async () => {
  const { newRecord } = phone.openPage(usePage)
  phone.faults.loseAnswer('PrepaySaleNew')
  // The look for the record fails too, so the recharge of CustomerID 1 is still undecided when the
  // next form opens.
  phone.faults.unreachable('PrepaySaleList')
  await expect(newRecord('PrepaySaleNew', { CustomerID: 1 })(recharge)).rejects.toThrow(Handled)
  expect(toasts()).toEqual([expect.stringContaining('还不知道刚才的操作是否成功')])
  phone.faults.clear()
  const { ID } = await newRecord('PrepaySaleNew', { CustomerID: 2 })({ ...recharge, CustomerID: 2 })
  expect(clinic.prepaySales.find(ID)).toMatchObject({ CustomerID: 2, PrepayMoney: 1000 })
  expect(present).not.toHaveBeenCalled()
})

test('a recharge without a reply is found if the user submits it again at another branch', async () => {
  phone.faults.loseAnswer('PrepaySaleNew', 'PrepaySaleList')
  await expect(phone.openPage(usePage).newRecord('PrepaySaleNew')({ ...recharge, OrgID: 1 })).rejects.toThrow(Handled)
  phone.faults.clear()
  const lost = clinic.prepaySales.rows.at(-1)!
  changeUser({ CurrentOrgID: 2 })
  const asked = answers(0)
  // The lost recharge has OrgID 1 and this one 2, yet the app asks. Answer 0 sends nothing and
  // resolves with the ID of the lost recharge, as if this save had made it.
  expect(await phone.openPage(usePage).newRecord('PrepaySaleNew')({ ...recharge, OrgID: 2 })).toEqual({ ID: lost.ID })
  expect(asked()).toEqual([expect.stringContaining('还要再提交一次吗')])
})

test("what another branch needs as well isn't taken for a repeated save there", async () => {
  const chair = { WorkstationName: '五号椅' }
  phone.faults.loseAnswer('WorkstationNew', 'WorkstationList')
  await expect(phone.openPage(usePage).newRecord('WorkstationNew')({ ...chair, OrgID: 1 })).rejects.toThrow(Handled)
  phone.faults.clear()
  changeUser({ CurrentOrgID: 2 })
  // Unlike a recharge, an equal workstation at another branch is a record of its own, so it is
  // sent without a question although the first save is still undecided.
  await phone.openPage(usePage).newRecord('WorkstationNew')({ ...chair, OrgID: 2 })
  expect(clinic.workstations.rows.slice(-2)).toMatchObject([{ ...chair, OrgID: 1 }, { ...chair, OrgID: 2 }])
  expect(present).not.toHaveBeenCalled()
})

test.each<[operation: OperationName, table: TableName, state: string, sent: Params]>([
  ['PurchaseNew', 'purchases', 'PurchaseState', { PlanPerson: 1, PurchaseDetail: '[{"ProductID":1,"Num":"2","Select":1}]', OrgID: 1 }],
  ['OutStorageNew', 'issues', 'OutputStatus', { Receiver: 1, OutputType: 0, OutStorageDetail: '[{"StockID":1,"Num":2}]', OrgID: 1 }],
])('%s submits the document that an earlier save without a reply has made', async (operation, table, state, sent) => {
  const make = phone.openPage(usePage).newRecord(operation)
  await vi.waitFor(() => expect(phone.requests).toHaveLength(1))
  phone.faults.loseAnswer(operation, recordOf(operation).list)
  // The state option names the field in which two saves of the same document may differ.
  await expect(make({ ...sent, [state]: 0 }, { state })).rejects.toThrow(Handled)
  phone.faults.clear()
  const saved = clinic[table].rows.at(-1)!
  // The second save finds the document of the first and moves its state from 0 to 1 in place, with
  // no new row and no question.
  expect(await make({ ...sent, [state]: 1 }, { state })).toEqual({ ID: saved.ID })
  expect(clinic[table].rows.at(-1)).toBe(saved)
  expect(saved).toMatchObject({ [state]: 1 })
  expect(present).not.toHaveBeenCalled()

  // The other way round, the user reads that it is submitted.
  phone.faults.loseAnswer(operation, recordOf(operation).list)
  // The document above is settled, so this save creates another one, which starts in state 1 and
  // whose reply is lost.
  await expect(make({ ...sent, [state]: 1 }, { state })).rejects.toThrow(Handled)
  phone.faults.clear()
  const asked = answers(0)
  await make({ ...sent, [state]: 0 }, { state })
  expect(asked()).toEqual([expect.stringContaining('内容相同，还要再提交一次吗')])
})

/**
 * The argument holds the day and the clock time: '04 10:07' gives 2026-03-04 10:07:00.
 */
const visitAt = (time: string) => ({ PatientID: 3, DoctorID: 3, RecordTime: `2026-03-${time}:00` })
const brushes = (Num: number) => ({ Receiver: 1, OutputType: 0, OutStorageDetail: JSON.stringify([{ StockID: 2, Num }]) })
const productOf = (ProductTypeID: number) => ({ ProductTypeID, ProductName: `牙间刷${ProductTypeID}号`, Style: '中号', SaleUnit: '支' })
// The pattern describes the earlier record, then the closing words for equal or for different
// entries. The last item is both the button to highlight and the answer given. [^]* also crosses
// line breaks, which a dot wouldn't, and the pattern for arrears allows no ￥ before the closing
// words.
test.each<[entries: string, operation: OperationName, table: TableName, earlier: Params, now: Params, question: RegExp, likely: 0 | 1]>([
  ['the same entries', 'PrepaySaleNew', 'prepaySales', recharge, recharge, /￥1000[^]*还要再提交一次吗/, 0],
  ['the same typed amount', 'PrepaySaleNew', 'prepaySales', { ...recharge, PrepayMoney: '1000' }, recharge, /￥1000[^]*还要再提交一次吗/, 0],
  ['other entries', 'PrepaySaleNew', 'prepaySales', recharge, { ...recharge, PrepayMoney: 500 }, /￥1000[^]*也要提交吗/, 1],
  ['other goods', 'OutStorageNew', 'issues', brushes(2), brushes(3), /儿童牙刷 2[^]*也要提交吗/, 1],
  ['the same visit some minutes later', 'ServiceRecordNew', 'visits', visitAt('04 10:00'), visitAt('04 10:07'), /李娜[^]*还要再提交一次吗/, 0],
  ['a visit of another day', 'ServiceRecordNew', 'visits', visitAt('03 10:00'), visitAt('04 10:00'), /李娜[^]*也要提交吗/, 1],
  ['a product of another category', 'ProductNew', 'products', productOf(1), productOf(2), /牙间刷[^]*也要提交吗/, 1],
  ['the same arrears', 'FeeNew', 'fees', makeUpSheet(33), makeUpSheet(33), /^[^￥]*还要再提交一次吗/, 0],
])('a form opened again after a lost reply asks about %s, and highlights the likely answer', async (_entries, operation, table, earlier, now, question, likely) => {
  const { newRecord } = phone.openPage(usePage)
  const make = newRecord(operation, ownersIn(earlier))
  await vi.waitFor(() => expect(phone.requests).toHaveLength(1))
  phone.faults.loseAnswer(operation, recordOf(operation).list)
  await expect(make(earlier)).rejects.toThrow(Handled)
  phone.faults.clear()
  const before = clinic[table].rows.length
  answers(likely)
  // This is a second form, opened while the first save is still undecided. The question therefore
  // has to come from what the app remembers beyond a single form.
  await newRecord(operation, ownersIn(now))(now)
  const asked = { message: expect.stringMatching(question), buttons: ['不提交', '提交'], primary: likely }
  expect(vi.mocked(present).mock.calls).toEqual([[expect.anything(), expect.objectContaining(asked)]])
  // The answer doubles as the number of rows added: 500 after a lost 1000 is submitted and adds
  // one, while 1000 after 1000 is not and adds none.
  expect(clinic[table].rows).toHaveLength(before + likely)
})
