// Writes app/pages.d.ts, which lets the type check know every page. `npm run types` and `npm run dev` do it by themselves.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { plannedPages } from '../config/pages'

const target = 'app/pages.d.ts'

/** What each page takes and what it hands back, as its file exports them. */
function pageTypes(): string {
  const pages = readdirSync('app', { recursive: true, encoding: 'utf8' })
    .map((name) => name.replaceAll('\\', '/'))
    .filter((name) => name.endsWith('.vue'))
    .sort()
  const lines = pages.map((name) => {
    const source = readFileSync(`app/${name}`, 'utf8')
    const exported = (type: string) => new RegExp(`^export (interface|type) (${type}\\b|\\{[^}]*\\b${type}\\b)`, 'm').test(source)
    const typeOf = (type: string, otherwise: string) => (exported(type) ? `import('./${name}').${type}` : otherwise)
    return `  'app/${name.slice(0, -4)}': { extras: ${typeOf('Extras', 'Record<string, never>')}; answer: ${typeOf('Answer', 'unknown')} }`
  })
  const planned = plannedPages.filter((address) => !existsSync(`${address}.vue`))
  lines.push(...planned.map((address) => `  '${address}': { extras: object; answer: unknown }`))
  return `// Written by scripts/page-types.ts: the pages by their addresses.\ninterface AppPages {\n${lines.join('\n')}\n}\n`
}

const types = pageTypes()
if (!existsSync(target) || readFileSync(target, 'utf8') !== types) writeFileSync(target, types)
