import { readdirSync } from 'node:fs'

/** What the files of a folder export. */
async function exportsOf(folder: string): Promise<Record<string, object>[]> {
  const at = new URL(`${folder}/`, import.meta.url)
  const files = readdirSync(at).filter((file) => /^[\w-]+\.ts$/.test(file) && file !== 'index.ts')
  return Promise.all(files.map((file) => import(new URL(file, at).href)))
}

/** What they export under one name, put together. */
export const collect = async (folder: string, name: string): Promise<object> =>
  Object.assign({}, ...(await exportsOf(folder)).map((exported) => exported[name]))

/** What of their exports passes, by its name. */
export const collectAll = async (folder: string, passes: (value: unknown) => boolean): Promise<object> =>
  Object.fromEntries((await exportsOf(folder)).flatMap((exported) => Object.entries(exported)).filter(([, value]) => passes(value)))
