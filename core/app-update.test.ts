/*
 * Checks the version comparison on plain strings, and that a failed download or installation ends
 * in its own message without applying the update. The platform modules are mocked, and the
 * confirmation is always accepted, so offerUpdate goes straight on to fetching.
 */
import { expect, test, vi } from 'vitest'
import { complain } from '../platform/dialogs'
import { applyUpdate, fetchUpdate } from '../platform/updates'

vi.mock('./control-centre', () => ({}))
vi.mock('../platform/dialogs', () => ({ confirm: async () => true, alert: vi.fn(), complain: vi.fn() }))
vi.mock('../platform/updates', () => ({ fetchUpdate: vi.fn(), applyUpdate: vi.fn() }))
vi.mock('../platform/app', () => ({}))
const { isNewer, offerUpdate } = await import('./app-update')

// Parts compare as numbers, so 10 beats 9, and a missing part counts as 0: 1.3 equals 1.3.0.
test.each([
  ['1.2.10', '1.2.9', true],
  ['1.2.10', '1.3.0', false],
  ['2.0.0', '1.10.0', true],
  ['1.3', '1.3.0', false],
  ['1.3.1', '1.3', true],
  ['', '0.1.0', false],
  ['1.2.0', '1.2.0', false],
])('version %s is newer than %s: %s', (version, than, newer) => {
  expect(isNewer(version, than)).toBe(newer)
})

test.each([
  [undefined, '下载更新失败！'],
  [async () => false, '安装更新失败！'],
])('a failed update shows $1', async (install, text) => {
  // Undefined means that nothing was downloaded; a function resolving to false means that the
  // installation failed.
  vi.mocked(fetchUpdate).mockResolvedValue(install)
  await offerUpdate('')
  expect(complain).toHaveBeenLastCalledWith(text)
  expect(applyUpdate).not.toHaveBeenCalled()
})
