/*
 * Checks how windows are opened, stacked, replaced and closed, with a stub loader and a fake clock
 * in place of real pages and delays. A typical test opens windows through `shown`, triggers an
 * action, then compares `allWindows()` or the promised answer. The window list and the waiting
 * notices are module state that all these tests share, so each test has to leave them empty.
 * Promises still settle by themselves, while timeouts fire only when a test advances the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { slideTime, topWindow, type PageWindow } from './page-window'
import { allWindows, append, closeOthers, findWindow, goBack, goOn, open, openFor, preload, usePages } from './windows'
import { waiting } from './waiting'

let answerPage: (address: string) => Promise<object>

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  answerPage = async () => ({})
  // The arrow function reads `answerPage` at each load, so a test can swap the loader after this
  // call.
  usePages((address) => answerPage(address))
})

afterEach(() => {
  // Without a delay the windows close synchronously. The timers left over must then run before the
  // real clock returns, because `useRealTimers` discards them.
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

test('findWindow returns the newest of two windows with the same ID', async () => {
  const hub = await shown('app/a/Customer_info')
  // Both IDs come from the last part of the address. The openers differ, so `open` doesn't take
  // the second window for a double tap of the first.
  const member = await shown('app/a/Customer_info', hub)
  expect(findWindow('Customer_info')).toBe(member)
})

test('a preloaded page appears when it is shown, unless it has been closed', async () => {
  const list = await shown('app/a/list')
  // `preload` adds the window to the list without calling `show`, so `list` stays on top even
  // after the page has loaded.
  const print = preload({ url: 'app/print/receipt', extras: { FeeID: 3 } }, list)
  await print.loaded
  expect([topWindow(), print.opener, print.extras]).toEqual([list, list, { FeeID: 3 }])

  print.show()
  expect(topWindow()).toBe(print)
  print.close({ animated: false })
  // Showing a closed window must not bring it back.
  print.show()
  expect(allWindows()).toEqual([list])
})

test('a loading page shows the waiting notice only once the user has opened it', async () => {
  let arrive = () => {}
  // Keeps the page loading until the test calls `arrive`.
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

test('the back key cancels a page that is still loading', async () => {
  const list = await shown('app/a/list')
  // This load never settles, so only the window's own result can end the race in `openFor`.
  answerPage = () => new Promise(() => {})
  const answer = openFor({ url: 'app/a/info' }, list)
  vi.advanceTimersByTime(1000)
  goBack()
  expect([waiting.length, list.closed, allWindows()]).toEqual([0, false, [list]])
  expect(await answer).toBeUndefined()
})

test('a covered window comes to the front when it is shown', async () => {
  const chat = await shown('app/a/chat')
  await shown('app/a/list', chat)
  // `show` moves the existing window and adds none, so the count stays at two.
  findWindow('chat').show()
  expect(topWindow()).toBe(chat)
  expect(allWindows()).toHaveLength(2)
})

test('a reloaded window keeps its parameters and opener, and still returns its answer', async () => {
  const list = await shown('app/a/list')
  const answer = openFor({ url: 'app/a/info', extras: { ID: 7 } }, list)
  const info = findWindow('info')
  const old = vi.fn()
  info.onBack(old)

  info.reload()
  expect([info.generation.value, info.opener, info.extras]).toEqual([1, list, { ID: 7 }])
  const result = { ID: 8 }
  info.close({ result })
  // The handler registered before the reload belongs to the old page and must not run any more.
  info.back()
  expect(old).not.toHaveBeenCalled()
  expect(await answer).toEqual(result)
  // The caller gets an equal copy, not the object that the closing page passed.
  expect(await answer).not.toBe(result)
})

test('the back key calls the latest handler, and closes a page without one', async () => {
  const list = await shown('app/a/list')
  const form = await shown('app/a/form', list)
  const pressed: string[] = []
  form.onBack(() => pressed.push('form'))
  // `onBack` returns a function that removes the handler. Calling it from inside the handler makes
  // the form's earlier handler current again for the next press.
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

test('the back key goes to the visible tab, and closing the main frame closes all tabs', async () => {
  const main = await shown('app/main')
  // Tabs are kept in `main.children`, not in the list of open windows, so they leave
  // `allWindows()` together with their parent.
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

test('a second tap while a page loads opens nothing, and the answer is returned once', async () => {
  const form = await shown('app/a/form')
  const lines: unknown[] = []
  const add = async () => lines.push(await openFor({ url: 'app/a/picker' }, form))
  // The first call adds its window before it first waits, so the second finds that window as its
  // twin and rejects with `Handled`. That is why `allSettled` is used below.
  const taps = [add(), add()]
  expect(allWindows()).toHaveLength(2)
  await findWindow('picker').loaded
  findWindow('picker').close({ result: '洁牙' })
  await Promise.allSettled(taps)
  expect(lines).toEqual(['洁牙'])
})

test("a page that can't be loaded leaves no window behind", async () => {
  const list = await shown('app/a/list')
  answerPage = () => Promise.reject(new Error('no network'))
  await expect(openFor({ url: 'app/a/info' }, list)).rejects.toThrow('no network')
  expect(allWindows()).toEqual([list])
})

test('the next page of a flow replaces the current one, and returns its answer', async () => {
  const list = await shown('app/a/list')
  const answer = openFor({ url: 'app/a/form' }, list)
  const form = findWindow('form')
  await form.loaded
  vi.advanceTimersByTime(slideTime)
  const record = goOn({ url: 'app/a/record', extras: { ID: 8 } }, form)
  await record.loaded
  expect([record.address, record.opener, allWindows()]).toEqual(['app/a/record', list, [list, form, record]])
  await Promise.resolve()
  // `goOn` closes the form `slideTime` after the record has loaded. Until then all three windows
  // exist.
  vi.advanceTimersByTime(slideTime)
  // A late repeat gets the same record through `form.next`, although the form is closed by now.
  expect(goOn({ url: 'app/a/record', extras: { ID: 8 } }, form)).toBe(record)
  expect(allWindows()).toEqual([list, record])
  record.close({ result: 8 })
  expect(await answer).toBe(8)
})

test('a page that the user has left opens no further page', async () => {
  const list = await shown('app/a/list')
  const form = await shown('app/a/form', list)
  form.close()
  // For a closed page without a successor `goOn` returns that page itself and opens nothing.
  goOn({ url: 'app/a/record' }, form)
  vi.advanceTimersByTime(slideTime)
  expect(allWindows()).toEqual([list])
})

test("a page of a flow closes even if the next one can't be loaded", async () => {
  const list = await shown('app/a/list')
  const form = await shown('app/a/form', list)
  answerPage = () => Promise.reject(new Error('no network'))
  const record = goOn({ url: 'app/a/record' }, form)
  // A failed load closes the form at once, so the clock needn't be advanced here.
  await expect(record.loaded).rejects.toThrow('no network')
  expect(allWindows()).toEqual([list])
})
