import { readdirSync } from 'node:fs'
import { isDeepStrictEqual } from 'node:util'

/** The exports of all files in a folder. */
async function exportsOf(folder: string): Promise<Record<string, object | undefined>[]> {
  const at = new URL(`${folder}/`, import.meta.url)
  const files = readdirSync(at).filter((file) => /^[\w-]+\.ts$/.test(file) && file !== 'index.ts')
  return Promise.all(files.map((file) => import(new URL(file, at).href)))
}

/** Merges the exports with this name. Refuses different entries of one name, because one file would change what another means. */
export async function collect(folder: string, name: string): Promise<object> {
  const merged = new Map<string, unknown>()
  for (const exported of await exportsOf(folder)) {
    for (const [entry, value] of Object.entries(exported[name] ?? {})) {
      if (merged.has(entry) && !isDeepStrictEqual(merged.get(entry), value)) throw new Error(`Two files in ${folder}/ have a different ${entry} in their \`${name}\``)
      merged.set(entry, value)
    }
  }
  return Object.fromEntries(merged)
}

/** The exports that pass a test, by name. */
export const collectAll = async (folder: string, passes: (value: unknown) => boolean): Promise<object> =>
  Object.fromEntries((await exportsOf(folder)).flatMap((exported) => Object.entries(exported)).filter(([, value]) => passes(value)))
