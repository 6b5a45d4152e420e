import { paperWidth } from '../lib/receipt'
import { cutToWidth, getBLen } from '../lib/text'
import { deciduousTeeth } from './tooth'

interface Line {
  str: string
}

const half = (paperWidth - 2) / 2

/** Cuts a text to a display width and appends `fill` if it was cut. */
function subString(text: string, width: number, fill = ''): string {
  return getBLen(text) <= width ? text : cutToWidth(text, width) + fill
}

function cross([topRight, topLeft, bottomRight, bottomLeft]: string[], rule: string): Line[] {
  return [`${topRight}┃${topLeft}`, `${rule}╋${rule}`, `${bottomRight}┃${bottomLeft}`].map((str) => ({ str }))
}

/** Draws a tooth position in three receipt lines: the quadrants around a cross, teeth next to its centre line. */
function pringttoothlocal(toothmap: readonly string[]): Line[] {
  const blocks = toothmap.map((text, quadrant) => {
    const blanks = ' '.repeat(Math.max(half - getBLen(text), 0))
    const teeth = subString(text, half)
    return quadrant % 2 ? teeth + blanks : blanks + teeth
  })
  return cross(blocks, '-'.repeat(half))
}

// A chart with a fixed column per tooth follows.

/** The teeth of a quadrant. Undefined for a text without separators. */
function iscontain(text: string): string | string[] | undefined {
  if (!text) return text
  if (text.includes(',')) return text.split(',')
  if (text.includes(' ')) return text.split(' ')
}

/** The column of a tooth. Mirrored quadrants have their last tooth on the far left. */
function getsublocal(tooth: string, isDeciduous: boolean, mirrored: boolean): number {
  const slot = isDeciduous ? deciduousTeeth.indexOf(tooth) : Number(tooth) - 1
  if (slot < 0) return 0
  return mirrored ? (isDeciduous ? 4 : 7) - slot : slot
}

function pringttoothlocal2(toothmap: readonly string[], isDeciduous: boolean): Line[] {
  const blank = isDeciduous ? '  ' : ' '
  const blocks = toothmap.map((text, quadrant) => {
    const teeth = iscontain(text)
    if (!Array.isArray(teeth)) return ''
    const slots = Array<string>(isDeciduous ? 5 : 8).fill(blank)
    for (const tooth of teeth) slots[getsublocal(tooth, isDeciduous, quadrant % 2 === 0)] = tooth
    return slots.join(' ')
  })
  return cross(blocks, '-'.repeat(isDeciduous ? 14 : half))
}

/** Pads the prefix and the value to one column more than the width, unless the text is longer. */
function makestr(value: string | number, width: number, prefix = ''): string {
  const text = prefix + value
  const room = width - getBLen(text)
  return room > 0 ? ' '.repeat(room + 1) + text : text
}

export const kztooth = { pringttoothlocal, subString, iscontain, getsublocal, pringttoothlocal2, makestr }
