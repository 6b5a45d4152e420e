/*
 * Checks which of several error messages reach the mocked showToast.
 */
import { showToast, type ToastOptions } from 'vant'
import { expect, test, vi } from 'vitest'
import { unexpected } from '../handled'
import { complain } from '.'

vi.mock('vant', () => ({ showToast: vi.fn(), closeToast: vi.fn() }))

test("a general error doesn't replace a more specific one of the same moment", () => {
  vi.useFakeTimers()
  // The third text is dropped, because it is the general one within 500 ms of the second.
  for (const text of [unexpected, '网络不通，请联网后再次提交', unexpected]) complain(text)
  vi.advanceTimersByTime(1000)
  complain(unexpected)
  expect(vi.mocked(showToast).mock.calls.map(([options]) => (options as ToastOptions).message)).toEqual([unexpected, '网络不通，请联网后再次提交', unexpected])
})
