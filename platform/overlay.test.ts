/*
 * Tests how present and waitFor keep a window in use while something opens over it, and how they
 * end when loading fails, the window closes or another page opens. Every test starts with a newly
 * opened window, and faked timeouts decide when held taps are released.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Handled } from './handled'
import { present, waitFor } from './overlay'
import { heldTaps, waiting } from './waiting'
import { slideTime, type PageWindow } from './page-window'
import { open, usePages } from './windows'

let win: PageWindow
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  usePages(async () => ({}))
  win = open({ url: 'app/a/list', animation: 'none' })
  await win.loaded
})
afterEach(() => vi.useRealTimers())

test('a dialog ignores taps until it has opened, and its page is in use at once', async () => {
  const answer = present<string>(async () => ({ default: {} }), {}, win)
  expect([heldTaps.value, win.isInUse()]).toEqual([1, true])
  await vi.waitFor(() => expect(win.overlays).toHaveLength(1))
  // The overlay is already listed, but its taps are released only slideTime after the component
  // has loaded.
  expect(heldTaps.value).toBe(1)
  vi.advanceTimersByTime(slideTime)
  expect(heldTaps.value).toBe(0)
  win.overlays[0]!.finish('yes')
  expect(await answer).toBe('yes')
  expect(win.isInUse()).toBe(false)
})

test("after a dialog that can't be loaded, the page can be used again", async () => {
  let fail!: (reason: Error) => void
  const answer = expect(present(() => new Promise((_, reject) => (fail = reject)), {}, win)).rejects.toThrow('offline')
  vi.advanceTimersByTime(1000)
  expect(waiting).toHaveLength(1)
  fail(new Error('offline'))
  await answer
  // A failed load also releases the taps through that timeout, so the counts reach 0 only after
  // it.
  vi.advanceTimersByTime(slideTime)
  expect([waiting.length, heldTaps.value, win.overlays.length]).toEqual([0, 0, 0])
})

test('a dialog ends without an answer if its page is closed', async () => {
  const answer = present(async () => ({ default: {} }), {}, win)
  // The window closes while present still awaits its component.
  win.close()
  expect(await answer).toBeUndefined()
})

test("a picker whose list arrives late doesn't open over another page", async () => {
  let arrive = () => {}
  const list = waitFor(new Promise<void>((resolve) => (arrive = resolve)))
  expect([waiting.length, win.isInUse()]).toEqual([1, true])
  // The new top window makes waitFor reject, although the list itself arrives.
  await open({ url: 'app/a/other', animation: 'none' }).loaded
  arrive()
  await expect(list).rejects.toThrow(Handled)
  expect([waiting.length, win.isInUse()]).toEqual([0, false])
})
