/*
 * Compares the keys of `typedFirst` with the pages whose source matches a focusing pattern, so a
 * page missing on either side fails. Paths start at the working directory.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { typedFirst } from './first-field'

test('every page that focuses a field when it opens is listed in typedFirst', () => {
  const pages = readdirSync('app', { recursive: true, encoding: 'utf8' }).filter((name) => name.endsWith('.vue')).map((name) => `app/${name}`)
  const focuses = (page: string) => /<TextEditor|onceShown\(|<SearchField[^>]* starts/.test(readFileSync(page, 'utf8'))
  expect(Object.keys(typedFirst).map((page) => `${page}.vue`).sort()).toEqual(pages.filter(focuses).sort())
})
