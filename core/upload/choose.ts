import { takePhoto } from '../../platform/camera'
import { actionSheet, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/files'
import type { PhotoSettings } from './picture-sizes'

/** Pictures from the camera or the gallery, as the user likes. */
export async function choosePhotos({ imgfrom, multiple, maximum = 5 }: PhotoSettings): Promise<File[]> {
  const source = imgfrom || ((await actionSheet(['拍照', '从相册中选'])) ?? -1) + 1
  if (!source) return []
  const photo = source === 1 ? await takePhoto() : undefined
  const photos = photo ? [photo] : source === 2 ? await choosePictures(multiple ? maximum : 1) : undefined
  if (!photos) toast('用户取消操作')
  return photos ?? []
}
