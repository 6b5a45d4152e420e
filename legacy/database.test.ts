/*
 * Runs the same key-value checks on a fake IndexedDB and on a small SQL table held in an array,
 * then lets chosen SQL statements fail. The import above all others installs the global indexedDB
 * that the idb library needs. The failure test builds on one database throughout, so each step
 * inherits the rows and the opened store of the steps before.
 */
import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import { createDB, type SqlDatabase } from './database'

/** A minimal SQL database with the statements that the store uses. */
function sqlTable(): SqlDatabase & { rows: { key: unknown; value: string }[]; fails?: string } {
  const table = {
    rows: [] as { key: unknown; value: string }[],
    fails: undefined as string | undefined,
    async run(statement: string, [key, value]: readonly unknown[] = []) {
      if (table.fails && statement.startsWith(table.fails)) throw new Error('disk full')
      if (statement.startsWith('INSERT')) table.rows.push({ key, value: String(value) })
      // Without a key, as in deleteAll, no row passes the filter and the table is emptied. With
      // one, the rows of other keys stay.
      if (statement.startsWith('DELETE')) table.rows = table.rows.filter((row) => key !== undefined && row.key !== key)
      return statement.startsWith('SELECT') ? table.rows.filter((row) => row.key === key) : []
    },
  }
  return table
}

test.each([['indexed', undefined], ['SQL', sqlTable()]])('the %s store keeps the last value of a key', async (_kind, sql) => {
  const db = createDB(sql)
  expect(await db.get('rights')).toEqual({ data: undefined, success: true })
  await db.save('rights', [{ old: true }])
  expect(await db.save('rights', { FeeCenter: 1 })).toEqual({ success: true })
  expect(await db.get('rights')).toEqual({ data: { FeeCenter: 1 }, success: true })
  expect([await db.delete('rights'), await db.delete('rights')]).toEqual([{ success: true }, { success: true }])
  await db.save('prices', 5)
  await db.deleteAll()
  expect(await db.get('prices')).toMatchObject({ data: undefined })

  const { data: store } = await db.open() as { data: Awaited<ReturnType<typeof db.createStore>> }
  await store.put('prices', 6)
  expect(await (await db.createStore()).get('prices')).toBe(6)
  await db._websqldelete('prices')
  expect(await store.get('prices')).toBeUndefined()
})

test('a database failure has the code of its operation, and the next call opens the database again', async () => {
  const sql = sqlTable()
  const db = createDB(sql)
  sql.fails = 'CREATE'
  // Both calls fail while creating the table, so get reports 91001 and not its own 91003.
  expect([await db.get('a'), await db.open()]).toMatchObject([{ code: 91001 }, { code: 91001 }])
  sql.fails = 'DELETE'
  // The store opens now that CREATE works again. Saving deletes the old row first, and that step's
  // code is reported.
  expect(await db.save('a', 1)).toMatchObject({ code: 91004 })
  sql.fails = 'INSERT'
  expect(await db.save('a', 1)).toMatchObject({ code: 91002, error: new Error('disk full') })
  // Added directly, since put would have stored the text as JSON.
  sql.rows.push({ key: 'text', value: 'no JSON' })
  expect(await db.get('text')).toMatchObject({ data: 'no JSON' })
})
