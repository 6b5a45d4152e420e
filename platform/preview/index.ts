import { present } from '../overlay'

const PictureView = () => import('./PictureView.vue')

/**
 * Shows a picture in full screen. `status` describes `other`: 1 is the picture's original size, 2 its standard size,
 * 0 means that there is none.
 */
export async function previewPicture(address: string, status: 0 | 1 | 2 = 0, other = ''): Promise<void> {
  await present(PictureView, { address, status, other })
}
