/*
 * Runs allRows against fake servers with different paging habits and expects every row back in
 * order, whichever of its stopping conditions ends the loop.
 */
import { expect, test } from 'vitest'
import type { Params } from '../records/catalogue'
import { allRows } from './all-rows'
import type { Ask } from './ask'

/**
 * With ten rows per reply the 23rd page is still full, so without a record count only an empty
 * 24th page ends the loop.
 */
const kept = Array.from({ length: 230 }, (_, at) => ({ ID: at + 1 }))

/** A server that sends at most `most` rows per reply, with or without the number of records. */
const server = (rows: readonly object[], { most = Infinity, counts = true }) => (async (_operation: string, { page, rows: asked }: Params) => {
  const size = Math.min(Number(asked), most)
  // With `most` 0 the page number is ignored; without a count, the repeated rows of the second
  // reply stop allRows.
  const items = most ? rows.slice((Number(page) - 1) * size, Number(page) * size) : rows
  return { data: { items }, records: counts ? rows.length : undefined }
}) as unknown as Ask

test.each([
  ['sends as many rows as asked', kept, {}],
  ['sends fewer rows than asked', kept, { most: 50 }],
  ["doesn't send the number of records", kept, { counts: false }],
  ['sends ten rows whatever is asked, without the number of records', kept, { most: 10, counts: false }],
  ['sends all rows at once', kept, { most: 0 }],
  ['sends all rows at once, without the number of records', kept, { most: 0, counts: false }],
  ['sends rows without an ID', [{ ID: 0, name: 'a' }, { ID: 0, name: 'b' }], {}],
  ['has no rows', [], {}],
])('allRows returns every row of a server that %s', async (_, rows, habits) => {
  // The loop's own page and size must replace both -1 values.
  expect(await allRows(server(rows, habits), 'OrgList', { page: -1, rows: -1 })).toEqual(rows)
})
