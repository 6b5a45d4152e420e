/** Replaces characters that the encoding lacks. Two columns wide, like the original. */
const substitute = [0xa3, 0xbf]

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at)

/** Builds the encoding table by decoding all byte pairs, because browsers can only decode GBK. */
function readTable(): Map<string, number[]> {
  const trails = range(0x40, 0xfe).filter((byte) => byte !== 0x7f)
  const pairs = range(0x81, 0xfe).flatMap((lead) => trails.map((trail) => [lead, trail]))
  const characters = new TextDecoder('gbk').decode(Uint8Array.from(pairs.flatMap((pair) => [...pair, 0x0a]))).split('\n')
  return new Map(pairs.map((pair, at) => [characters[at]!, pair]))
}

let table: Map<string, number[]> | undefined

/** Encodes a text for Chinese printers. Control characters are removed, so no text acts as a command. */
export function toGBK(text: string): number[] {
  table ??= readTable().set('¥', [0xa3, 0xa4])
  // The dental character for "bite" isn't in the encoding. Its two components are.
  return text.replaceAll('𬌗', '牙合').replace(/\r\n?/g, '\n').split('').flatMap((character) => {
    const code = character.charCodeAt(0)
    if (code === 0x7f || (code < 0x20 && character !== '\n')) return [0x20]
    return code < 0x80 ? [code] : table!.get(character) ?? substitute
  })
}
