/*
 * Scrolls a table on a page made for this test, compares the places of four cells before and
 * after, and expects 今天 to undo the scrolling.
 */
import { button } from './support/sign-in'
import { expect, test } from './support/test'

test('a table keeps its head, its first column and its corner in sight', async ({ phone }) => {
  // Runs before the app's own scripts, so the entry is already stored when the app starts.
  await phone.addInitScript(() => sessionStorage.setItem('first-page', '{"url":"journeys/pages/table"}'))
  await phone.goto('/')
  const place = async (text: string): Promise<[x: number, y: number]> => {
    const { x, y } = (await phone.getByText(text, { exact: true }).boundingBox())!
    return [Math.round(x), Math.round(y)]
  }
  const [corner, doctor, time, cell] = await Promise.all([place('时间'), place('李医生'), place('10:00'), place('李10:00')])
  await phone.locator('.frozen-table').evaluate((table) => table.scrollBy(120, 80))

  expect(await place('时间')).toEqual(corner)
  // After scrolling by 120 and 80, the head moves left but keeps its height, the first column
  // moves up but keeps its x, and an ordinary cell moves both ways.
  expect(await place('李医生')).toEqual([doctor[0] - 120, doctor[1]])
  expect(await place('10:00')).toEqual([time[0], time[1] - 80])
  expect(await place('李10:00')).toEqual([cell[0] - 120, cell[1] - 80])

  await button(phone, '今天').tap()
  await expect.poll(() => place('李10:00')).toEqual(cell)
})
