import type { ScreenName } from '../config/screens'
import type { Step } from '../config/types'
import { findStep } from './tables'

/** What a page shows: a screen of the tables, or a step that its opener has built, as plain data. */
export type Shown<Own = Step> = { screen: ScreenName; pagesetting?: undefined } | { screen?: undefined; pagesetting: Own }

/** The step of a page. Without one it can't start, and the user gets the error notice with its way back. */
export function stepOf<Own = Step>({ screen, pagesetting }: Shown<NoInfer<Own>>): Own {
  const step = pagesetting ?? (screen && findStep(screen))
  if (!step) throw new Error(`no screen ${screen}`)
  return step as Own
}
