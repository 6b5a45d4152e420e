import { expect, test } from 'vitest'
import type { Params } from '../records/catalogue'
import { allRows } from './all-rows'
import type { Ask } from './ask'

const kept = Array.from({ length: 230 }, (_, at) => ({ ID: at + 1 }))

/** A server that sends at most `most` rows per reply, with or without the number of records. */
const server = (rows: readonly object[], { most = Infinity, counts = true }) => (async (_operation: string, { page, rows: asked }: Params) => {
  const size = Math.min(Number(asked), most)
  const items = most ? rows.slice((Number(page) - 1) * size, Number(page) * size) : rows
  return { data: { items }, records: counts ? rows.length : undefined }
}) as unknown as Ask

test.each([
  ['gives what is asked for', kept, {}],
  ['gives fewer', kept, { most: 50 }],
  ['counts nothing', kept, { counts: false }],
  ['gives ten rows, whatever it is asked, and counts nothing', kept, { most: 10, counts: false }],
  ['gives everything at once', kept, { most: 0 }],
  ['gives everything at once and counts nothing', kept, { most: 0, counts: false }],
  ['has rows without an id', [{ ID: 0, name: 'a' }, { ID: 0, name: 'b' }], {}],
  ['has nothing', [], {}],
])('every row comes from a server that %s', async (_, rows, habits) => {
  expect(await allRows(server(rows, habits), 'OrgList', { page: -1, rows: -1 })).toEqual(rows)
})
