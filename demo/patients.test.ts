/*
 * Tests the handling of guests: searching, merging, linking to a member, and reporting misspelt
 * parameters. Each test gets a new clinic, which the operations change in place, so a test can
 * inspect its tables directly after a request. `send` is used where a refusal or an exception is
 * expected, and `ask` where the request should succeed.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Params } from '../records/catalogue'
import { startDemo } from '.'
import type { Clinic } from './clinic'
import { Table } from './table'
import { signInTo, testClinic, type SignedIn } from './testing'

let clinic: Clinic
let send: SignedIn['send']
let ask: SignedIn['ask']
beforeEach(() => {
  clinic = testClinic()
  ;({ send, ask } = signInTo(clinic))
})

test('the detailed search finds guests by each of its conditions', () => {
  const guest = {
    PatientName: '蔡依云', Mobile: '13911112222', Sex: 2, Birthday: '1990-05-06', Address: '梧桐路18号3栋', Note: '怕疼', PatientSource: 4, CardType: 2,
    OriginalHistory: '高血压', FamilyHistory: '糖尿病', AllergyDrugs: '青霉素', Createtime: '2020-02-03 10:00:00',
  }
  const { ID } = clinic.patients.add(guest)
  const found = (conditions: Params) =>
    ask('PatientList', { QueryFlag: 1, OrgID: 1, ...conditions }).data.items!.some((row) => row.ID === ID)
  // Each condition has a value that finds the guest and one that doesn't. `cyy` are the initials
  // of the name in pinyin. The age of 35 holds while the clinic's date is before 2026-05-06, the
  // guest's 36th birthday. The range of `Createtime` includes its last day, though the record was
  // made at 10:00.
  const conditions: [name: string, met: string | number, missed: string | number][] = [
    ['NameWords', 'cyy', '蔡依林'], ['AddressWords', '梧桐路', '滨江'], ['NoteQuery', '疼', '聋'], ['BirthdayWords', '1990-05-06 - 1990-05-06', '1990-05-07 - 1991-01-01'],
    ['PatientSourceFlag', 4, 0], ['CardTypeFlag', 2, 1], ['SexFlag', 2, 1], ['AgeStartEnd', '35-35', '36-90'], ['Createtime', '2020-02-01 - 2020-02-03', '2020-02-04 - 2020-02-09'],
    ['OriginalHistory', '高血压', '心脏病'], ['FamilyHistory', '糖尿', '心脏病'], ['AllergyDrugs', '青霉素', '头孢'],
  ]
  for (const [name, met, missed] of conditions) {
    expect(found({ [name]: met }), name).toBe(true)
    expect(found({ [name]: missed }), name).toBe(false)
  }
})

test('a merge moves all records to the remaining guest', () => {
  // Found by their blank row, so a new table with a `PatientID` is covered without changing the
  // test.
  const tables = Object.values(clinic).filter((table): table is Table<{ PatientID: number }> => table instanceof Table && 'PatientID' in table.blank)
  // Ensures that a table left out by the merge ends up at least one row short for guest 39.
  for (const table of tables) table.add({ PatientID: 40 })
  // Counts both guests, as 39 may already have rows: 2 of 39 and 1 of 40 must become 3.
  const before = tables.map(({ rows }) => rows.filter(({ PatientID }) => [40, 39].includes(PatientID)).length)
  clinic.patients.find(40)!.CustomerID = 1

  expect(send('PatientMerge', { newpatientid: 39, oldpatientid: 39 })).toMatchObject({ code: '002' })
  ask('PatientMerge', { newpatientid: 39, oldpatientid: 40 })
  expect(tables.map(({ rows }) => rows.filter(({ PatientID }) => PatientID === 39).length)).toEqual(before)
  expect(ask('PatientInfo', { ID: 39 }).data).toMatchObject({ CustomerID: 1 })
  expect(send('PatientInfo', { ID: 40 })).toMatchObject({ code: '002' })
})

test('a guest is linked to a member only after an SMS check, if the organisation requires it', () => {
  const logged: string[] = []
  clinic.log = (text) => logged.push(text)
  const linked = (ID: number) => clinic.patients.find(ID)!.CustomerID
  ask('CustomerBindNew', { PatientID: 20, CustomerID: 2, BindDirection: 1 })
  expect(linked(20)).toBe(2)
  ask('CustomerBindNew', { PatientID: 20, CustomerID: 2, BindDirection: 0 })
  expect(linked(20)).toBe(0)

  clinic.organisations.find(1)!.SendValidMessageForCustomerBindPatient = 1
  const { ID } = ask('CustomerBindNew', { PatientID: 20, CustomerID: 2, BindDirection: 1 })
  // Without a code, this sends the SMS. With one, it checks the code.
  ask('CustomerValidate', { ID })
  expect(logged).toEqual([expect.stringMatching(new RegExp(`${clinic.members.find(2)!.Mobile}.*123456`))])
  // A wrong code leaves the guest unlinked, but the same ID can be tried again.
  expect(send('CustomerValidate', { ID, ValidCode: '000000' })).toMatchObject({ code: '002' })
  expect(linked(20)).toBe(0)
  ask('CustomerValidate', { ID, ValidCode: '123456' })
  expect(linked(20)).toBe(2)
})

test('a misspelt parameter fails a test, and appears once in the log of a demonstration', async () => {
  expect(() => send('PatientList', { Keyword: '张' } as object)).toThrow(/PatientList.*Keyword/)
  // Names inside JSON details are checked, too.
  expect(() => send('OutStorageNew', { OutStorageDetail: JSON.stringify([{ StockID: 1, Number: 2 }]) })).toThrow(/OutStorageNew.*Number/)

  const logged: string[] = []
  const ask = async (url: string) => {
    const { data } = await (await fetch(`${url}/clinic/Login`, { method: 'post', body: new URLSearchParams({ LoginName: 'admin', PasswordSalt: '123456' }) })).json()
    const body = new URLSearchParams({ ID: '1', PatientNam: '张' })
    // Sent twice to show that the log mentions the same mistake once.
    for (let time = 0; time < 2; time++) await fetch(`${url}/clinic/PatientUpdate`, { method: 'post', body, headers: { token: data.Token } })
  }
  const unwatched = await startDemo()
  await ask(unwatched.url)
  // Without a log, the mistake surfaces as an error on closing.
  await expect(unwatched.close()).rejects.toThrow(/PatientUpdate.*PatientNam/)
  const watched = await startDemo({ log: (text) => logged.push(text) })
  await ask(watched.url)
  await watched.close()
  expect(logged).toEqual([expect.stringMatching(/PatientUpdate.*PatientNam/)])
})
