import { expect, test } from 'vitest'
import { signatureFault, signedLines } from './documents'

test.each([
  ['nobody', ['', '', ''], '', '请客人签字', 2],
  ['the guest alone', ['a', '', ''], '', '请技师签字', 2],
  ['guest and technician', ['a', 'b', ''], '', undefined, 2],
  ['a relation without its signature', ['a', 'b', ''], '母子', '请监护人签字', 4],
  ['a guardian whose relation is not told', ['a', 'b', 'c'], '', undefined, 3],
  ['all', ['a', 'b', 'c'], '母子', undefined, 4],
])('signed by %s', (_case, signatures, relationship, fault, lines) => {
  expect(signatureFault({ signatures, relationship })).toBe(fault)
  expect(signedLines({ signatures, relationship })).toHaveLength(lines)
})
