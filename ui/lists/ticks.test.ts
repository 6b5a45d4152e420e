import { expect, test } from 'vitest'
import { shallowRef } from 'vue'
import { useTicks } from './ticks'

test('rows without an ID of their own are ticked one by one, and stay ticked when they arrive anew', () => {
  const [one, other] = [{ SterilizeObjectID: 1 }, { SterilizeObjectID: 2 }]
  const rows = shallowRef([one, other])
  const { isTicked, isAll, tick, chosen } = useTicks(rows)
  tick(other, true)
  expect([one, other].map(isTicked)).toEqual([false, true])
  rows.value = [{ ...one }, { ...other }]
  expect(chosen()).toEqual([other])
  tick(one, true)
  expect(isAll.value).toBe(true)
})
