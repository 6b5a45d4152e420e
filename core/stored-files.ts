import { openAddress } from '../platform/app'
import { stop } from '../platform/dialogs'
import { openFile } from '../platform/files'
import { showWaiting } from '../platform/waiting'
import { filesOf, inSize, type AttachedFile, type PictureSize } from '../records/stored-names'
import { signIns, storedUser } from './user'
import { RemoteHost } from './remote-host'
import { kzmuiAjax, standardHeaders } from './request'
import { localStorageUtils } from './storage'

/** The clinic's file storage, as told at the sign-in. */
interface StorageChoice {
  /** 0: object storage. 1: the clinic's own server. */
  ServerMode?: number | string
  /** The clinic's folder in the object storage. */
  ServerName?: string
  /** The prefix of stored names: a web address for object storage, otherwise a folder on the clinic's server. */
  OssPath?: string
}

export const getServerFile = (): StorageChoice => localStorageUtils.getParam<StorageChoice>('ServerFile', 'json')

const isWebAddress = (text: string) => /^https?:/i.test(text)

/** Encodes a path for the query of an address. */
export const encodePath = (path: string): string =>
  encodeURIComponent(path).replace(/%2F/g, '/').replace(/%3A/g, ':')

/** The folder of a record's files. Old records have none. */
const folderOf = (FileDirectory?: string | null) => FileDirectory || getServerFile().OssPath || ''

const pathOf = (FileDirectory: string | null | undefined, storedName: string) =>
  isWebAddress(storedName) ? storedName : folderOf(FileDirectory) + storedName

/**
 * The current address of a stored file. It may contain the session token, so don't store it: records contain the stored name
 * and `FileDirectory`. In templates and computed values it changes with the next sign-in.
 */
export function fileAddress(FileDirectory: string | null | undefined, storedName: string): string {
  const path = pathOf(FileDirectory, storedName)
  if (isWebAddress(path)) return path
  void signIns.value
  const token = encodeURIComponent(localStorageUtils.getParam('MEMBER_TOKEN') ?? '')
  return `${RemoteHost().appUrl}/file?Token=${token}&img_file_path=${encodePath(path)}`
}

/**
 * Opens a document. Files from the clinic's own server are downloaded first, because their address contains the session
 * token, which would remain in the browser's history. `hand` opens the address of other files.
 */
export async function openDocument({ label, filename }: AttachedFile, FileDirectory = '', hand = openAddress): Promise<void> {
  const path = pathOf(FileDirectory, filename)
  if (isWebAddress(path)) return hand(path)
  const end = new AbortController()
  const done = showWaiting('正在加载中...', () => end.abort())
  try {
    const response = await fetch(fileAddress(FileDirectory, filename), { signal: end.signal, cache: 'no-store' })
    if (!response.ok) throw new Error(`document: ${response.status}`)
    const ending = filename.replace(/^.*(?=\.)/, '')
    openFile(await response.blob(), label.toLowerCase().endsWith(ending.toLowerCase()) ? label : label + ending)
  } catch {
    if (!end.signal.aborted) stop('文件无法打开，请稍后再试')
  } finally {
    done()
  }
}

export interface PictureEntry {
  filepath_thumb: string
  filepath_stand: string
  filepath_org: string
  /** The address of the requested size. */
  fileshow: string
}

/** A stored picture with its sizes. */
export function pictureOf(FileDirectory: string | null | undefined, storedName: string, shown: PictureSize = '_m'): PictureEntry {
  const address = (size: PictureSize) => fileAddress(FileDirectory, inSize(storedName, size))
  return { filepath_thumb: address('_s'), filepath_stand: address('_m'), filepath_org: address('_o'), fileshow: address(shown) }
}

const storedNames = (text?: string | null) => filesOf(text ?? '').map(({ filename }) => filename)

/** The pictures in a record's field with their sizes. */
export function fileShow(
  FileDirectory: string | null | undefined,
  FileName: string | null | undefined,
  size: PictureSize = '_m',
): { Filename: string; imglist: PictureEntry[] } {
  return { Filename: FileName ?? '', imglist: storedNames(FileName).map((name) => pictureOf(FileDirectory, name, size)) }
}

/** Deletes a file from the object storage. The clinic's own server does this itself. Failures are ignored. */
export function deleteFile(FileDirectory: string | null | undefined, storedName: string, isDocument = false): void {
  if (!storedName || !isWebAddress(folderOf(FileDirectory))) return
  const url = `/delOssFile?file=${encodePath(fileAddress(FileDirectory, storedName))}${isDocument ? '&_filetype=1' : ''}`
  void kzmuiAjax({ url, method: 'post', data: {} }, { quiet: true })
}

/** Deletes the files that a record no longer uses after a save. */
export function deleteDropped(FileDirectory: string | null | undefined, before: string, after: string, isDocument = false): void {
  const used = storedNames(after)
  for (const name of storedNames(before)) if (!used.includes(name)) deleteFile(FileDirectory, name, isDocument)
}

/** Additional headers for saving records of pictures and documents. */
export const fileHeaders = ({ FileType }: { FileType?: number }): Record<string, string> => ({
  ...standardHeaders(),
  CurrentDepartmentID: String(storedUser()?.CurrentDepartmentID ?? 0),
  CurrentLearningStageID: '1',
  ...(FileType === 1 && { _filetype: '1' }),
})
