/*
 * Checks that `useTicks` recognizes rows by identity and not by object, and that the user's ticks
 * go before the initial selection.
 */
import { expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { useTicks } from './ticks'

vi.mock('../../core/page', () => ({ usePage: () => ({ usedWhile: () => {} }) }))

test('ticks survive a reload, also those of rows without an ID', () => {
  const all = [1, 2, 3].map((SterilizeObjectID) => ({ SterilizeObjectID }))
  const [one, other, last] = all as [typeof all[0], typeof all[0], typeof all[0]]
  const rows = shallowRef(all)
  const { isTicked, isAll, tick, chosen } = useTicks(rows, ({ SterilizeObjectID }) => SterilizeObjectID > 1)
  expect(all.map(isTicked)).toEqual([false, true, true])
  tick(one, true)
  expect(isAll.value).toBe(true)
  tick(other, false)
  // Copies, as after a reload. Row 1 was ticked, row 2 unticked and row 3 chosen initially, so 1
  // and 3 remain.
  rows.value = all.map((row) => ({ ...row }))
  expect(chosen()).toEqual([one, last])
})
