import { present } from '../overlay'

const PictureView = () => import('./PictureView.vue')

/**
 * Shows a picture over the whole screen. `status` says what `other` is: 1 the picture in full size,
 * 2 its usual size, 0 nothing.
 */
export async function previewPicture(address: string, status: 0 | 1 | 2 = 0, other = ''): Promise<void> {
  await present(PictureView, { address, status, other })
}
