/*
 * Checks the addresses that `fileShow` builds from stored names, and which files `deleteDropped`
 * asks the server to delete. All tests share one stubbed storage, which is filled again before
 * each of them, and a fake server that records the requested addresses.
 */
import { beforeEach, expect, test, vi } from 'vitest'
// Loaded in advance, because the last request isn't awaited.
import './arrival'
import { localStorageUtils } from './storage'
import { deleteDropped, fileShow } from './stored-files'
import { stubStorage } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

const kept = stubStorage()
const server = vi.fn(async (_address: string) => Response.json({ code: '001' }))
vi.stubGlobal('fetch', server)

const bucket = 'https://files.example/'
/**
 * The token "a+b" has to arrive encoded, because a bare plus in a query can be read as a space.
 */
const ownServer = 'http://clinic/file?Token=a%2Bb&img_file_path='

beforeEach(() => {
  kept.set('RemoteHost', '{"appUrl":"http://clinic"}')
  // This `OssPath` is the folder for records whose own directory is null or empty.
  kept.set('ServerFile', JSON.stringify({ ServerMode: 0, OssPath: bucket }))
  localStorageUtils.setParam('MEMBER_TOKEN', 'a+b')
  server.mockClear()
})

// The standard size ends in "_m.jpg" even for a PNG or a name without an ending. A label before
// "|" doesn't get into the address, and a complete address ignores the directory.
test.each<[kind: string, directory: string | null, name: string, standard: string, original: string]>([
  ['in object storage', bucket, 'tmp/c/20200507/1.png', `${bucket}tmp/c/20200507/1_m.jpg`, `${bucket}tmp/c/20200507/1.png`],
  ["on the clinic's server", 'up load/', 'tmp/20200507/1.jpg', `${ownServer}up%20load/tmp/20200507/1_m.jpg`, `${ownServer}up%20load/tmp/20200507/1.jpg`],
  ['in an old record without a directory', null, 'old/1', `${bucket}old/1_m.jpg`, `${bucket}old/1`],
  ['in an old record with a name of its own', '', '牙.png|old/1.jpg', `${bucket}old/1_m.jpg`, `${bucket}old/1.jpg`],
  ['with a complete address', 'upload/', 'https://other/v1.2/1.jpg', 'https://other/v1.2/1_m.jpg', 'https://other/v1.2/1.jpg'],
])('a picture %s has a standard and an original address', (_, directory, name, standard, original) => {
  expect(fileShow(directory, name).imglist).toMatchObject([{ fileshow: standard, filepath_org: original }])
})

test('a record may have several pictures or none', () => {
  expect(fileShow(bucket, 'a.jpg,b.jpg', '_s').imglist.map(({ fileshow }) => fileshow)).toEqual([`${bucket}a_s.jpg`, `${bucket}b_s.jpg`])
  expect(fileShow(undefined, null)).toEqual({ Filename: '', imglist: [] })
})

// The first call drops only "b&c.jpg", whose "&" must be encoded or it would start another
// parameter. The second sends nothing, because "upload/" isn't a web address. As nothing is
// awaited, the request has to go out before `deleteDropped` returns.
test('only files that a saved record no longer names are deleted, and only in object storage', () => {
  deleteDropped(bucket, 'a.jpg,b&c.jpg', 'a.jpg')
  deleteDropped('upload/', 'a.jpg', '')
  expect(server.mock.calls.map(([address]) => address)).toEqual([`http://clinic/delOssFile?file=${bucket}b%26c.jpg`])
})
