/**
 * The teeth that a record concerns: one text per quadrant, in the order of `quadrants`, as seen from the patient.
 * Permanent teeth are the digits 1 to 8 without separators, deciduous ones Ⅰ to Ⅴ separated by blanks. Typed texts are
 * kept unchanged.
 */
export type ToothMap = [TopRight: string, TopLeft: string, BottomRight: string, BottomLeft: string]

export const quadrants = ['TopRight', 'TopLeft', 'BottomRight', 'BottomLeft'] as const
type ToothFields = Record<(typeof quadrants)[number], string>

export const toothmapOf = (record: Partial<Record<keyof ToothFields, string | null>>): ToothMap =>
  quadrants.map((name) => record[name] ?? '') as ToothMap

/** Completes a value from outside: missing quadrants are empty. */
export const wholeToothmap = (texts: readonly string[] = []): ToothMap => quadrants.map((_, at) => texts[at] ?? '') as ToothMap

export const toothFieldsOf = (toothmap: ToothMap): ToothFields =>
  Object.fromEntries(quadrants.map((name, i) => [name, toothmap[i] ?? ''])) as ToothFields

export const quadrantNames = ['右上', '左上', '右下', '左下'] as const

/** The teeth as a short text, e.g. "右上123 左下4". */
export const teethInWords = (record: Partial<Record<keyof ToothFields, unknown>>): string =>
  quadrants.map((name, at) => record[name] && `${quadrantNames[at]}${String(record[name])}`).filter(Boolean).join(' ')

/** The parts of the mouth that can be marked with one tap. */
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

/** The teeth of a quadrant from left to right in the chart. */
export function teethOf(quadrant: number, isDeciduous: boolean): string[] {
  const teeth = [...(isDeciduous ? deciduousTeeth : permanentTeeth)]
  return quadrant % 2 ? teeth : teeth.reverse()
}

export const wholeQuadrant = (quadrant: number, isDeciduous: boolean): string =>
  teethOf(quadrant, isDeciduous).join(isDeciduous ? ' ' : '')

/** Appends a tooth. Order and repetitions are kept. */
export const addTooth = (text: string, tooth: string): string =>
  text && deciduousTeeth.includes(tooth) ? `${text} ${tooth}` : text + tooth

/** Removes a tooth and its separator. */
const removeTooth = (text: string, tooth: string): string =>
  text.replaceAll(tooth, '').replace(/^[\s,，、]+|[\s,，、]+$|([\s,，、])[\s,，、]+/g, '$1')

/** The text without the quadrant's number, which some users type before each tooth: "16,17" are the teeth 6 and 7. */
const withoutQuadrant = (text: string): string =>
  /^([1-4])[1-8]+([\s,，、]+\1[1-8]+)+$/.test(text) ? text.replace(/\b\d/g, '') : text

export const hasTooth = (text: string, tooth: string): boolean => withoutQuadrant(text).includes(tooth)

export const toggleTooth = (text: string, tooth: string): string =>
  (hasTooth(text, tooth) ? removeTooth : addTooth)(withoutQuadrant(text), tooth)

/** Whether the value contains deciduous teeth, for records that don't tell. */
export const hasDeciduous = (toothmap: ToothMap): boolean =>
  toothmap.some((text) => deciduousTeeth.includes(text.split(' ')[0]!))

/** Counts the teeth and ignores other typed text. */
export const countTeeth = (toothmap: ToothMap): number => toothmap.map(withoutQuadrant).join('').replace(/[^1-8Ⅰ-Ⅴ]/g, '').length
