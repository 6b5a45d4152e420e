/*
 * Follows one permission through denial, a later grant and another system. The steps share the
 * remembered denial, so their order matters.
 */
import { expect, test, vi } from 'vitest'
import { stubStorage } from '../core/testing'
import { systemName } from '../platform/app'
import { choose } from '../platform/dialogs'
import { $Android_Permission_Set, type PhonePermissions } from './permissions'

vi.mock('../platform/app', () => ({ systemName: vi.fn(() => 'Android') }))
vi.mock('../platform/dialogs', () => ({ choose: vi.fn() }))
stubStorage()

test("a user who has denied a permission for good isn't asked again until the settings change", async () => {
  // A phone that reports the permission as missing and answers every request with -1, the denial
  // for good.
  const phone = { isGranted: vi.fn(() => false), ask: vi.fn(async () => -1 as const), openSettings: vi.fn() } satisfies PhonePermissions
  vi.mocked(choose).mockResolvedValueOnce(1)
  expect(await $Android_Permission_Set('CAMERA', phone)).toBe(false)
  vi.mocked(choose).mockResolvedValueOnce(0)
  expect(await $Android_Permission_Set('CAMERA', phone)).toBe(false)
  expect(vi.mocked(choose).mock.lastCall![0]).toContain('相机权限未开启')
  // Two attempts led to one request and one visit to the settings.
  expect([phone.ask, phone.openSettings].map(({ mock }) => mock.calls.length)).toEqual([1, 1])

  // Finding the permission granted once ends the remembered denial, so the next attempt asks again
  // and the count rises to 2.
  phone.isGranted.mockReturnValueOnce(true)
  expect(await $Android_Permission_Set('CAMERA', phone)).toBe(true)
  vi.mocked(choose).mockResolvedValueOnce(1)
  await $Android_Permission_Set('CAMERA', phone)
  expect(phone.ask).toHaveBeenCalledTimes(2)

  // On iOS the result is true without asking, although `isGranted` returns false again.
  vi.mocked(systemName).mockReturnValueOnce('iOS')
  expect(await $Android_Permission_Set('CAMERA', phone)).toBe(true)
  expect(phone.ask).toHaveBeenCalledTimes(2)
})
