/*
 * Checks how wide texts are in print, where they are cut, and how lists of attached files turn
 * into text and back.
 */
import { expect, it, test } from 'vitest'
import { delformlist, filesOf, fileText } from './file-text'
import { getBLen, getBlenStr } from './text'

test.each<[unknown, number]>([[null, 0], ['', 0], [120, 3], ['￥12', 4], ['中文ab', 6], ['é', 1], ['Ⅴ┃', 4]])(
  '%o is %i columns wide', (text, width) => expect(getBLen(text)).toBe(width))

// "^^" counts as two columns, which caps the limit at 2, but cutting charges two for each "^", so
// one remains. The emoji needs four columns after the two of "牙", more than 5.
test.each<[string, number, string]>([
  ['abcdef', 4, 'abcd'],
  ['ab', 9, 'ab'],
  ['中文ab', 3, '中'],
  ['中文字', 5, '中文'],
  ['^^', 10, '^'],
  ['牙😀', 5, '牙'],
])('%s cut at %i columns is %s', (text, limit, expected) => expect(getBlenStr(text, limit)).toBe(expected))

it('keeps the signs that part attached files out of their names', () => {
  const files = [{ label: 'a,b|c', filename: '20200507/1.pdf' }, { label: '片', filename: '20200507/2.jpg' }]
  const text = fileText(files)
  // The comma and bar in the label come back as their full-width forms.
  expect(filesOf(text)).toEqual([{ label: 'a，b｜c', filename: '20200507/1.pdf' }, files[1]])
  expect(filesOf('old/报告.v2.doc')).toEqual([{ label: '报告.v2', filename: 'old/报告.v2.doc' }])
  expect(delformlist(files, files[0])).toEqual({ filelist: [files[1]], filearrstr: '片|20200507/2.jpg' })
  expect(filesOf('')).toEqual([])
})
