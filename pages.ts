import type { Component } from 'vue'
import type { Extras } from './platform/page-window'
import { loadTable } from './screens/tables'

/** Every page by its address, but for those that start.ts knows. */
const pages = import.meta.glob<Component>(['./app/**/*.vue', '!./app/*.vue', '!./app/common/showerr.vue'], { import: 'default' })

/** The page with all that it needs at once; undefined when there is none. */
export async function loadPage(address: string, { screen }: Extras): Promise<Component | undefined> {
  const load = pages[`./${address}.vue`]
  return load && (await Promise.all([load(), loadTable(screen)]))[0]
}
