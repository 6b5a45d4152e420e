/*
 * Checks that databaseTable reports a write only once its transaction completes.
 */
import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import { databaseTable } from './database'

test('a value counts as stored only when its transaction is complete', async () => {
  const texts = databaseTable('test', 'texts')
  const stored = texts('readwrite', (store) => {
    const request = store.put('对青霉素过敏', 1)
    // As on a full phone.
    request.addEventListener('success', () => store.transaction.abort())
    return request
  })
  // A transaction aborted by hand has a null error, so the promise rejects with null.
  await expect(stored).rejects.toBeNull()
  expect(await texts('readonly', (store) => store.getAll())).toEqual([])
})
