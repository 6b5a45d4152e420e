/*
 * Checks how an order of goods is edited and written, and which quantities and totals are
 * accepted. The order test runs picked goods through `chosenLines` and `orderText` and compares
 * the parsed JSON. The other tests call the two fault functions with texts, as typed into a form,
 * and expect a message or `undefined`.
 */
import { expect, test } from 'vitest'
import { chosenLines, handedOutFault, newOrderText, orderLine, orderText, wantedFault } from './stock-issue'

const gloves = { ID: 31, ProductID: 8, ProductID_Name: '医用手套', Style: 'M码', SaleUnit: '盒', SalePricePerSaleUnit: 12.5, Quantity: 26 }
/** Requested when the price was lower. */
const stored = { ID: 5, StockID: 31, Num: 2, NumInFact: 1, TotalPrice: 11, Price: 11, SalePrice: 12.5 }

// Item 5 is still requested twice and keeps its issue of 1 for 11. Item 6 goes from 2 to 4, which
// resets both to 0. Stock item 40 is new, so it is sent with its stock ID and the sale price of
// 12.5, while the stored items keep their price of 11.
test('a changed order keeps the issued quantity of goods whose requested quantity is the same', () => {
  const chosen = (ID: number, submitNum: string) => ({ ...gloves, ID, submitNum, kzsetnumber: submitNum, datatype: 'StorageNumber' } as const)
  const lines = chosenLines([stored, { ...stored, ID: 6, StockID: 32 }], [chosen(31, '2'), chosen(32, '4'), chosen(40, '3')])
  expect(JSON.parse(orderText(lines))).toEqual([
    { ID: 5, StockID: 31, Num: 2, NumInFact: 1, TotalPrice: 11, Price: 11 },
    { ID: 6, StockID: 32, Num: 4, NumInFact: 0, TotalPrice: 0, Price: 11 },
    { ID: 40, StockID: 40, Num: 3, NumInFact: 0, TotalPrice: 0, Price: 12.5 },
  ])
  expect(newOrderText([orderLine(gloves)])).toBe('[{"StockID":31,"Num":1}]')
  expect([newOrderText([]), orderText([])]).toEqual(['', ''])
})

const [whole, most] = ['计划出库数量: 请输入大于0的整数', '出库数量已超出库存数量']
test.each([['', whole], ['0', whole], ['2.5', whole], ['26', undefined], ['27', most]])('the message for a request of %j from a stock of 26 is %s', (quantity, fault) => {
  expect(wantedFault(quantity, 26)).toBe(fault)
})
// The stock defaults to 0, so even a quantity of 1 exceeds it.
test("goods with an unknown quantity can't be issued", () => {
  expect([wantedFault('1'), handedOutFault({ NumInFact: '1', TotalPrice: '0' })]).toEqual([most, '实际出库数量已超出库存数量'])
})

const number = '实际出库数量: 请输入1~9999999之间的整数（含边界），不可为空！'
const total = '合计: 总价不可超过18位数(含小数,最多2位)，不可为空！'
// The checks run in order and the first fault wins: 10000000 also exceeds the stock of 26, but
// gets the message about the range. A total of 0 is accepted.
test.each([
  ['', '5', number], ['0', '0', number], ['10000000', '5', number], ['3', '', total], ['3', '1.234', total],
  ['3', '0', undefined], ['26', '37.5', undefined], ['27', '37.5', '实际出库数量已超出库存数量'],
])('the message for an issue of %j for ￥%j is %s', (NumInFact, TotalPrice, fault) => {
  expect(handedOutFault({ NumInFact, TotalPrice }, 26)).toBe(fault)
})
