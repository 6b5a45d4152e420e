import { readFileSync } from 'node:fs'
import type { Settings } from '../core/settings'

/** The app's default settings, whose accounts the demonstration accepts. */
export const appSettings = JSON.parse(
  readFileSync(new URL('../public/settings.json', import.meta.url), 'utf8'),
) as Pick<Settings, 'controlCentre' | 'demonstration'>
