/*
 * Follows documents from the choice through upload and save, with the real transfer code between a
 * mocked file chooser and a mocked store. A transfer leaves the list once it is saved or given up,
 * so what is left in `transfers` decides whether `arrived` lets a save proceed.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { chooseDocument } from '../../platform/files'
import { stubStorage } from '../testing'
import { putOnServer } from './clinic-server'
import { useUploads } from './uploads'

// `stop` throws its text here, which turns the message of `arrived` into a rejection that the
// tests can match.
vi.mock('../../platform/dialogs', () => ({ toast: vi.fn(), stop: (text: string) => { throw new Error(text) } }))
vi.mock('../../platform/files', () => ({ chooseDocument: vi.fn() }))
vi.mock('./choose', () => ({}))
vi.mock('./clinic-server', () => ({ putOnServer: vi.fn() }))
vi.mock('./object-storage', () => ({ credentials: vi.fn(), putObject: vi.fn() }))

const put = vi.mocked(putOnServer)
const save = vi.fn()
const report = new File(['report'], 'a.pdf')

beforeEach(() => {
  stubStorage().set('ServerFile', '{"ServerMode":1,"OssPath":"upload/"}')
  vi.mocked(chooseDocument).mockResolvedValue(report)
  // The path looks like that of a small copy on purpose: a document has no `suffix` in its parts,
  // so its record must keep the path unchanged.
  put.mockReset().mockResolvedValue('tmp/1_s.PDF')
  save.mockReset()
})

test('a failed upload prevents the save until it is sent again', async () => {
  const { transfers, document, arrived } = useUploads()
  put.mockRejectedValueOnce(new Error())
  await document(save)
  // `ended` resolves after a failure too. The rejection comes from the transfer that is still in
  // the list.
  await expect(arrived()).rejects.toThrow('有文件上传失败')
  expect(transfers).toMatchObject([{ fault: '上传失败！' }])

  transfers[0]!.again()
  await arrived()
  expect(save.mock.calls).toEqual([[{ Filename: 'tmp/1_s.PDF', FileDirectory: 'upload/' }, report]])
  expect(transfers).toHaveLength(0)
})

test("a file whose record couldn't be saved isn't uploaded again", async () => {
  const { transfers, document, arrived } = useUploads()
  save.mockRejectedValueOnce(new Error())
  await document(save)
  await expect(arrived()).rejects.toThrow()
  // The transfer remembers its stored file, so this try goes straight to `save`: two saves, one
  // upload.
  transfers[0]!.again()
  await arrived()
  expect([save.mock.calls.length, put.mock.calls.length]).toEqual([2, 1])
})

test('an upload fails after 30 seconds without progress, but not for being slow', async () => {
  vi.useFakeTimers()
  const { transfers, document } = useUploads()
  let moves = (_share: number) => {}
  put.mockImplementation((_upload, _signal, onShare) => {
    moves = onShare!
    return new Promise(() => {})
  })
  await document(save)
  // Three steps of 29 seconds make 87 in all, far beyond the limit of 30, but each report of
  // progress restarts the timer. Only the 31 silent seconds afterwards exceed it.
  for (const share of [0.25, 0.5, 0.75]) {
    await vi.advanceTimersByTimeAsync(29_000)
    moves(share)
  }
  expect(transfers).toMatchObject([{ fault: '', share: 0.75 }])
  await vi.advanceTimersByTimeAsync(31_000)
  expect(transfers).toMatchObject([{ fault: '上传失败！' }])
  vi.useRealTimers()
})

test("a cancelled upload isn't saved, even if it arrives", async () => {
  const { transfers, document, arrived } = useUploads()
  let arrive = (_path: string) => {}
  put.mockReturnValue(new Promise((resolve) => (arrive = resolve)))
  await document(save)
  await vi.waitFor(() => expect(put).toHaveBeenCalled())
  // Giving up empties the list before it aborts, so `arrived` has nothing to wait for and the late
  // path must not reach `save`.
  transfers[0]!.giveUp()
  arrive('tmp/1.pdf')
  await arrived()
  expect(save).not.toHaveBeenCalled()
})
