import { standing } from '../../records/appointment'
import type { Tone } from '../row-types'

/** What the colour of a number in the queue tells. */
export const callTone = ({ CallFlag }: { CallFlag?: number }): Tone | undefined => (['blue', 'red', 'red', 'violet', 'green'] as const)[CallFlag ?? -1]

/** How far a lab order is. */
export const labTone = (state: number): Tone | undefined => ({ 0: 'orange', 1: 'blue', 5: 'green', 6: 'grey' } as const)[state]

/** How far an order of goods is. */
export const issueTone = (state: number): Tone | undefined => (['orange', 'blue', 'green', 'grey'] as const)[state]

/** What the colour of an appointment tells in a list that a table describes. Who has come stands plain. */
export const predateTone = ({ PredateState }: { PredateState?: unknown }): Tone | undefined =>
  ({ 0: 'red', 1: 'red', 2: 'blue', 3: 'green', 5: 'red', 9: 'grey' } as const)[PredateState as number]

/** What it tells in the appointment book. */
export const standingTone = (of: Parameters<typeof standing>[0]): Tone =>
  ({ online: 'orange', open: 'red', told: 'blue', came: 'grey', over: 'grey' } as const)[standing(of)]
