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

export const toothFieldsOf = (toothmap: ToothMap): ToothFields =>
  Object.fromEntries(quadrants.map((name, i) => [name, toothmap[i] ?? ''])) as ToothFields

const permanentTeeth = ['1', '2', '3', '4', '5', '6', '7', '8']
export const deciduousTeeth = ['Ⅰ', 'Ⅱ', 'Ⅲ', 'Ⅳ', 'Ⅴ']

/** The teeth of a quadrant as they stand in the chart: towards the centre line on its left, away from it on its right. */
export function teethOf(quadrant: number, isDeciduous: boolean): string[] {
  const teeth = [...(isDeciduous ? deciduousTeeth : permanentTeeth)]
  return quadrant % 2 ? teeth : teeth.reverse()
}

export const wholeQuadrant = (quadrant: number, isDeciduous: boolean): string =>
  teethOf(quadrant, isDeciduous).join(isDeciduous ? ' ' : '')

/** Whether a value charts deciduous teeth, where the record doesn't say. */
export const hasDeciduous = (toothmap: ToothMap): boolean =>
  toothmap.some((text) => deciduousTeeth.includes(text.split(' ')[0]))

export const countTeeth = (toothmap: ToothMap): number => toothmap.join('').replace(/\s/g, '').length
