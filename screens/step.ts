import type { ScreenName } from '../config/screens'
import type { Step } from '../config/types'
import { findStep } from './tables'

/** The step that a page shows: the name of a screen, or a step from the opening page as plain data. */
export type Shown<Own = Step> = { screen: ScreenName; pagesetting?: undefined } | { screen?: undefined; pagesetting: Own }

/** The step of a page. Throws if it is missing, which opens the error page. */
export function stepOf<Own = Step>({ screen, pagesetting }: Shown<NoInfer<Own>>): Own {
  const step = pagesetting ?? (screen && findStep(screen))
  if (!step) throw new Error(`no screen ${screen}`)
  return step as Own
}
