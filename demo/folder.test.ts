/*
 * Checks how `collect` merges the exports of real modules, written to a temporary folder that is
 * deleted after the test.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { collect } from './folder'

test('files may repeat an entry of a common name, but not change it', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'records-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const write = (name: string, refers: object) => writeFileSync(join(folder, `${name}.ts`), `export const refers = ${JSON.stringify(refers)}`)
  write('loan', { Borrower: 'users', LoanKind: { 0: '借' } })
  write('visit', { Borrower: 'users', LoanKind: { 0: '借' } })
  expect(await collect(folder, 'refers')).toEqual({ Borrower: 'users', LoanKind: { 0: '借' } })
  // `collect` reads the folder again on each call, so it finds this third file, whose `members`
  // clashes with the `users` of the others.
  write('member', { Borrower: 'members' })
  await expect(collect(folder, 'refers')).rejects.toThrow(/different Borrower/)
})
