// npx tsx scripts/missing.ts: which pages still show the error notice, and what the demonstration clinic doesn't answer yet.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { businessMenu, settingsMenu, statisticsMenu } from '../config/menus'
import type { OperationName } from '../core/catalogue'
import { operations as catalogue } from '../core/catalogue/operations'
import { openOperations, operations } from '../demo/operations'

const isMissing = (address: string) => !existsSync(`${address}.vue`)

for (const [tab, menu] of Object.entries({ 业务: businessMenu, 统计: statisticsMenu, 设置: settingsMenu })) {
  const tiles = menu.flatMap(({ itemlist }) => itemlist).filter(({ url }) => isMissing(url))
  console.log(`${tab}: ${tiles.map(({ label, url }) => `${label} (${url})`).join(', ') || '-'}`)
}

const opened = new Map<string, string>()
const files = ['app', 'config', 'core', 'ui'].flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((name) => `${folder}/${name}`))
for (const file of files.filter((name) => /(?<!\.test|\.check|menus)\.(ts|vue)$/.test(name))) {
  for (const [, address] of readFileSync(file, 'utf8').matchAll(/['"`](app(?:\/[\w-]+)+)['"`?]/g)) opened.set(address!, file)
}
console.log('\nOpened elsewhere:')
for (const [address, file] of [...opened].sort()) if (isMissing(address)) console.log(`  ${address} from ${file}`)

const ofTheControlCentre = /^(centerlogin|salecustomer\/.+|appSetupInfo|GetTempOssToken)$/
const all = Object.keys(catalogue) as OperationName[]
const unanswered = all.filter((name) => !operations[name] && !openOperations[name] && !ofTheControlCentre.test(name))
console.log(`\nOperations, ${unanswered.length} of ${all.length}: ${unanswered.join(', ')}`)
