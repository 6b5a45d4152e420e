/*
 * Checks the naming rules and the choice of copies by their return values alone, without opening a
 * picture or storing a file.
 */
import { expect, test, vi } from 'vitest'
import { createfilename, suffixOf } from './names'
import { copiesOf } from './picture-sizes'

vi.mock('../../platform/dialogs', () => ({ stop: vi.fn() }))

test('files chosen at the same moment get different names', () => {
  // Calls within one millisecond would share a time, so each name takes at least the previous
  // number plus one.
  const names = Array.from({ length: 5 }, createfilename)
  expect(new Set(names).size).toBe(5)
  for (const name of names) expect(name).toMatch(/^\d{8}\/\d{13}$/)
})

test.each<[name: string, type: string, suffix: string]>([
  ['片.2020.jpg', 'image/jpeg', '.jpg'],
  ['IMG.PNG', 'image/png', '.PNG'],
  ['照片', 'image/jpeg', '.jpg'],
  ['a.b/c?d', '', '.bin'],
])('%s of type "%s" is stored with %s', (name, type, suffix) => {
  expect(suffixOf({ name, type })).toBe(suffix)
})

test("a field's settings determine the copies of a picture", () => {
  // Without `max_width`, `orgsize` adds no copy here, because `sizesOf` then uploads the chosen
  // file itself.
  expect(copiesOf({ orgsize: true, stand: true })).toEqual([{ ending: '_m', limit: 300 }])
  expect(copiesOf({ orgsize: true, max_width: 4000, thumb: true, thumb_width: 200 }))
    .toEqual([{ ending: '', limit: 4000 }, { ending: '_s', limit: 200 }])
})
