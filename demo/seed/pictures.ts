/*
 * Draws one greyscale picture of teeth by formula, packs it as a PNG and puts it, or a text, into
 * the clinic's uploads under a given name.
 */
import { crc32, deflateSync } from 'node:zlib'
import type { Clinic } from '../clinic'

const [width, height] = [480, 320]

/** Two rows of bright teeth on a dark background, like an X-ray. */
function brightness(x: number, y: number): number {
  // Runs from -0.5 at the left edge to almost 0.5 at the right. The bite line is at 160 in the
  // middle and 175 at the left edge, and teeth shorten from 88 to 58.
  const across = x / width - 0.5
  const bite = height / 2 + 60 * across * across
  const fromBite = Math.abs(y - bite) - 4
  const length = 88 - 60 * Math.abs(across)
  // Teeth repeat every 30 pixels and narrow from 13 to 6 pixels on either side of their middle.
  const fromMiddle = Math.abs(((x + 6) % 30) - 15)
  const isTooth = fromBite > 0 && fromBite < length && fromMiddle < 13 - (7 * fromBite) / length
  return Math.round(isTooth ? 205 - fromBite * 0.8 + (x * 7 + y * 13) % 9 : 40 + 50 * Math.cos(across * 2.6) * (fromBite < 0 ? 0.3 : 1))
}

function chunk(type: string, data: Uint8Array): Buffer {
  // The checksum covers type and data, the length only the data.
  const body = Buffer.concat([Buffer.from(type), data])
  const [length, check] = [Buffer.alloc(4), Buffer.alloc(4)]
  length.writeUInt32BE(data.length)
  check.writeUInt32BE(crc32(body))
  return Buffer.concat([length, body, check])
}

function xray(): Uint8Array<ArrayBuffer> {
  const head = Buffer.alloc(13)
  head.writeUInt32BE(width, 0)
  head.writeUInt32BE(height, 4)
  // 8-bit greyscale.
  head[8] = 8
  // Each line has one extra leading byte for the PNG filter; zero means unfiltered.
  const lines = Buffer.alloc((width + 1) * height)
  for (let y = 0; y < height; y++) for (let x = 0; x < width; x++) lines[y * (width + 1) + x + 1] = brightness(x, y)
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  return new Uint8Array(Buffer.concat([signature, chunk('IHDR', head), chunk('IDAT', deflateSync(lines)), chunk('IEND', Buffer.alloc(0))]))
}

/**
 * Drawn once and shared by all uploads, so the bytes must not be changed in place.
 */
let drawn: ReturnType<typeof xray> | undefined

/** Stores an X-ray in all sizes and returns its name for the record. */
export function storeXray({ uploads }: Clinic, name: string): string {
  const bytes = (drawn ??= xray())
  for (const size of ['', '_m', '_s']) uploads.set(`${name}${size}.jpg`, { bytes, type: 'image/png' })
  return `${name}.jpg`
}

/** Stores a document and returns its name for the record. */
export function storeText({ uploads }: Clinic, name: string, text: string): string {
  uploads.set(name, { bytes: new TextEncoder().encode(text), type: 'text/plain; charset=utf-8' })
  return name
}
