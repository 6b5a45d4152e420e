// Generates files from folder contents: app/pages.d.ts, ui/kinds.d.ts, records/tables.ts, records/codes.d.ts and
// config/*/index.ts. `npm install`, builds, tests and `npm run types` run it automatically, `npm run dev` after every change.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'

/** The type of each page's parameters and answer, from its exports. */
function pageTypes(): string {
  const pages = readdirSync('app', { recursive: true, encoding: 'utf8' })
    .map((name) => name.replaceAll('\\', '/'))
    .filter((name) => name.endsWith('.vue'))
    .sort()
  const lines = pages.map((name) => {
    const source = readFileSync(`app/${name}`, 'utf8')
    const exported = (type: string) => new RegExp(`^export (interface|type) (${type}\\b|\\{[^}]*\\b${type}\\b)`, 'm').test(source)
    const typeOf = (type: string, otherwise: string) => (exported(type) ? `import('./${name}').${type}` : otherwise)
    return `  'app/${name.slice(0, -4)}': { extras: ${typeOf('Extras', 'Record<string, never>')}; answer: ${typeOf('Answer', 'undefined')} }`
  })
  return `the pages by their addresses.\ninterface AppPages {\n${lines.join('\n')}\n}\n`
}

/** The kinds of fields and filters, by file name, and the table keys that each one exports as `Keys`. */
function kindTypes(): string {
  const types = ['Field', 'Filter'].map((of) => {
    const folder = of === 'Field' ? 'form' : 'filters'
    const files = readdirSync(`ui/${folder}/kinds`)
    const names = files.map((file) => `'${file.replace(/\..*/, '')}'`)
    const own = files.filter((file) => /^export (interface Keys|type \{ Keys)\b/m.test(readFileSync(`ui/${folder}/kinds/${file}`, 'utf8')))
    const keys = own.map((file) => `  & import('./${folder}/kinds/${file.replace(/\.ts$/, '')}').Keys\n`)
    return `type ${of}KindName = ${names.join(' | ')}\ntype ${of}KindKeys =\n${keys.join('')}`
  })
  return `the kinds of fields and filters.\n${types.join('\n')}`
}

/** The server's tables, from the exports of the record files. */
function tables(): string {
  const files = readdirSync('records')
    .filter((name) => /(?<!\.test)\.ts$/.test(name) && /^export const tables\b/m.test(readFileSync(`records/${name}`, 'utf8')))
    .map((name) => name.slice(0, -3))
  const nameOf = (file: string) => file.replace(/-./g, (dash) => dash.charAt(1).toUpperCase())
  return `the tables of the clinic's server by their names.
${files.map((file) => `import { tables as ${nameOf(file)} } from './${file}'\n`).join('')}
export const serverTables = {
${files.map((file) => `  ...${nameOf(file)},\n`).join('')}}

declare global {
  type ServerTables = typeof serverTables
}
`
}

/** The names of the code lists, which record files export as `CodeList`. */
function codeNames(): string {
  const sources = readdirSync('records').filter((name) => /(?<!\.test)\.ts$/.test(name)).map((name) => readFileSync(`records/${name}`, 'utf8'))
  const names = sources.flatMap((source) => [...source.matchAll(/^export const (\w+): CodeList\b/gm)].map(([, name]) => `'${name}'`))
  return `the lists of codes by the names that forms and filters ask for.\ntype CodeListName = ${names.sort().join(' | ')}\n`
}

/** A module's areas, which its files export. */
function areas(module: string): string {
  const found = readdirSync(`config/${module}`).filter((name) => name !== 'index.ts' && /(?<!\.test)\.ts$/.test(name)).flatMap((name) => {
    const names = [...readFileSync(`config/${module}/${name}`, 'utf8').matchAll(/^export const (\w+) = \{(?:.*|\n(?:(?!\}).*\n)*)\} satisfies Area$/gm)].map(([, area]) => area!)
    return names.length ? [{ file: name.slice(0, -3), names: names.join(', ') }] : []
  })
  return `the areas of this module.
import type { Table } from '../types'
${found.map(({ file, names }) => `import { ${names} } from './${file}'\n`).join('')}
export const ${module} = { ${found.map(({ names }) => names).join(', ')} } satisfies Table
`
}

function write(target: string, text: string) {
  const types = `// Written by scripts/page-types.ts: ${text}`
  if (!existsSync(target) || readFileSync(target, 'utf8') !== types) writeFileSync(target, types)
}

export function generate() {
  write('app/pages.d.ts', pageTypes())
  write('ui/kinds.d.ts', kindTypes())
  write('records/tables.ts', tables())
  write('records/codes.d.ts', codeNames())
  for (const module of ['defaultlogics', 'otherlogics', 'settings', 'statistics']) write(`config/${module}/index.ts`, areas(module))
}
generate()
