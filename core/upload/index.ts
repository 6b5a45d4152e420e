import type { PhotoSettings } from '../../config/form-types'
import { takePhoto } from '../../platform/camera'
import { actionSheet, stop, toast } from '../../platform/dialogs'
import { chooseDocument, choosePictures } from '../../platform/files'
import { isTold } from '../../platform/told'
import { showWaiting } from '../../platform/waiting'
import { fileText } from '../file-text'
import { fileShow, getServerFile, type PictureEntry } from '../stored-files'
import { putOnServer } from './clinic-server'
import { createfilename, suffixOf } from './names'
import { credentials, putObject } from './object-storage'
import { sizesOf, type PictureSizes } from './picture-sizes'
import { asJpeg, pictureOf, type Put } from './store'

/** What a record keeps of its pictures, and what the page shows. */
export interface ImageResult {
  imglist: PictureEntry[]
  FileDirectory: string
  /** The stored names, joined by ",". */
  Filename: string
}

export interface DocumentResult {
  /** The file's own name, "|" and its stored name. */
  filestr: string
  FileDirectory: string
  Filename: string
}

/** The store that the clinic has chosen, ready to take files. */
async function openStore(): Promise<Put> {
  const mode = String(getServerFile().ServerMode)
  if (mode === '1') return putOnServer
  if (mode !== '0') throw new Error('no store is chosen')
  const granted = await credentials()
  return (upload) => putObject(upload, granted)
}

/** Every upload ends: with what it gives, or with the user knowing why it failed. */
async function uploading<Result>(work: (put: Put, FileDirectory: string) => Promise<Result>): Promise<Result> {
  const done = showWaiting('上传中...')
  try {
    return await work(await openStore(), getServerFile().OssPath ?? '')
  } catch (error) {
    return stop((isTold(error) && error.text) || '上传失败！')
  } finally {
    done()
  }
}

async function choosePhotos({ imgfrom, multiple, maximum = 5 }: PhotoSettings): Promise<File[] | undefined> {
  const source = imgfrom || ((await actionSheet(['拍照', '从相册中选'])) ?? -1) + 1
  if (!source) return undefined
  const photo = source === 1 ? await takePhoto() : undefined
  const photos = photo ? [photo] : source === 2 ? await choosePictures(multiple ? maximum : 1) : undefined
  if (!photos) toast('用户取消操作')
  return photos
}

/** Stores a picture in all its sizes and gives the name by which a record keeps it. */
async function storePicture(put: Put, { suffix, uploads }: PictureSizes): Promise<string> {
  const [stored] = await Promise.all(uploads.map(put))
  return stored.replace(/(_[ms])?\.[^./]*$/, '') + suffix
}

export const kzuploader = {
  /** Call it when a page with pictures opens: the first upload starts sooner. */
  GetuploadSet: (): void => void openStore().catch(() => {}),

  /** Takes or chooses pictures and stores them. Undefined when the user takes none. */
  async photo(settings: PhotoSettings): Promise<ImageResult | undefined> {
    const photos = await choosePhotos(settings)
    return photos && uploading(async (put, FileDirectory) => {
      const pictures: PictureSizes[] = []
      for (const photo of photos) pictures.push(await sizesOf(photo, settings))
      const names = await Promise.all(pictures.map((picture) => storePicture(put, picture)))
      const Filename = names.join(',')
      return { imglist: fileShow(FileDirectory, Filename, settings.pictype).imglist, FileDirectory, Filename }
    })
  },

  /** Lets the user choose one file of any kind and stores it. */
  async document(): Promise<DocumentResult | undefined> {
    const file = await chooseDocument()
    return file && uploading(async (put, FileDirectory) => {
      const Filename = await put({ name: createfilename() + suffixOf(file), content: asJpeg(file), isDocument: true })
      return { filestr: fileText([{ label: file.name, filename: Filename }]), FileDirectory, Filename }
    })
  },

  /** Stores a picture that the app has drawn, given as a data address. */
  signature: (dataAddress: string): Promise<{ tmp: string; FileDirectory: string }> =>
    uploading(async (put, FileDirectory) => {
      const tmp = await put({ name: `${createfilename()}.png`, content: pictureOf(dataAddress) })
      return { tmp, FileDirectory }
    }),
}
