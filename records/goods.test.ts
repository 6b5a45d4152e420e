/*
 * Checks that goods are put on shelves by category and that an earlier request can be restored
 * from them.
 */
import { expect, test } from 'vitest'
import { earlierQuantities, goodsLines, shelves, type GoodsLine } from './goods'

const types = [{ ID: 1, ProductTypeName: '材料' }, { ID: 2, ProductTypeName: '药品' }, { ID: 3, ProductTypeName: '空' }]
/**
 * Item 14 has no category and lands on no shelf. Items 12 and 13 share a product, so only `ID`
 * tells them apart.
 */
const stock = [
  { ID: 11, ProductID: 7, ProductTypeID: 2 },
  { ID: 12, ProductID: 8, ProductTypeID: 1 },
  { ID: 13, ProductID: 8, ProductTypeID: 1 },
  { ID: 14, ProductID: 9 },
]

test('goods are grouped by category, and earlier lines keep their quantities', () => {
  const all = shelves('stock', stock, types)
  expect(all.map(({ name, goods }) => [name, goods.map(({ ID }) => ID)])).toEqual([['材料', [12, 13]], ['药品', [11]]])

  const earlier = [{ ID: 13, ProductID: 8, kzsetnumber: '5' }, { ID: 11, ProductID: 7, kzsetnumber: '2' }] as GoodsLine[]
  const quantities = earlierQuantities(all, earlier)
  // The quantities are keyed by the goods objects themselves, so both calls need the same `all`.
  expect(goodsLines(all, quantities).map(({ ID, submitNum }) => [ID, submitNum])).toEqual([[13, '5'], [11, '2']])
})
