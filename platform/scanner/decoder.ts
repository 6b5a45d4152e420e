import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill'
// The version that belongs to the detector.
import decoder from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { stop } from '../dialogs'
import { drawn, fitWidth, openPicture } from '../images'

const prepare = () => prepareZXingModule({ overrides: { locateFile: () => decoder } })
prepare()

// Always our own decoder: the one built into some phones relies on services that many phones here lack.
// Product codes, label printers' codes and codes on medical devices. Rarer formats cause misreadings.
const formats = ['qr_code', 'ean_13', 'ean_8', 'upc_a', 'upc_e', 'code_128', 'code_39', 'code_93', 'itf', 'data_matrix', 'pdf417'] as const

let detector: BarcodeDetector | undefined
/** Loads the decoder, about 1 MB, on first use. */
export const openDetector = () => (detector ??= new BarcodeDetector({ formats: [...formats] }))

interface FoundCode {
  text: string
  format: string
}

export async function readCode(image: HTMLVideoElement | HTMLCanvasElement): Promise<FoundCode | undefined> {
  const [code] = await openDetector().detect(image).catch(() => {
    // Loading the decoder failed. The next scan loads it again.
    purgeZXingModule()
    prepare()
    return stop('遇到错误,请稍后再试')
  })
  return code && { text: code.rawValue, format: code.format }
}

/** Reads a code from a picture. Undefined if there is none or the picture can't be opened. */
export async function readPicture(picture: Blob): Promise<FoundCode | undefined> {
  const pixels = await openPicture(picture).catch(() => undefined)
  if (!pixels) return undefined
  const canvas = drawn(pixels, fitWidth(pixels, 1600))
  pixels.close()
  return readCode(canvas)
}
