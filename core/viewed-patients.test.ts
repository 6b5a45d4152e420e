/*
 * Runs the list of viewed guests against a stubbed storage and a fake clock. The tests write the
 * user, clinic and rights straight into that storage, record views and read the list back, so a
 * change between two calls shows at once. Storage and clock are shared, hence the reset before
 * each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { clearStorageKeys } from './storage'
import { forgetViewed, recordViewed, updateViewed, viewedPatients } from './viewed-patients'
import { stubStorage } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))

const kept = stubStorage()

const signInAs = (UserID: number, appUrl = 'https://one.example') => {
  kept.set('MEMBER', JSON.stringify({ UserID }))
  kept.set('RemoteHost', JSON.stringify({ appUrl }))
}
/**
 * The ID comes from the name's first character, so viewing the same name again moves that guest to
 * the top instead of adding a row.
 */
const view = (...names: string[]) => {
  for (const PatientName of names) recordViewed({ ID: PatientName.charCodeAt(0), PatientName })
}
const shown = () => viewedPatients().map(({ PatientName }) => PatientName)

beforeEach(() => {
  clearStorageKeys(true)
  signInAs(5)
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 23, 30) })
})

test('viewed guests are listed once, the newest first, and stored encrypted', () => {
  view('王', '李', '王')
  expect(shown()).toEqual(['王', '李'])
  expect([...kept.values()].join()).not.toMatch(/[王李]/)
})

test("viewed guests are forgotten after three days; the first view afterwards isn't listed", () => {
  view('王')
  // 3 March is two dates after the start, which the limit of 2 still allows. On 4 March the
  // difference exceeds it, so recordViewed empties the list and drops the very view that caused
  // this.
  vi.setSystemTime(new Date(2026, 2, 3, 0, 10))
  view('李')
  expect(shown()).toEqual(['李', '王'])
  vi.setSystemTime(new Date(2026, 2, 4, 0, 10))
  view('张')
  expect(shown()).toEqual([])
  view('张')
  expect(shown()).toEqual(['张'])
})

test('viewed guests are forgotten when the clock is set back', () => {
  view('王')
  vi.setSystemTime(new Date(2025, 2, 1))
  // The first view finds the start a year ahead and only clears the list; the second is kept.
  view('李', '张')
  expect(shown()).toEqual(['张'])
})

test("other users and other clinics don't see the viewed guests", () => {
  view('王')
  signInAs(6)
  expect(shown()).toEqual([])
  signInAs(5, 'https://two.example')
  expect(shown()).toEqual([])
  signInAs(5)
  expect(shown()).toEqual(['王'])
})

test('a phone number is masked once the user may no longer see it', () => {
  recordViewed({ ID: 8, PatientName: '李', Mobile: '13912345678' })
  const number = (ViewMobile: number) => {
    // Masking happens on reading, so one stored record gives both results.
    kept.set('GetAuth', JSON.stringify({ ViewMobile }))
    return viewedPatients()[0]?.Mobile
  }
  expect([number(1), number(0)]).toEqual(['13912345678', '139****5678'])
})

test("a viewed guest is updated and removed by the guest's ID, not by that of a visit", () => {
  recordViewed({ ID: 8, PatientName: '李' })
  // Both rows have ID 8, but this one counts as guest 3 because of its PatientID, so neither
  // replaces the other.
  recordViewed({ ID: 8, PatientID: 3, PatientName: '王', EditFlag: false })
  updateViewed(3, { PatientName: '王芳', EditFlag: true })
  updateViewed(99, { PatientName: '张' })
  expect(viewedPatients()).toEqual([{ ID: 8, PatientID: 3, PatientName: '王芳', EditFlag: true }, { ID: 8, PatientName: '李' }])
  forgetViewed(8)
  expect(shown()).toEqual(['王芳'])
})
