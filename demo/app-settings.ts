import { readFileSync } from 'node:fs'
import type { Settings } from '../core/settings'

/** The accounts that the app comes with are the ones that the demonstration knows. */
export const appSettings = JSON.parse(
  readFileSync(new URL('../public/settings.json', import.meta.url), 'utf8'),
) as Pick<Settings, 'controlCentre' | 'demonstration'>
