import { standing } from '../../records/appointment'
import type { Tone } from '../row-types'

/** The colour for the state of a number in the queue. */
export const callTone = ({ CallFlag }: { CallFlag?: number }): Tone | undefined => (['blue', 'red', 'red', 'violet', 'green'] as const)[CallFlag ?? -1]

/** The colour for the state of a lab order. */
export const labTone = (state: number): Tone | undefined => ({ 0: 'orange', 1: 'blue', 5: 'green', 6: 'grey' } as const)[state]

/** The colour for the state of an order of goods. */
export const issueTone = (state: number): Tone | undefined => (['orange', 'blue', 'green', 'grey'] as const)[state]

/** The colour for the state of an appointment in configured lists. Guests who came have none. */
export const predateTone = ({ PredateState }: { PredateState?: unknown }): Tone | undefined =>
  ({ 0: 'red', 1: 'red', 2: 'blue', 3: 'green', 5: 'red', 9: 'grey' } as const)[PredateState as number]

/** The colour for the state of an appointment in the appointment book. */
export const standingTone = (of: Parameters<typeof standing>[0]): Tone =>
  ({ online: 'orange', open: 'red', notified: 'blue', came: 'grey', over: 'grey' } as const)[standing(of)]
