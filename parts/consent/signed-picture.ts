/*
 * Draws one row for each signed line: the label, then its text and the signature. All rows are
 * measured first, because the canvas needs its final height before anything is drawn. Signatures
 * are cropped to their ink and shrunk to fit the row.
 */
import { signedLines, type Signed } from '../../records/documents'

/**
 * All but `scale` are in drawing units. With 3 pixels per unit the picture is 1080 pixels wide.
 */
const [width, margin, rowHeight, lineHeight, scale] = [360, 12, 72, 24, 3]

async function load(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = address
  await image.decode()
  return image
}

/** The area of a signature that contains ink. */
function inkOf(image: HTMLImageElement) {
  const canvas = Object.assign(document.createElement('canvas'), { width: image.width, height: image.height })
  const context = canvas.getContext('2d')!
  context.drawImage(image, 0, 0)
  const { data } = context.getImageData(0, 0, image.width, image.height)
  let [left, top, right, bottom] = [image.width, image.height, 0, 0]
  for (let at = 0; at < data.length / 4; at++) {
    // Each pixel has four bytes, the fourth being its opacity. Fully transparent pixels are not
    // ink.
    if (!data[at * 4 + 3]) continue
    const [x, y] = [at % image.width, Math.floor(at / image.width)]
    left = Math.min(left, x)
    right = Math.max(right, x + 1)
    top = Math.min(top, y)
    // Pixels are visited row by row, so the latest one with ink is also the lowest. `right` and
    // `bottom` lie just past the ink.
    bottom = y + 1
  }
  // Without ink the differences are negative. The minimum of 1 keeps the later division by the
  // size valid.
  return { canvas, left, top, width: Math.max(right - left, 1), height: Math.max(bottom - top, 1) }
}

/**
 * Breaks between any two characters, not only at spaces. An empty text still gives one line, which
 * the row height relies on.
 */
function wrap(context: CanvasRenderingContext2D, text: string, room: number): string[] {
  const lines = ['']
  for (const character of text) {
    if (context.measureText(lines.at(-1) + character).width > room) lines.push('')
    lines[lines.length - 1] += character
  }
  return lines
}

/** Combines all signatures of a form in one picture, as the data address of a PNG. */
export async function signedPicture(signed: Signed): Promise<string> {
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')!
  const font = `16px ${getComputedStyle(document.body).fontFamily}`
  // `measureText` depends on the font, so it is set before the rows are measured.
  context.font = font
  const rows = await Promise.all(signedLines(signed).map(async ({ label, signature, text = '' }) => {
    const left = margin + context.measureText(label).width
    const lines = wrap(context, text, width - margin - left)
    // The first line is included in `rowHeight`: three lines give 72 + 2 * 24 = 120.
    return { label, left, lines, ink: signature ? inkOf(await load(signature)) : undefined, height: rowHeight + (lines.length - 1) * lineHeight }
  }))

  // Changing the size of a canvas resets its context, so the scale and the font have to be set
  // after this.
  canvas.width = width * scale
  canvas.height = rows.reduce((total, { height }) => total + height, 0) * scale
  context.scale(scale, scale)
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  Object.assign(context, { fillStyle: '#000', font, textBaseline: 'middle' })
  let top = 0
  for (const { label, left, lines, ink, height } of rows) {
    context.fillText(label, margin, top + rowHeight / 2)
    lines.forEach((line, at) => context.fillText(line, left, top + rowHeight / 2 + at * lineHeight))
    if (ink) {
      // Never more than half the original size. Ink of 800 by 300 with 276 units of room gets
      // min(0.345, 0.2, 0.5) = 0.2 and is drawn as 160 by 60.
      const fit = Math.min((width - margin - left) / ink.width, (rowHeight - 12) / ink.height, 0.5)
      const [inkWidth, inkHeight] = [ink.width * fit, ink.height * fit]
      context.drawImage(ink.canvas, ink.left, ink.top, ink.width, ink.height, left, top + (rowHeight - inkHeight) / 2, inkWidth, inkHeight)
    }
    top += height
  }
  return canvas.toDataURL('image/png')
}
