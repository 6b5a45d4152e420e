/*
 * Checks that changing an operation on one page leaves the next page's copy as the catalogue has
 * it.
 */
import { expect, test } from 'vitest'
import { settings } from '../core/settings'
import { createConfig } from './config'

// createConfig reads this address when it is called.
Object.assign(settings, { controlCentre: { url: 'http://centre' } })

test("a page's changes to an operation don't affect other pages", () => {
  const page = createConfig()
  page.apiList.UserList.data.Status = 1
  expect(page.apiList.UserList.data).toMatchObject({ rows: 20, Status: 1 })
  expect(createConfig().apiList.UserList.data).toEqual({ page: 1, rows: 20, sidx: 'Createtime', sord: 'desc' })
})
