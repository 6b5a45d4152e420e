/**
 * Which teeth a record concerns: one text for each quadrant of the patient's mouth, in the order of
 * `quadrants`. Permanent teeth are the digits 1 to 8 without separators, deciduous ones Ⅰ to Ⅴ with a
 * blank between. Typed texts stay as typed.
 */
export type ToothMap = [TopRight: string, TopLeft: string, BottomRight: string, BottomLeft: string]

export const quadrants = ['TopRight', 'TopLeft', 'BottomRight', 'BottomLeft'] as const
export type ToothFields = Record<(typeof quadrants)[number], string>

export const toothmapOf = (record: Partial<Record<keyof ToothFields, string | null>>): ToothMap =>
  quadrants.map((name) => record[name] ?? '') as ToothMap

/** A value from outside; what is missing is empty. */
export const wholeToothmap = (texts: readonly string[] = []): ToothMap => quadrants.map((_, at) => texts[at] ?? '') as ToothMap

export const toothFieldsOf = (toothmap: ToothMap): ToothFields =>
  Object.fromEntries(quadrants.map((name, i) => [name, toothmap[i] ?? ''])) as ToothFields

export const quadrantNames = ['右上', '左上', '右下', '左下'] as const

/** "右上123 左下4": for rows that have no room for a chart. */
export const teethInWords = (record: Partial<Record<keyof ToothFields, unknown>>): string =>
  quadrants.map((name, at) => record[name] && `${quadrantNames[at]}${String(record[name])}`).filter(Boolean).join(' ')

/** Parts of the mouth that are charted at one tap. */
export const mouthParts: readonly { label: string; quadrants: readonly number[] }[] = [
  { label: '全口', quadrants: [0, 1, 2, 3] },
  { label: '左上', quadrants: [1] },
  { label: '右上', quadrants: [0] },
  { label: '左下', quadrants: [3] },
  { label: '右下', quadrants: [2] },
  { label: '上半口', quadrants: [0, 1] },
  { label: '下半口', quadrants: [2, 3] },
]

const permanentTeeth = ['1', '2', '3', '4', '5', '6', '7', '8']
export const deciduousTeeth = ['Ⅰ', 'Ⅱ', 'Ⅲ', 'Ⅳ', 'Ⅴ']

/** The teeth of a quadrant as they stand in the chart: towards the centre line on its left, away from it on its right. */
export function teethOf(quadrant: number, isDeciduous: boolean): string[] {
  const teeth = [...(isDeciduous ? deciduousTeeth : permanentTeeth)]
  return quadrant % 2 ? teeth : teeth.reverse()
}

export const wholeQuadrant = (quadrant: number, isDeciduous: boolean): string =>
  teethOf(quadrant, isDeciduous).join(isDeciduous ? ' ' : '')

/** Teeth stand in the order in which they were added, and as often. */
export const addTooth = (text: string, tooth: string): string =>
  text && deciduousTeeth.includes(tooth) ? `${text} ${tooth}` : text + tooth

/** Takes the tooth out, with the separator that a typed text may have beside it. */
const removeTooth = (text: string, tooth: string): string =>
  text.replaceAll(tooth, '').replace(/^[\s,，、]+|[\s,，、]+$|([\s,，、])[\s,，、]+/g, '$1')

export const toggleTooth = (text: string, tooth: string): string =>
  text.includes(tooth) ? removeTooth(text, tooth) : addTooth(text, tooth)

/** Whether a value charts deciduous teeth, where the record doesn't say. */
export const hasDeciduous = (toothmap: ToothMap): boolean =>
  toothmap.some((text) => deciduousTeeth.includes(text.split(' ')[0]!))

/** Only the signs for teeth count: users also type words into a quadrant. */
export const countTeeth = (toothmap: ToothMap): number => toothmap.join('').replace(/[^1-8Ⅰ-Ⅴ]/g, '').length
