/*
 * Checks that attached files survive being written to a field and read back.
 */
import { expect, it } from 'vitest'
import { delformlist, filesOf, fileText } from './stored-names'

// A comma separates files and a bar ends the name, so both become full-width characters.
// `delformlist` compares by identity, hence `files[0]` itself.
it('separators in the names of attached files are replaced', () => {
  const files = [{ label: 'a,b|c', filename: '20200507/1.pdf' }, { label: '片', filename: '20200507/2.jpg' }]
  const text = fileText(files)
  expect(filesOf(text)).toEqual([{ label: 'a，b｜c', filename: '20200507/1.pdf' }, files[1]])
  expect(filesOf('old/报告.v2.doc')).toEqual([{ label: '报告.v2', filename: 'old/报告.v2.doc' }])
  expect(delformlist(files, files[0]!)).toEqual({ filelist: [files[1]], filearrstr: '片|20200507/2.jpg' })
  expect(filesOf('')).toEqual([])
})
