import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill'
// Comes with the detector, in the one version that fits it.
import decoder from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { stop } from '../dialogs'
import { drawn, fitWidth, openPicture } from '../images'

const prepare = () => prepareZXingModule({ overrides: { locateFile: () => decoder } })
prepare()

// Always our own: the detector that some phones bring works only with services that many of them lack here.
// Product codes, what printers of labels use, and the codes on medical devices. Rarer ones are mostly misread.
const formats = ['qr_code', 'ean_13', 'ean_8', 'upc_a', 'upc_e', 'code_128', 'code_39', 'code_93', 'itf', 'data_matrix', 'pdf417'] as const

let detector: BarcodeDetector | undefined
/** Fetches a megabyte: only for who scans. */
export const openDetector = () => (detector ??= new BarcodeDetector({ formats: [...formats] }))

export interface FoundCode {
  text: string
  format: string
}

export async function readCode(image: HTMLVideoElement | HTMLCanvasElement): Promise<FoundCode | undefined> {
  const [code] = await openDetector().detect(image).catch(() => {
    // The decoder hasn't arrived. The next scan asks for it anew.
    purgeZXingModule()
    prepare()
    return stop('遇到错误,请稍后再试')
  })
  return code && { text: code.rawValue, format: code.format }
}

/** Looks for a code in a picture from the gallery. A picture that can't be opened has none. */
export async function readPicture(picture: Blob): Promise<FoundCode | undefined> {
  const pixels = await openPicture(picture).catch(() => undefined)
  if (!pixels) return undefined
  const canvas = drawn(pixels, fitWidth(pixels, 1600))
  pixels.close()
  return readCode(canvas)
}
