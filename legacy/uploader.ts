import { choosePhotos } from '../core/upload'
import { sizesOf, type PhotoSettings } from '../core/upload/picture-sizes'
import { untilStored, type Stored } from '../core/upload/sending'
import { pictureOf } from '../core/upload/store'
import { fileAddress, getServerFile } from '../core/stored-files'
import { drawn, openPicture } from '../platform/images'

/** The pictures of one upload by file name, with their state. */
export interface Batch { planNumber: number; upproObj: Record<string, { ended?: true }>; isStopped?: boolean }

/** Records a finished picture. Calls `done` after the last one. */
export function checktask({ planNumber, upproObj, isStopped }: Batch, { localname, error }: { localname: string; error?: unknown }, done: () => void): void {
  if (isStopped || error) return
  if (upproObj[localname]) upproObj[localname].ended = true
  const all = Object.values(upproObj)
  if (all.length === planNumber && all.every(({ ended }) => ended)) done()
}

/** Encodes the picture as a data address, at full size and JPEG quality. */
export async function getBase64(picture: Blob): Promise<string> {
  const pixels = await openPicture(picture)
  const address = drawn(pixels, pixels).toDataURL('image/jpeg', 1)
  pixels.close()
  return address
}

export const getObjectUrl = (file: Blob): string => URL.createObjectURL(file)
export const convertBase64ToImg = (dataAddress: string): string => URL.createObjectURL(pictureOf(dataAddress))

/** The address of a stored signature. */
export function getlistwithstr(storedName: string, callback: (shown: { imgUrl: string; FileDirectory: string }) => void): void {
  const { OssPath: FileDirectory = '' } = getServerFile()
  callback({ imgUrl: fileAddress(FileDirectory, storedName), FileDirectory })
}

const usual: PhotoSettings = {
  orgfname: false, pictype: '_m', imgfrom: 0, multiple: false, maximum: 5,
  orgsize: true, max_width: 0, stand: false, stand_width: 300, thumb: true, thumb_width: 100,
}

/** Takes or chooses pictures and stores them one by one. `callback` receives each. */
export async function GetuploadImg(options: PhotoSettings, callback: (stored: Stored) => void): Promise<void> {
  const settings = { ...usual, ...options }
  for (const picture of await choosePhotos(settings)) {
    const stored = await untilStored(await sizesOf(picture, settings))
    if (stored) callback(stored)
  }
}
