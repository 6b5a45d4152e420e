import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { slideTime, topWindow, type PageWindow } from './page-window'
import { allWindows, append, closeOthers, findWindow, goBack, goOn, open, openFor, preload, usePages } from './windows'
import { waiting } from './waiting'

let answerPage: (address: string) => Promise<object>

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  answerPage = async () => ({})
  usePages((address) => answerPage(address))
})

afterEach(() => {
  closeOthers([])
  vi.runAllTimers()
  vi.useRealTimers()
})

/** A window that has slid in. */
async function shown(url: string, opener?: PageWindow, extras = {}) {
  const win = open({ url, extras }, opener)
  await win.loaded
  vi.advanceTimersByTime(slideTime)
  return win
}

test('two windows may bear one id: the newest answers', async () => {
  const hub = await shown('app/a/Customer_info')
  const member = await shown('app/a/Customer_info', hub)
  expect(findWindow('Customer_info')).toBe(member)
})

test('a page started out of sight is shown when it is wanted, unless it has gone', async () => {
  const list = await shown('app/a/list')
  const print = preload({ url: 'app/print/receipt', extras: { FeeID: 3 } }, list)
  await print.loaded
  expect([topWindow(), print.opener, print.extras]).toEqual([list, list, { FeeID: 3 }])

  print.show()
  expect(topWindow()).toBe(print)
  print.close({ animated: false })
  print.show()
  expect(allWindows()).toEqual([list])
})

test('a page that travels says so once the user waits for it', async () => {
  let arrive = () => {}
  answerPage = () => new Promise((resolve) => (arrive = () => resolve({})))
  const page = preload({ url: 'app/a/list' })
  vi.advanceTimersByTime(1000)
  expect(waiting).toHaveLength(0)
  page.show()
  vi.advanceTimersByTime(1000)
  expect(waiting).toHaveLength(1)
  arrive()
  await page.loaded
  expect(waiting).toHaveLength(0)
})

test('the back key calls off a page that is still on its way', async () => {
  const list = await shown('app/a/list')
  answerPage = () => new Promise(() => {})
  const answer = openFor({ url: 'app/a/info' }, list)
  vi.advanceTimersByTime(1000)
  goBack()
  expect([waiting.length, list.closed, allWindows()]).toEqual([0, false, [list]])
  expect(await answer).toBeUndefined()
})

test('a window that lies below others comes to the front again', async () => {
  const chat = await shown('app/a/chat')
  await shown('app/a/list', chat)
  findWindow('chat').show()
  expect(topWindow()).toBe(chat)
  expect(allWindows()).toHaveLength(2)
})

test('a window started afresh keeps parameters and opener; who waits for its answer still gets it', async () => {
  const list = await shown('app/a/list')
  const answer = openFor({ url: 'app/a/info', extras: { ID: 7 } }, list)
  const info = findWindow('info')
  const old = vi.fn()
  info.onBack(old)

  info.reload()
  expect([info.generation.value, info.opener, info.extras]).toEqual([1, list, { ID: 7 }])
  const result = { ID: 8 }
  info.close({ result })
  info.back()
  expect(old).not.toHaveBeenCalled()
  expect(await answer).toEqual(result)
  expect(await answer).not.toBe(result)
})

test('the back key leaves what was taken over last, then the page', async () => {
  const list = await shown('app/a/list')
  const form = await shown('app/a/form', list)
  const pressed: string[] = []
  form.onBack(() => pressed.push('form'))
  const leaveScanner = form.onBack(() => {
    pressed.push('scanner')
    leaveScanner()
  })
  form.back()
  form.back()
  expect(pressed).toEqual(['scanner', 'form'])
  list.back()
  expect(list.closed).toBe(true)
})

test('inside a main frame the tab on show hears the back key, and all tabs go with their frame', async () => {
  const main = await shown('app/main')
  const [home, logics] = ['home', 'logics'].map((id) => append({ url: `mainframe/${id}`, id }, main))
  await Promise.all([home!.loaded, logics!.loaded])
  const [back, leave] = [vi.fn(), vi.fn()]
  home!.onBack(leave)
  logics!.onBack(back)
  logics!.show()
  main.back()
  expect([back.mock.calls.length, leave.mock.calls.length]).toEqual([1, 0])
  expect(findWindow('home').opener).toBe(main)
  main.close({ animated: false })
  expect(allWindows()).toEqual([])
})

test('a second tap while a page arrives opens nothing, and its answer is given once', async () => {
  const form = await shown('app/a/form')
  const lines: unknown[] = []
  const add = async () => lines.push(await openFor({ url: 'app/a/picker' }, form))
  const taps = [add(), add()]
  expect(allWindows()).toHaveLength(2)
  await findWindow('picker').loaded
  findWindow('picker').close({ result: '洁牙' })
  await Promise.allSettled(taps)
  expect(lines).toEqual(['洁牙'])
})

test('a page that cannot be had leaves nothing behind', async () => {
  const list = await shown('app/a/list')
  answerPage = () => Promise.reject(new Error('no network'))
  await expect(openFor({ url: 'app/a/info' }, list)).rejects.toThrow('no network')
  expect(allWindows()).toEqual([list])
})

test("a flow's next page takes the place of the one before, and answers for it", async () => {
  const list = await shown('app/a/list')
  const answer = openFor({ url: 'app/a/form' }, list)
  const form = findWindow('form')
  await form.loaded
  vi.advanceTimersByTime(slideTime)
  const record = goOn({ url: 'app/a/record', extras: { ID: 8 } }, form)
  await record.loaded
  expect([record.address, record.opener, allWindows()]).toEqual(['app/a/record', list, [list, form, record]])
  await Promise.resolve()
  vi.advanceTimersByTime(slideTime)
  expect(allWindows()).toEqual([list, record])
  record.close({ result: 8 })
  expect(await answer).toBe(8)
})

test('a form whose step is done goes, even when the next page cannot be had', async () => {
  const list = await shown('app/a/list')
  const form = await shown('app/a/form', list)
  answerPage = () => Promise.reject(new Error('no network'))
  const record = goOn({ url: 'app/a/record' }, form)
  await expect(record.loaded).rejects.toThrow('no network')
  expect(allWindows()).toEqual([list])
})
