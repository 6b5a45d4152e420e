import { readdirSync } from 'node:fs'

/** The exports of all files in a folder. */
async function exportsOf(folder: string): Promise<Record<string, object>[]> {
  const at = new URL(`${folder}/`, import.meta.url)
  const files = readdirSync(at).filter((file) => /^[\w-]+\.ts$/.test(file) && file !== 'index.ts')
  return Promise.all(files.map((file) => import(new URL(file, at).href)))
}

/** Merges the exports with this name. */
export const collect = async (folder: string, name: string): Promise<object> =>
  Object.assign({}, ...(await exportsOf(folder)).map((exported) => exported[name]))

/** The exports that pass a test, by name. */
export const collectAll = async (folder: string, passes: (value: unknown) => boolean): Promise<object> =>
  Object.fromEntries((await exportsOf(folder)).flatMap((exported) => Object.entries(exported)).filter(([, value]) => passes(value)))
