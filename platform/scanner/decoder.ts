import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
// Comes with the detector, in the one version that fits it.
import decoder from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { drawn, fitWidth, openPicture } from '../images'

// Always our own: the detector that some phones bring works only with services that many of them lack here.
prepareZXingModule({ overrides: { locateFile: () => decoder }, fireImmediately: true })

// Product codes, what printers of labels use, and the codes on medical devices. Rarer ones are mostly misread.
const detector = new BarcodeDetector({
  formats: ['qr_code', 'ean_13', 'ean_8', 'upc_a', 'upc_e', 'code_128', 'code_39', 'code_93', 'itf', 'data_matrix', 'pdf417'],
})

export interface FoundCode {
  text: string
  format: string
}

export async function readCode(image: HTMLVideoElement | HTMLCanvasElement): Promise<FoundCode | undefined> {
  const [code] = await detector.detect(image)
  return code && { text: code.rawValue, format: code.format }
}

/** Looks for a code in a picture from the gallery. A picture that can't be opened has none. */
export async function readPicture(picture: Blob): Promise<FoundCode | undefined> {
  try {
    const pixels = await openPicture(picture)
    const canvas = drawn(pixels, fitWidth(pixels, 1600))
    pixels.close()
    return await readCode(canvas)
  } catch {
    return undefined
  }
}
