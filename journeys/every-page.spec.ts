/*
 * Opens page after page in a single browser tab and collects what goes wrong when the clinic's
 * replies are complete, sparse or empty. A tour page offers a visit function on the window, and
 * the tests call it with a page's address and parameters. They then compare the three looks it
 * returns.
 */
import type { Demo } from '../demo'
import type { Dialect } from '../demo/clinic'
import { written } from '../demo/dialect'
import { pages, screens, type Opened } from './support/every-page'
import { fullDay } from './support/full-day'
import { startOn } from './support/opener'
import { enterWithChat } from './support/chat'
import { expect, test } from './support/test'

interface Look { notices: string[]; rows: number; isBlank: boolean; hasFrame: boolean; isEmpty: boolean }
declare global {
  interface Window { visit(opening: object): Promise<Look> }
}

/** Messages about the clinic or the phone that aren't faults of a page. */
const expected = ['您还未设置过账户和密码!', '此浏览器不能连接蓝牙打印机']
/** Lists that hide some records: used cards, goods without an expiry date, other technicians' queues, pictures of one day. */
const fewerRows = [
  'app/defaultlogics/RegisterRecord_reception', 'app/defaultlogics/FeePrefer_check', 'app/otherlogics/Storage_invalid_waring', 'app/defaultlogics/ImageAndDoc']

/** The parameters of a page, with the same fields missing as in the clinic's replies. */
function given({ clinic }: Demo, { extras }: Opened): object {
  // The parameters come from a page that had data, so the other dialects are written as numbers
  // here.
  const dialect = clinic.dialect === 'sparse' ? 'sparse' : 'numbers'
  return Object.fromEntries(Object.entries(extras(clinic)).map(([name, value]) => [name, JSON.parse(written({ ...clinic, dialect }, value ?? null))]))
}

/**
 * With 95 pages, for example, there would be three tests, of 40, 40 and 15 pages.
 */
const together = 40
const all = [...pages, ...screens]
for (let at = 0; at < all.length; at += together) {
  const here = all.slice(at, at + together)
  test(`pages show what they have when the server leaves fields out: ${here[0]!.name} to ${here.at(-1)!.name}`, async ({ phone, demo, faults }) => {
    await enterWithChat(phone, demo)
    await startOn(phone, 'journeys/pages/tour')
    fullDay(demo.clinic)
    await phone.waitForFunction(() => 'visit' in window)
    const found: string[] = []
    for (const page of here) {
      const visit = async (dialect: Dialect) => {
        // The dialect is set first, because the parameters below are built from it.
        demo.clinic.dialect = dialect
        const shown = await phone.evaluate((opening) => window.visit(opening), { url: page.url, extras: given(demo, page) })
        const notices = shown.notices.filter((notice) => ![...expected, dialect === 'empty' && '暂无数据'].some((text) => text && notice.includes(text)))
        // Splicing empties the shared list, so each fault is reported for the visit that caused
        // it.
        found.push(...[...faults.splice(0), ...notices].map((fault) => `${page.name} (${dialect}): ${fault}`))
        return shown
      }
      // The visits run one after another, since they share the clinic's dialect.
      const [full, sparse, empty] = [await visit('texts'), await visit('sparse'), await visit('empty')]
      if (full.isBlank && !full.hasFrame) found.push(`${page.name} shows nothing`)
      else if (sparse.isBlank > full.isBlank) found.push(`${page.name} shows nothing of sparse records`)
      else if (empty.isBlank > full.isBlank) found.push(`${page.name} doesn't say that there is nothing`)
      if (full.isEmpty) found.push(`${page.name} shows nothing here`)
      // Ten rows are enough: of 25 full records 10 must appear, of 4 all 4.
      if (sparse.rows < Math.min(full.rows, 10) && !fewerRows.includes(page.name)) found.push(`${page.name} shows ${sparse.rows} of ${full.rows} sparse records`)
    }
    expect(found).toEqual([])
  })
}
