/*
 * Checks that configured lists cope with a change of the shared `today` while they are open: one
 * keeps the rows it has loaded, the other still hands its search conditions to the page that a row
 * opens.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { CasePatient } from '../config/defaultlogics/case-patient'
import { StorageStatics } from '../config/statistics/storage'
import { currentSession } from '../core/session'
import { today } from '../core/today'
import { componentPage } from '../screens/component-page'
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
  // Gives the new day time to reach the list. Without this turn of the event loop, `loading` could
  // still be false from before and the next check would pass too early.
  await new Promise((resolve) => setTimeout(resolve))
  await vi.waitFor(() => expect(state.loading).toBe(false))
  expect([rows.value.length, state.starts]).toEqual([30, 1])
})

test('on a new day, the rows of a search still open with its conditions', async () => {
  const { page, filterBy } = phoneIn(testClinic()).openPage(() => {
    const page = componentPage({ pagesetting: StorageStatics.ProductType_Statics }, currentSession())
    return { page, ...useConfiguredList(page, { rows: 15 }) }
  })
  filterBy(page.answered({ fliters: { CreateUser: 5 }, flitersMsg_List: ['赵小燕'], flitersAll: {} }))
  // `today` is shared by both tests, and setting a ref to the value it already has triggers
  // nothing, so this date differs from the one above.
  today.value = '2099-01-02'
  await nextTick()
  expect(page.rowPage!({ ProductTypeID: 3 })).toMatchObject({ extras: { fliter: { CreateUser: 5 }, listFilterMsg: ['赵小燕'] } })
})
