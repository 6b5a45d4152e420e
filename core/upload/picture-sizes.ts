import type { PhotoSettings } from '../../config/form-types'
import { stop } from '../../platform/dialogs'
import { fitWidth, pictureSize, resized, toJpeg } from '../../platform/images'
import { createfilename, suffixOf } from './names'
import { asJpeg, type Upload } from './store'

/** The copies to make of a picture: the ending of their names, and how wide they may be. */
export function copiesOf({ orgsize, max_width = 0, stand, stand_width = 300, thumb, thumb_width = 100 }: PhotoSettings) {
  const copies: { ending: string; limit: number }[] = []
  if (orgsize && max_width > 0) copies.push({ ending: '', limit: max_width })
  if (stand) copies.push({ ending: '_m', limit: stand_width })
  if (thumb) copies.push({ ending: '_s', limit: thumb_width })
  return copies
}

/** All that is stored of one picture. */
export interface PictureSizes {
  uploads: Upload[]
  /** Ends the name by which a record keeps the picture. */
  suffix: string
}

/** The picture itself, unless it is to be narrowed, and its copies. Their names differ in the ending. */
export async function sizesOf(picture: File, settings: PhotoSettings): Promise<PictureSizes> {
  const size = await pictureSize(picture).catch(() => stop('图片无法打开，请重新选择', true))
  const copies = copiesOf(settings)
  const isCopied = copies[0]?.ending === ''
  const suffix = isCopied ? '.jpg' : suffixOf(picture)
  const name = createfilename()

  const uploads: Upload[] = []
  if (!isCopied && (settings.orgsize || !copies.length)) uploads.push({ name: name + suffix, content: asJpeg(picture) })
  // One after the other: a phone has no room for several large pictures at once.
  for (const { ending, limit } of copies) {
    const fitted = fitWidth(size, limit)
    const jpeg = await resized(picture, fitted).then((pixels) => toJpeg(pixels, fitted)).catch(() => stop('压缩图片失败，请稍候再试', true))
    uploads.push({ name: `${name}${ending}.jpg`, content: asJpeg(jpeg) })
  }
  return { suffix, uploads }
}
