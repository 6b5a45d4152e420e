/*
 * Checks when a page reads its data anew: on return after a save, at the start of a new day, or
 * once a failed request succeeds. The tests use the real window stack with empty pages and fake
 * timers, and count the calls of a mock `read`. After a step that moves windows or changes shared
 * state, the clock must be advanced before the count means anything.
 */
import { createApp, effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { overlayKey, present } from '../platform/overlay'
import { slideTime, windowKey, type Overlay, type PageWindow } from '../platform/page-window'
import { append, closeOthers, open, usePages } from '../platform/windows'
import { freshOnReturn, outdate } from './fresh'
import { askLater } from './retries'
import { today } from './today'

beforeEach(() => {
  vi.useFakeTimers()
  // Whatever the url, a page loads as an empty module, so no real page is needed.
  usePages(async () => ({}))
  // Vitest runs a function returned from `beforeEach` after the test. The windows are closed while
  // the fake clock is still in place, so that none is left for the next test.
  return () => {
    closeOthers([])
    vi.useRealTimers()
  }
})

/**
 * Lets one slide finish, along with the promises waiting on it.
 */
const slid = () => vi.advanceTimersByTimeAsync(slideTime)

/** What a page in the window reads anew. */
function reads(window: PageWindow, options?: { always?: boolean }, overlay?: Overlay) {
  const read = vi.fn()
  // `freshOnReturn` expects the surroundings of a component's setup: an app context for the
  // injected window and overlay, and a scope for its watchers. `begins` is what it returns;
  // calling it tells that the page is loading by itself.
  const begins = createApp({}).provide(windowKey, window).provide(overlayKey, overlay!).runWithContext(() => effectScope().run(() => freshOnReturn(read, options))!)
  return { read, begins }
}

test('a page reloads when the user returns to it after a save, and only then', async () => {
  const list = open({ url: 'app/a/list' })
  await slid()
  const { read, begins } = reads(list)
  const look = open({ url: 'app/a/info' }, list)
  await slid()
  look.close()
  await slid()
  expect(read).toHaveBeenCalledTimes(0)

  const edit = open({ url: 'app/a/edit' }, list)
  await slid()
  // The save happens while the list is covered, so the reload has to wait until `edit` closes.
  outdate()
  await slid()
  expect(read).toHaveBeenCalledTimes(0)
  edit.close()
  await slid()
  expect(read).toHaveBeenCalledTimes(1)

  // A page that has reloaded by itself in the meantime doesn't reload twice.
  const again = open({ url: 'app/a/edit' }, list)
  await slid()
  outdate()
  again.close()
  // Called after the save, so this load already includes it and the return adds none: the count
  // stays at 1.
  begins()
  await slid()
  expect(read).toHaveBeenCalledTimes(1)

  // Otherwise a record that the server refuses would be requested endlessly.
  begins()
  // Here the order is reversed: the data becomes outdated after the load began, while the page is
  // in view.
  outdate()
  await slid()
  expect(read).toHaveBeenCalledTimes(1)
})

test('a page reloads when a new day begins, a covered one when the user returns to it', async () => {
  const list = open({ url: 'app/a/list' })
  await slid()
  const below = reads(list)
  const info = open({ url: 'app/a/info' }, list)
  await slid()
  const above = reads(info)
  // `today` is shared and keeps its value between tests, so the next one needs a different date
  // for a change to be noticed.
  today.value = '2099-01-01'
  await slid()
  expect([below.read, above.read].map(({ mock }) => mock.calls.length)).toEqual([0, 1])
  info.close()
  await slid()
  expect(below.read).toHaveBeenCalledTimes(1)
})

test('a sheet over a form with entries reloads when a new day begins, but not while something is open over it', async () => {
  const form = open({ url: 'app/a/add' })
  await slid()
  // Marks the form as holding entries, which a reload would discard. It must therefore stay at 0
  // even after the day changes.
  form.usedWhile(() => true)
  void present(async () => ({ default: {} }), {}, form)
  await slid()
  // The sheet is registered with its own overlay, so it is told apart from the form in the same
  // window.
  const [below, sheet] = [reads(form), reads(form, {}, form.overlays[0])]
  void present(async () => ({ default: {} }), {}, form)
  await slid()
  today.value = '2099-01-02'
  await slid()
  expect(sheet.read).toHaveBeenCalledTimes(0)
  // With the upper overlay gone, the sheet is on top and catches up on the day it missed.
  form.overlays[1]!.finish()
  await slid()
  expect([sheet.read, below.read].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
})

test('a tab that always reloads does so when it is shown again', async () => {
  const main = open({ url: 'app/main' })
  const [home, menu] = [append({ url: 'app/home' }, main), append({ url: 'app/menu' }, main)]
  home.show()
  await slid()
  // Registered after `home` was first shown, so that showing doesn't count.
  const [figures, tiles] = [reads(home, { always: true }), reads(menu)]
  home.hide()
  menu.show()
  await slid()
  menu.hide()
  home.show()
  await slid()
  expect([figures.read.mock.calls.length, tiles.read.mock.calls.length]).toEqual([1, 0])
})

test('a request without an answer is repeated until it succeeds; then the page reloads', async () => {
  const list = open({ url: 'app/a/list' })
  await slid()
  const below = reads(list)
  const info = open({ url: 'app/a/info' }, list)
  await slid()
  const above = reads(info)
  // Two failures, then success: the first 6 seconds bring two tries and no reload, the following
  // minute the third try and one reload. No fourth try follows.
  const ask = vi.fn().mockRejectedValueOnce('gone').mockRejectedValueOnce('gone').mockResolvedValue('here')
  askLater(info, '/PatientList', ask)
  await vi.advanceTimersByTimeAsync(6000)
  expect([ask.mock.calls.length, above.read.mock.calls.length]).toEqual([2, 0])
  await vi.advanceTimersByTimeAsync(60_000)
  expect([ask, above.read, below.read].map(({ mock }) => mock.calls.length)).toEqual([3, 1, 0])
  info.close()
  await slid()
  // The page below was outdated by the late answer as well, but waited until it was uncovered.
  expect(below.read).toHaveBeenCalledTimes(1)
})

test('a covered or closed page repeats no requests, and reloads when the user returns', async () => {
  const list = open({ url: 'app/a/list' })
  await slid()
  const below = reads(list)
  const ask = vi.fn().mockRejectedValue('slow')
  askLater(list, '/PatientList', ask)
  // Puts the app in the background: an hour passes without a try, and within a minute of its
  // return the tries resume.
  vi.stubGlobal('document', { hidden: true })
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect(ask, 'while the app is in the background').not.toHaveBeenCalled()
  vi.unstubAllGlobals()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ask).toHaveBeenCalled()
  // Clears the count but keeps the rejection, so the requests would go on being repeated if
  // nothing stopped them.
  ask.mockClear()

  const info = open({ url: 'app/a/info' }, list)
  await slid()
  askLater(info, '/PatientInfo', ask)
  info.close()
  // Now `info` is closed and `list` is covered, both with a request outstanding, and neither may
  // ask.
  const next = open({ url: 'app/a/next' }, list)
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect([ask, below.read].map(({ mock }) => mock.calls.length)).toEqual([0, 0])
  next.close()
  await slid()
  expect(below.read).toHaveBeenCalledTimes(1)
})
