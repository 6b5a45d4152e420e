/*
 * Holds the drawings of the slides as data: blocks on a phone's screen, two icons on cards and
 * sometimes a large icon. Repeated shapes are computed, by `rows` or by mapping over positions,
 * and the rest is listed block by block. `satisfies` checks each picture but keeps the names of
 * the entries, from which the type at the end is taken.
 */
import type { IconName } from '../../ui'

type Tone = 'brand' | 'soft' | 'accent' | 'line' | 'card'

/** A rounded box on the screen of the drawn phone, which is 96 wide and 184 high. */
type Block = readonly [x: number, y: number, width: number, height: number, tone: Tone, radius?: number]

interface Picture {
  /**
   * In the pictures below, a box comes before the blocks that lie within it.
   */
  screen: readonly Block[]
  /** A large icon on the screen. */
  sign?: { icon: IconName; x: number; y: number; size: number }
  /** The icons on the cards to the left and right of the phone. */
  cards: readonly [IconName, IconName]
}

/**
 * `height` is the distance from one row to the next; the content of a row is 20 high. rows(106, 2)
 * starts rows at 106 and 136, so the last ends at 156, above the block at 166.
 */
const rows = (top: number, count: number, height = 30): Block[] =>
  Array.from({ length: count }, (_, row) => top + row * height).flatMap((y): Block[] => [
    [6, y, 20, 20, 'soft', 10],
    [32, y + 3, 34, 5, 'brand', 2.5],
    [32, y + 12, 50, 4, 'line', 2],
  ])

/** The slides of the start page and the trial page. */
export const pictures = {
  start_001: {
    screen: [
      ...[0, 1, 2, 3, 4].map((day): Block => [6 + day * 17.5, 8, 14, 18, day === 2 ? 'brand' : 'soft', 5]),
      [6, 38, 84, 30, 'soft', 7], [14, 46, 34, 5, 'brand', 2.5], [14, 56, 52, 4, 'card', 2],
      [6, 74, 84, 44, 'brand', 7], [14, 83, 40, 5, 'card', 2.5], [14, 94, 56, 4, 'soft', 2], [14, 103, 28, 4, 'soft', 2],
      [6, 124, 84, 30, 'soft', 7], [14, 132, 28, 5, 'brand', 2.5], [14, 142, 48, 4, 'card', 2],
      [6, 160, 84, 18, 'line', 7],
    ],
    cards: ['calendar', 'clock'],
  },
  start_002: {
    screen: [[6, 8, 84, 88, 'soft', 12], ...rows(106, 2), [6, 166, 84, 12, 'brand', 6]],
    sign: { icon: 'tooth', x: 18, y: 22, size: 60 },
    cards: ['person', 'shield'],
  },
  start_003: {
    screen: [
      [6, 8, 40, 34, 'brand', 7], [13, 16, 18, 4, 'soft', 2], [13, 26, 26, 7, 'card', 3],
      [50, 8, 40, 34, 'soft', 7], [57, 16, 18, 4, 'card', 2], [57, 26, 22, 7, 'brand', 3],
      [6, 50, 84, 84, 'soft', 9],
      ...[26, 42, 34, 58, 48].map((height, at): Block => [15 + at * 14, 124 - height, 9, height, at === 3 ? 'accent' : 'brand', 3]),
      [6, 144, 60, 5, 'line', 2.5], [6, 156, 84, 5, 'line', 2.5], [6, 168, 44, 5, 'line', 2.5],
    ],
    cards: ['trend', 'coin'],
  },
  exper001: {
    screen: [[6, 8, 84, 16, 'soft', 8], ...rows(36, 5)],
    cards: ['folder', 'message'],
  },
  exper002: {
    screen: [
      [6, 8, 84, 134, 'soft', 9], [28, 20, 40, 6, 'brand', 3],
      ...[40, 54, 68, 82].flatMap((y): Block[] => [[16, y, 34, 5, 'card', 2.5], [64, y, 16, 5, 'card', 2.5]]),
      [16, 102, 64, 1.5, 'brand', 0], [16, 114, 20, 8, 'brand', 3], [54, 113, 26, 10, 'accent', 3],
      [6, 154, 84, 22, 'brand', 8], [34, 163, 28, 4, 'card', 2],
    ],
    cards: ['wallet', 'coupon'],
  },
  exper003: {
    screen: [0, 1, 2, 3, 4, 5].flatMap((at): Block[] => {
      // Two columns and three rows: the index 3 gives x = 6 + 44 = 50 and y = 8 + 58 = 66. The
      // last row starts at 124 and ends at 176, within the screen's 184.
      const [x, y] = [6 + (at % 2) * 44, 8 + Math.floor(at / 2) * 58]
      return [[x, y, 40, 52, 'soft', 7], [x + 10, y + 8, 20, 20, at === 3 ? 'accent' : 'brand', 5], [x + 8, y + 36, 24, 4, 'card', 2]]
    }),
    cards: ['stock', 'roster'],
  },
} satisfies Record<string, Picture>

export type PictureName = keyof typeof pictures
