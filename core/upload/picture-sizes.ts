import { stop } from '../../platform/dialogs'
import { drawn, fitWidth, openPicture, toJpeg } from '../../platform/images'
import type { PictureSize } from '../../records/stored-names'
import { createfilename, suffixOf } from './names'
import { asJpeg, Unusable, type StoredParts, type Upload } from './store'

export interface PhotoSettings {
  /** 0: camera or album, 1: camera, 2: album. */
  imgfrom?: 0 | 1 | 2
  multiple?: boolean
  maximum?: number
  thumb?: boolean
  thumb_width?: number
  stand?: boolean
  stand_width?: number
  max_width?: number
  orgsize?: boolean
  orgfname?: boolean
  pictype?: PictureSize
  /** The sizes that taps switch between: s, m and o, separated by commas. */
  levellist?: string
}

/** The copies to make of a picture: their suffixes and maximum widths. */
export function copiesOf({ orgsize, max_width = 0, stand, stand_width = 300, thumb, thumb_width = 100 }: PhotoSettings) {
  const copies: { ending: string; limit: number }[] = []
  if (orgsize && max_width > 0) copies.push({ ending: '', limit: max_width })
  if (stand) copies.push({ ending: '_m', limit: stand_width })
  if (thumb) copies.push({ ending: '_s', limit: thumb_width })
  return copies
}

/** The picture, scaled down if needed, and its copies. Their names differ by suffix. */
export async function sizesOf(picture: File, settings: PhotoSettings): Promise<StoredParts> {
  const copies = copiesOf(settings)
  const isNarrowed = copies[0]?.ending === ''
  const suffix = isNarrowed ? '.jpg' : suffixOf(picture)
  const name = createfilename()
  const uploads: Upload[] = []
  if (!isNarrowed && (settings.orgsize || !copies.length)) uploads.push({ name: name + suffix, content: asJpeg(picture) })

  const pixels = await openPicture(picture).catch(() => {
    throw new Unusable('no picture', { text: '图片无法打开，请重新选择' })
  })
  for (const { ending, limit } of copies) {
    const jpeg = await toJpeg(drawn(pixels, fitWidth(pixels, limit))).catch(() => stop('压缩图片失败，请稍候再试', true))
    uploads.push({ name: `${name}${ending}.jpg`, content: jpeg })
  }
  pixels.close()
  return { suffix, uploads }
}
