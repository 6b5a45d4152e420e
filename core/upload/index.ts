import type { PhotoSettings } from './picture-sizes'
import { takePhoto } from '../../platform/camera'
import { actionSheet, toast } from '../../platform/dialogs'
import { chooseDocument, choosePictures } from '../../platform/files'
import { fileText, originalOf } from '../../records/stored-names'
import { fileShow, getServerFile, type PictureEntry } from '../stored-files'
import { createfilename, suffixOf } from './names'
import { sizesOf, type PictureSizes } from './picture-sizes'
import { openStore, untilStored } from './sending'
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

export interface SignatureResult {
  /** The stored name. */
  tmp: string
  FileDirectory: string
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
  return originalOf(stored, suffix)
}

/** What is done with the stored files. Where it fails, the user can try again as if the upload had failed. */
type Keep<Result> = (result: Result) => unknown

export const kzuploader = {
  /** Call it when a page with pictures opens: the first upload starts sooner. */
  GetuploadSet: (): void => void openStore().catch(() => {}),

  /** Takes or chooses pictures and stores them. Undefined when the user takes none, or gives them up. */
  async photo(settings: PhotoSettings, keep?: Keep<ImageResult>): Promise<ImageResult | undefined> {
    const photos = await choosePhotos(settings)
    if (!photos) return undefined
    const pictures: PictureSizes[] = []
    return untilStored(photos, async (put) => {
      // One after the other: a phone has no room for many.
      for (const photo of photos.slice(pictures.length)) pictures.push(await sizesOf(photo, settings))
      const Filename = (await Promise.all(pictures.map((picture) => storePicture(put, picture)))).join(',')
      const FileDirectory = getServerFile().OssPath ?? ''
      return { imglist: fileShow(FileDirectory, Filename, settings.pictype).imglist, FileDirectory, Filename }
    }, keep)
  },

  /** Lets the user choose one file of any kind and stores it. */
  async document(keep?: Keep<DocumentResult>): Promise<DocumentResult | undefined> {
    const file = await chooseDocument()
    return file && untilStored([file], async (put) => {
      const Filename = await put({ name: createfilename() + suffixOf(file), content: asJpeg(file), isDocument: true })
      return { filestr: fileText([{ label: file.name, filename: Filename }]), FileDirectory: getServerFile().OssPath ?? '', Filename }
    }, keep)
  },

  /** Stores a picture that the app has drawn, given as a data address. */
  async signature(dataAddress: string, keep?: Keep<SignatureResult>): Promise<SignatureResult | undefined> {
    const picture = pictureOf(dataAddress)
    return untilStored([picture], async (put) => {
      const tmp = await put({ name: `${createfilename()}.png`, content: picture })
      return { tmp, FileDirectory: getServerFile().OssPath ?? '' }
    }, keep)
  },
}
