import { toast } from '../dialogs'
import { present } from '../overlay'

export interface Scanned {
  text: string
  /** The format as named by the detector, e.g. "qr_code". Empty if the code was typed. */
  format: string
  from: 'camera' | 'picture' | 'hand'
}

const ScannerOverlay = () => import('./ScannerOverlay.vue')

/**
 * Opens the scanner and returns the code's text, or undefined if the user leaves it. Removes quotes, as product codes are
 * searched without them, unless `asItIs`.
 */
export async function scan({ asItIs = false } = {}): Promise<string | undefined> {
  const code = await present<Scanned>(ScannerOverlay)
  if (!code) return undefined
  toast('扫描成功')
  return code.text.replace(asItIs ? /\n/g : /["\n]/g, '')
}
