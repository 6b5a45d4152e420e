/*
 * Checks what `formatterOf` makes of typed text: number fields lose units and full-width forms,
 * phone fields get plain digits, and other text stays as typed.
 */
import { expect, test } from 'vitest'
import { formatterOf } from './typing'

test.each<[field: Parameters<typeof formatterOf>[0], typed: string, stands: string]>([
  [{ isnumber: true }, '１２。５元', '12.5'],
  [{ isnumber: true, checktype: ['require', 'int'] }, '３.5岁', '3.5'],
  [{ checktype: ['price'] }, '０．５', '0.5'],
  [{ checktype: ['phone'] }, '１３８00138000', '13800138000'],
  [{ checktype: ['require'] }, '１号楼。', '１号楼。'],
])('in a field with %j, "%s" becomes "%s"', (field, typed, stands) => {
  expect(formatterOf(field)?.(typed) ?? typed).toBe(stands)
})
