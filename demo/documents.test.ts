/*
 * Checks how withLines stores a document's items: a purchase starts with two lines, then is
 * updated without items, with a changed and a new item, and with an empty list. The stored lines
 * are read after each step.
 */
import { expect, test } from 'vitest'
import { linesText } from '../records/stock'
import type { Call } from './operation'
import { withLines } from './documents'
import { testClinic } from './testing'

test("a document's items are replaced by those sent last; stored ones keep the fields that aren't sent", () => {
  const clinic = testClinic()
  const ask = (operation: 'PurchaseNew' | 'PurchaseUpdate', params: Record<string, string>) =>
    withLines('purchases')[operation]!({ operation, params, clinic, user: clinic.users.rows[0], orgID: 1, rights: {}, origin: '' } as unknown as Call).ID!
  const text = (...lines: [ProductID: number, PlanNum: number][]) => JSON.stringify(lines.map(([ProductID, PlanNum]) => ({ ProductID, PlanNum })))
  const ID = ask('PurchaseNew', { PurchaseDetail: text([1, 5], [2, 6]) })
  const lines = () => clinic.purchaseLines.rows.filter(({ PurchaseID }) => PurchaseID === ID).map(({ ProductID, PlanNum }) => [ProductID, PlanNum])
  expect(lines()).toEqual([[1, 5], [2, 6]])
  // Without PurchaseDetail the update leaves both lines alone.
  ask('PurchaseUpdate', { ID: String(ID), Note: '急' })
  expect(lines()).toEqual([[1, 5], [2, 6]])
  const [, kept] = clinic.purchaseLines.rows.filter(({ PurchaseID }) => PurchaseID === ID)
  kept!.Price = 12.5
  // The first item names a stored line by its ID, the second is new and gets PlanNum 1. Line [1,
  // 5] isn't sent, so it goes.
  ask('PurchaseUpdate', { ID: String(ID), PurchaseDetail: JSON.stringify([{ ID: kept!.ID, PlanNum: 7 }, { ProductID: 3 }]) })
  expect(lines()).toEqual([[2, 7], [3, 1]])
  expect(clinic.purchaseLines.find(kept!.ID)).toMatchObject({ ProductID: 2, Price: 12.5 })
  // An empty list counts as sent, unlike a missing one.
  ask('PurchaseUpdate', { ID: String(ID), PurchaseDetail: linesText([]) })
  expect(lines()).toEqual([])
})
