import { readdirSync } from 'node:fs'

/** What the files of a folder export under one name, put together. */
export async function collect(folder: string, name: string): Promise<object> {
  const at = new URL(`${folder}/`, import.meta.url)
  const files = readdirSync(at).filter((file) => /^[\w-]+\.ts$/.test(file) && file !== 'index.ts')
  const modules: Record<string, object>[] = await Promise.all(files.map((file) => import(new URL(file, at).href)))
  return Object.assign({}, ...modules.map((exported) => exported[name]))
}
