/*
 * Draws 13-digit product codes as black and white bars, either as a screenshot of a web page or as
 * an uncompressed video. Both start from `barsOf`, which turns 13 digits into 95 bars. The last
 * digit is encoded as given; it is neither calculated nor compared with the others.
 */
import type { Page } from '@playwright/test'

const left = ['0001101', '0011001', '0010011', '0111101', '0100011', '0110001', '0101111', '0111011', '0110111', '0001011']
const mirrored = (bars: string) => [...bars].reverse().join('')
const inverted = (bars: string) => [...bars].map((bar) => (bar === '0' ? '1' : '0')).join('')
/** The patterns of the left half that encode the first digit. */
const firstDigit = ['000000', '001011', '001101', '001110', '010011', '011001', '011100', '010101', '010110', '011010']

/** The bars of a 13-digit product code: "1" is black, "0" is white. */
function barsOf(digits: string): string {
  const [first, ...others] = [...digits].map(Number)
  const halves = others.map((digit, at) => {
    if (at >= 6) return inverted(left[digit]!)
    // With the first digit 6 the pattern is "011100", so the digits at 1 to 3 use the mirrored
    // form. There a 0 goes from 0001101 to 1110010 and then to 0100111.
    return firstDigit[first!]![at] === '0' ? left[digit]! : mirrored(inverted(left[digit]!))
  })
  return `101${halves.slice(0, 6).join('')}01010${halves.slice(6).join('')}101`
}

export async function barcodePhoto(phone: Page, digits: string): Promise<Buffer> {
  const page = await phone.context().newPage()
  await page.setContent(`<meta name="viewport" content="width=device-width"><body style="display:flex;margin:60px 40px">${[...barsOf(digits)]
    .map((bar) => `<i style="width:3px;height:160px;background:${bar === '1' ? '#000' : '#fff'}"></i>`).join('')}`)
  const photo = await page.screenshot()
  await page.close()
  return photo
}

/** A film of a bar code for Chromium's fake camera. */
export function barcodeFilm(digits: string): Buffer {
  const [width, height, bar] = [640, 480, 4]
  const bars = barsOf(digits)
  // 95 bars of 4 pixels take 380 of 640, which leaves 130 on each side. There the index lies
  // outside the string, so the pixel becomes white.
  const edge = (width - bars.length * bar) / 2
  const line = Uint8Array.from({ length: width }, (_, x) => (bars[Math.floor((x - edge) / bar)] === '1' ? 16 : 235))
  // The two colour planes of 4:2:0 together need half a byte per pixel, and 128 means no colour.
  const colours = Buffer.alloc((width * height) / 2, 128)
  const frame = Buffer.concat([Buffer.from('FRAME\n'), ...Array<Uint8Array>(height).fill(line), colours])
  return Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420\n`), frame, frame])
}
