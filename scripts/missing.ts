// npx tsx scripts/missing.ts: which pages and screens still show the error notice, and what the demonstration clinic doesn't answer yet.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { defaultlogics } from '../config/defaultlogics'
import { businessMenu, settingsMenu, statisticsMenu } from '../config/menus'
import { otherlogics } from '../config/otherlogics'
import { settings } from '../config/settings'
import { statistics } from '../config/statistics'
import type { Table } from '../config/types'
import { operationNames } from '../demo/known'
import { openOperations, operations } from '../demo/operations'

/**
 * The keys are the first part of a screen's name: 'settings.area.step' is looked up as settings,
 * then area, then step.
 */
const tables: Record<string, Table> = { settings, defaultlogics, otherlogics, statistics }

/**
 * Addresses are relative to the working directory, so the script has to run from the project's
 * root.
 */
const isPageMissing = (address: string) => !existsSync(`${address}.vue`)
function isScreenMissing(screen: string) {
  const [module = '', area = '', step = ''] = screen.split('.')
  return !tables[module]?.[area]?.[step]
}

for (const [tab, menu] of Object.entries({ 业务: businessMenu, 统计: statisticsMenu, 设置: settingsMenu })) {
  const dead = menu.flatMap(({ itemlist }) => itemlist).flatMap(({ label, url, screen = '' }) => {
    // The page comes first, so an entry that lacks both its page and its screen shows only the
    // address. An entry without a screen passes once its page exists.
    const missing = isPageMissing(url) ? url : screen && isScreenMissing(screen) ? screen : undefined
    return missing ? `${label} (${missing})` : []
  })
  console.log(`${tab}: ${dead.join(', ') || '-'}`)
}

/**
 * Keyed by the missing address or screen. A later file replaces an earlier one, so only one opener
 * is named.
 */
const opened = new Map<string, string>()
const files = ['app', 'parts', 'config', 'core', 'screens', 'ui'].flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((name) => `${folder}/${name}`))
// The lookbehind checks what stands right before the extension, which leaves out tests,
// declarations and the menus, already covered above.
for (const file of files.filter((name) => /(?<!\.test|\.check|\.d|menus|config\/pages)\.(ts|vue)$/.test(name))) {
  const text = readFileSync(file, 'utf8')
  // An address may end at a question mark: 'app/a/b?id=1' is checked as app/a/b. One with a
  // placeholder inside its path doesn't match.
  for (const [, address] of text.matchAll(/['"`](app(?:\/[\w-]+)+)['"`?]/g)) if (isPageMissing(address!)) opened.set(address!, file)
  for (const [, screen] of text.matchAll(/'((?:settings|defaultlogics|otherlogics|statistics)\.\w+\.\w+)'/g)) if (isScreenMissing(screen!)) opened.set(screen!, file)
}
console.log('\nOpened elsewhere:')
for (const [missing, file] of [...opened].sort()) console.log(`  ${missing} from ${file}`)

const ofTheControlCentre = /^(centerlogin|salecustomer\/.+|appSetupInfo|GetTempOssToken)$/
/**
 * An entry in either table counts as answered.
 */
const unanswered = operationNames.filter((name) => !operations[name] && !openOperations[name] && !ofTheControlCentre.test(name))
console.log(`\nOperations, ${unanswered.length} of ${operationNames.length}: ${unanswered.join(', ')}`)
