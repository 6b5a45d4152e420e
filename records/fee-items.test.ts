/*
 * Checks which catalogue groups a sheet is offered, and how a fixed list takes its amounts from
 * the sheet's items.
 */
import { expect, test } from 'vitest'
import { fixedItems, offerGroups, type Offered } from './fee-items'

const item = (FeeItemID: number, ServerOrProduct = 0): Offered => ({ FeeItemID, ServerOrProduct, name: `项目${FeeItemID}`, Price: 10 })
/**
 * The first item decides for its group: `其他` starts with a service, so product 5 doesn't bring it
 * onto sheets of kind 2 or 3.
 */
const offer = { 补牙: [item(1)], 挂号: [item(2)], 药品: [item(3, 1)], 通用: [], 其他: [item(4), item(5, 1)] }

test.each([
  [0, ['挂号', '通用', '补牙', '药品', '其他']],
  [2, ['药品']],
  [3, ['药品']],
])('a sheet of kind %s offers the items of %j', (kind, names) => {
  expect(offerGroups(offer, kind).map(({ name }) => name)).toEqual(names)
})

test('a fixed list shows the amounts of the sheet, and the last one of a repeated item', () => {
  // Both rows are for item 1, and the later one replaces the earlier in the map.
  const rows = fixedItems(offer, [{ ID: 8, FeeItemID: 1, TotalFee: 5 }, { ID: 7, FeeItemID: 1, TotalFee: 6 }])
  expect(rows.map(({ FeeItemID, TotalFee, FeeDetailID }) => [FeeItemID, TotalFee, FeeDetailID]))
    .toEqual([[1, 6, 7], [2, 0, 0], [3, 0, 0], [4, 0, 0], [5, 0, 0]])
})
