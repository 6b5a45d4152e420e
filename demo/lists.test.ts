import { expect, test, vi } from 'vitest'
import { CasePatient } from '../config/defaultlogics/case-patient'
import { currentSession } from '../core/session'
import { today } from '../core/today'
import { listPage } from '../screens/list-page'
import { useConfiguredList } from '../ui/lists/configured-list'
import { phoneIn } from './phone'
import { testClinic } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

test('a list without a date keeps its rows and its position on a new day', async () => {
  const clinic = testClinic()
  for (let at = 0; at < 40; at++) clinic.patientTips.add({ PatientID: 3 })
  const page = () => listPage({ pagesetting: CasePatient.PatientTips_List, fliter: { PatientID: 3 } }, currentSession())
  const { list: { rows, state, more } } = phoneIn(clinic).openPage(() => useConfiguredList(page(), { rows: 15 }))
  await vi.waitFor(() => expect(rows.value).toHaveLength(15))
  await more()
  today.value = '2099-01-01'
  await new Promise((resolve) => setTimeout(resolve))
  await vi.waitFor(() => expect(state.loading).toBe(false))
  expect([rows.value.length, state.starts]).toEqual([30, 1])
})
