import { chooseFiles } from '../files'
import { present } from '../overlay'

const CameraView = () => import('./CameraView.vue')

/** One photo; undefined when the user takes none. */
export async function takePhoto(): Promise<File | undefined> {
  // The phone's own camera app focuses, lights and zooms best. Only phones open it from a page.
  if ('capture' in HTMLInputElement.prototype) return (await chooseFiles({ accept: 'image/*', capture: 'environment' }))[0]
  return present<File>(CameraView)
}
