/*
 * Follows relative imports depth-first from each source file and fails with the chain of files for
 * the circles it finds.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'

const folders = ['app', 'config', 'core', 'demo', 'legacy', 'lib', 'parts', 'platform', 'records', 'screens', 'ui']
const files = folders
  .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((name) => join(folder, name)))
  .filter((name) => /\.(ts|vue)$/.test(name))

/** The files that a file imports, including type imports. */
function importsOf(file: string): string[] {
  // Packages are left out, because a path must start with a dot. Joining normalizes paths, so a
  // file has one name however it is imported.
  const paths = [...readFileSync(file, 'utf8').matchAll(/^(?:import|export)\b[^'"]*?\bfrom '(\.[^']*)'/gm)].map(([, path]) => join(dirname(file), path!))
  // Tries './x' as x.ts, then x/index.ts, then as written, which suits .vue files.
  return paths.flatMap((path) => [`${path}.ts`, join(path, 'index.ts'), path].find((name) => /\.(ts|vue)$/.test(name) && existsSync(name)) ?? [])
}

test('no file imports itself, directly or through others', () => {
  const done = new Set<string>()
  const circles: string[] = []
  function follow(file: string, way: string[]) {
    // With the way a, b, c and the file b, this records b → c → b.
    if (way.includes(file)) circles.push([...way.slice(way.indexOf(file)), file].join(' → '))
    if (done.has(file) || way.includes(file)) return
    for (const next of importsOf(file)) follow(next, [...way, file])
    done.add(file)
  }
  for (const file of files) follow(file, [])
  expect(circles).toEqual([])
})
