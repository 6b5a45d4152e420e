/*
 * Gets pictures or a video from the camera or the gallery, after asking the user for the source
 * where it isn't settled. Cancelling shows a toast and gives an empty list or undefined.
 */
import { takePhoto } from '../../platform/camera'
import { actionSheet, alert, stop, toast } from '../../platform/dialogs'
import { chooseFiles, choosePictures } from '../../platform/files'
import { localStorageUtils } from '../storage'
import type { PhotoSettings } from './picture-sizes'

/** Takes pictures from the camera or the gallery, as the user chooses. */
export async function choosePhotos({ imgfrom, multiple, maximum = 5 }: PhotoSettings): Promise<File[]> {
  // Sources count from 1 (camera, gallery), the sheet's answers from 0. A dismissed sheet gives -1
  // + 1 = 0, which ends the choice without a toast.
  const source = imgfrom || ((await actionSheet(['拍照', '从相册中选'])) ?? -1) + 1
  if (!source) return []
  const photo = source === 1 ? await takePhoto() : undefined
  const photos = photo ? [photo] : source === 2 ? await choosePictures(multiple ? maximum : 1) : undefined
  if (!photos) toast('用户取消操作')
  return photos ?? []
}

/** Takes or chooses a video. Asks again if it exceeds the clinic's maximum size. */
export async function chooseVideo(): Promise<File | undefined> {
  // A missing, zero or non-numeric switch gives 10.
  const megabytes = Number(localStorageUtils.getParam<{ videosize?: number }>('QueryFlag', 'json').videosize) || 10
  for (;;) {
    const source = await actionSheet(['录像', '从手机相册选择'])
    if (source === undefined) return undefined
    const [video] = await chooseFiles({ accept: 'video/mp4', ...(source === 0 && { capture: 'environment' }) })
    if (!video) return void toast(source === 0 ? '取消录制' : '您取消了选择录像')
    // The limit itself still fits: 10 MB are 10,485,760 bytes. The ending is checked only after
    // the size.
    if (video.size <= megabytes * 1024 * 1024) return video.name.endsWith('.mp4') ? video : stop('请选择.mp4的视频！')
    await alert(`已超出最大限制${megabytes}M，请重新选择！`, '提示')
  }
}
