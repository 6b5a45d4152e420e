import { chooseFiles } from '../files'
import { present } from '../overlay'

const CameraView = () => import('./CameraView.vue')

/** Takes one photo. Undefined if the user takes none. */
export async function takePhoto(): Promise<File | undefined> {
  // The phone's own camera app has the better focus, light and zoom. Only phones can open it from a page.
  if ('capture' in HTMLInputElement.prototype) return (await chooseFiles({ accept: 'image/*', capture: 'environment' }))[0]
  return present<File>(CameraView)
}
