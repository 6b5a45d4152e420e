/*
 * Checks which signature a consent form still lacks and which lines its picture gets.
 */
import { expect, test } from 'vitest'
import { signatureFault, signedLines } from './documents'

// Two signers always have a line. A relationship or a third signature adds the third signer, and a
// relationship also adds its own line: 2 + 1 + 1 = 4.
test.each([
  ['nobody', ['', '', ''], '', '请客人签字', 2],
  ['the guest alone', ['a', '', ''], '', '请技师签字', 2],
  ['guest and technician', ['a', 'b', ''], '', undefined, 2],
  ['guest and technician, with the relation of a guardian', ['a', 'b', ''], '母子', '请监护人签字', 4],
  ['everybody, without the relation', ['a', 'b', 'c'], '', undefined, 3],
  ['everybody', ['a', 'b', 'c'], '母子', undefined, 4],
])('a form signed by %s has $4 lines and the message $3', (_case, signatures, relationship, fault, lines) => {
  expect(signatureFault({ signatures, relationship })).toBe(fault)
  expect(signedLines({ signatures, relationship })).toHaveLength(lines)
})
