/*
 * A row is ours if its ID or its organisation's name matches.
 */
import { expect, test } from 'vitest'
import { isOurs } from './organisation'

// Without `OrgID_ID`, `OrgID` is tried as both ID and name.
test.each([
  [{ OrgID: 2 }, true],
  [{ OrgID: '2' }, true],
  [{ OrgID: '总院' }, true],
  [{ OrgID: '总院', OrgID_ID: 2 }, true],
  [{ OrgID: 1 }, false],
  [{ OrgID: '分院' }, false],
  [{ OrgID: '分院', OrgID_ID: 1 }, false],
])('%o belongs to the current organisation: %s', (row, expected) => {
  expect(isOurs(row, { orgID: 2, user: { OrgName: '总院' } })).toBe(expected)
})
