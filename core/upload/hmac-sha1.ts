// An implementation of our own, because browsers offer `crypto.subtle` only over HTTPS and many clinics' servers use
// plain HTTP.

const block = 64

/**
 * `>>>` fills with zeros. `>>` would copy the sign bit into the rotated bits.
 */
const rotate = (word: number, bits: number) => (word << bits) | (word >>> (32 - bits))

/** One entry per twenty of a block's eighty steps. */
const rounds: [mix: (b: number, c: number, d: number) => number, constant: number][] = [
  [(b, c, d) => (b & c) | (~b & d), 0x5a827999],
  [(b, c, d) => b ^ c ^ d, 0x6ed9eba1],
  [(b, c, d) => (b & c) | (b & d) | (c & d), 0x8f1bbcdc],
  [(b, c, d) => b ^ c ^ d, 0xca62c1d6],
]

function sha1(message: Uint8Array): Uint8Array<ArrayBuffer> {
  // Nine more bytes make room for the end mark and an eight-byte length: 55 bytes fit one block,
  // 56 need two.
  const padded = new Uint8Array(Math.ceil((message.length + 9) / block) * block)
  padded.set(message)
  padded[message.length] = 0x80
  const words = new DataView(padded.buffer)
  // The length counts bits and fills only the last four bytes, so messages must stay below 512 MB.
  // `DataView` writes the high byte first, as SHA-1 demands.
  words.setUint32(padded.length - 4, message.length * 8)

  let state: [number, number, number, number, number] = [0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476, 0xc3d2e1f0]
  const w = new Int32Array(80)
  for (let start = 0; start < padded.length; start += block) {
    let [a, b, c, d, e] = state
    for (let i = 0; i < 80; i++) {
      // The first sixteen words come from the block, the others from earlier words.
      w[i] = i < 16 ? words.getInt32(start + 4 * i) : rotate(w[i - 3]! ^ w[i - 8]! ^ w[i - 14]! ^ w[i - 16]!, 1)
      const [mix, constant] = rounds[Math.floor(i / 20)]!
      // `| 0` brings the sum back to 32 bits.
      const next = (rotate(a, 5) + mix(b, c, d) + constant + e + w[i]!) | 0
      e = d
      d = c
      c = rotate(b, 30)
      b = a
      a = next
    }
    // Adding the previous state chains the blocks, so their order counts.
    state = [(a + state[0]) | 0, (b + state[1]) | 0, (c + state[2]) | 0, (d + state[3]) | 0, (e + state[4]) | 0]
  }

  const digest = new DataView(new ArrayBuffer(20))
  state.forEach((word, i) => digest.setInt32(4 * i, word))
  return new Uint8Array(digest.buffer)
}

const joined = (...parts: Uint8Array[]) => Uint8Array.from(parts.flatMap((part) => [...part]))

/** The HMAC-SHA1 of a text in Base64. */
export function hmacSha1(secret: string, text: string): string {
  const bytes = new TextEncoder()
  let key = bytes.encode(secret)
  // A longer key is replaced by its 20-byte hash. `pad` fills shorter ones with zeros up to 64
  // bytes.
  if (key.length > block) key = sha1(key)
  const pad = (mask: number) => Uint8Array.from({ length: block }, (_, i) => (key[i] ?? 0) ^ mask)
  // The inner hash covers the 0x36 pad and the text, the outer one the 0x5c pad and the inner
  // digest.
  const digest = sha1(joined(pad(0x5c), sha1(joined(pad(0x36), bytes.encode(text)))))
  // `btoa` takes one character per byte, so 20 bytes become 28 characters.
  return btoa(String.fromCharCode(...digest))
}
