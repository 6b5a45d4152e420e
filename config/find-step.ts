import type { Step, Table } from './types'

export interface StepExtras {
  pagesetName: string
  stepname?: string
  pagesetting?: Step
}

/**
 * The step handed over, or the one of that name. A page whose screen isn't in its table can't start,
 * and the user gets the error notice with its way back.
 */
export function findStep({ pagesetting, pagesetName, stepname = 'page_list' }: StepExtras, table: Table): Step {
  const step = pagesetting ?? (table[pagesetName]?.[stepname] as Step | undefined)
  if (!step) throw new Error(`no screen ${pagesetName}.${stepname}`)
  return step
}
