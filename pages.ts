import type { Component } from 'vue'
import type { Extras } from './platform/page-window'
import { loadTable } from './screens/tables'

/** All pages by address, except those in start.ts. */
const pages = import.meta.glob<Component>(['./app/**/*.vue', '!./app/*.vue', '!./app/common/showerr.vue'], { import: 'default' })

/** Loads a page and its table. Undefined if the page doesn't exist. */
export async function loadPage(address: string, { screen }: Extras): Promise<Component | undefined> {
  const load = pages[`./${address}.vue`]
  return load && (await Promise.all([load(), loadTable(screen)]))[0]
}
