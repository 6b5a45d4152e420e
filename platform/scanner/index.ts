import { toast } from '../dialogs'
import { present } from '../overlay'

export interface Scanned {
  text: string
  /** The kind of code, as the detector names it: "qr_code", "ean_13". Empty for a code typed by hand. */
  format: string
  from: 'camera' | 'picture' | 'hand'
}

const ScannerOverlay = () => import('./ScannerOverlay.vue')

/**
 * Lays the scanner over the page. Answers the text of a bar code or QR code; undefined when the user leaves it. Goods are
 * searched by codes without quotes; `asItIs` keeps them.
 */
export async function scan({ asItIs = false } = {}): Promise<string | undefined> {
  const code = await present<Scanned>(ScannerOverlay)
  if (!code) return undefined
  toast('扫描成功')
  return code.text.replace(asItIs ? /\n/g : /["\n]/g, '')
}
