/*
 * Plays through failed and interrupted uploads with a mocked store and a mocked question to the
 * user. By default the store accepts the file and the user agrees to try again, so each test sets
 * only what differs. The list of waiting notices is real and shared, and must be empty after every
 * test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { tryAgain } from '../../platform/dialogs'
import { goBack } from '../../platform/windows'
import { waiting } from '../../platform/waiting'
import { stubStorage } from '../testing'
import { putOnServer } from './clinic-server'
import { untilStored } from './sending'

vi.mock('../../platform/dialogs', () => ({ tryAgain: vi.fn() }))
vi.mock('./clinic-server', () => ({ putOnServer: vi.fn() }))
vi.mock('./object-storage', () => ({ credentials: vi.fn(), putObject: vi.fn() }))

const photo = new Blob(['photo'])
const store = (keep?: (name: string) => unknown) => untilStored([photo], (put) => put({ name: '1.jpg', content: photo }), keep)

beforeEach(() => {
  // Mode 1 selects `putOnServer` directly, so no credentials are requested.
  stubStorage().set('ServerFile', '{"ServerMode":1}')
  vi.mocked(putOnServer).mockReset().mockResolvedValue('tmp/1.jpg')
  vi.mocked(tryAgain).mockReset().mockResolvedValue(true)
})
afterEach(() => expect(waiting).toHaveLength(0))

test('a photo that does not arrive is sent again as long as the user wants it', async () => {
  vi.mocked(putOnServer).mockRejectedValueOnce(new Error())
  expect(await store()).toBe('tmp/1.jpg')
  expect(tryAgain).toHaveBeenCalledWith('上传失败！', [photo], expect.anything())

  vi.mocked(tryAgain).mockResolvedValue(false)
  // Every try fails from here on, so only the user's refusal can end the loop.
  vi.mocked(putOnServer).mockRejectedValue(new Error())
  expect(await store()).toBeUndefined()
})

test('a stored photo that the record refuses is kept later without a second upload', async () => {
  const keep = vi.fn().mockRejectedValueOnce(new Error()).mockResolvedValue(undefined)
  expect(await store(keep)).toBe('tmp/1.jpg')
  expect([keep.mock.calls.length, vi.mocked(putOnServer).mock.calls.length]).toEqual([2, 1])
})

test('the back key calls off an upload that hangs', async () => {
  // This promise never settles, so nothing but the abort can end the first try. The second one
  // gets the default reply.
  vi.mocked(putOnServer).mockReturnValueOnce(new Promise(() => {}))
  const stored = store()
  // The back key must come after the store has received its signal, or the test wouldn't interrupt
  // a running upload.
  await vi.waitFor(() => expect(putOnServer).toHaveBeenCalled())
  goBack()
  expect(await stored).toBe('tmp/1.jpg')
  expect(tryAgain).toHaveBeenCalledWith('上传已停止', [photo], expect.anything())
  expect(vi.mocked(putOnServer).mock.calls[0]![1].aborted).toBe(true)
})
