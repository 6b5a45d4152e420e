/*
 * Checks how `fileLines` splits a list of files into rows by day and by number.
 */
import { expect, test } from 'vitest'
import { fileLines } from './archive-file'

test('files are shown three to a line, and each day starts a new line', () => {
  // The last file returns to an earlier group's day, yet gets its own row: only neighbours are
  // grouped, and nothing is sorted.
  const days = ['03-02 11:00', '03-02 10:00', '03-02 09:00', '03-02 08:00', '03-01 10:00', '03-02 07:00']
  const files = days.map((day, ID) => ({ ID, Createtime: `2026-${day}:00` }))
  expect(fileLines(files).map(({ day, files }) => [day, ...files.map(({ ID }) => ID)])).toEqual([
    ['2026-03-02', 0, 1, 2], [undefined, 3], ['2026-03-01', 4], ['2026-03-02', 5],
  ])
})
