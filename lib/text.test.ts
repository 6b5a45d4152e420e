/*
 * Checks how wide texts count and where they are cut, by columns instead of characters.
 */
import { expect, test } from 'vitest'
import { eightWide, getBLen, getBlenStr } from './text'

test.each<[unknown, number]>([[null, 0], ['', 0], [120, 3], ['￥12', 4], ['中文ab', 6], ['é', 1], ['Ⅴ┃', 4]])(
  '%o is %i columns wide', (text, width) => expect(getBLen(text)).toBe(width))

test.each([['Christina Weber', 'Christina Weber'], ['阿依古丽·买买提江', '阿依古丽·买买提…'], ['一二三四五六七八九', '一二三四五六七八…']])(
  '%s is shortened to %s', (text, expected) => expect(eightWide(text)).toBe(expected))

// Each ^ costs two columns here but counts one in getBLen, which caps the limit: ^^ gets 2
// columns, enough for one.
test.each<[string, number, string]>([
  ['abcdef', 4, 'abcd'],
  ['ab', 9, 'ab'],
  ['中文ab', 3, '中'],
  ['中文字', 5, '中文'],
  ['^^', 10, '^'],
  ['牙😀', 5, '牙'],
])('%s cut at %i columns is %s', (text, limit, expected) => expect(getBlenStr(text, limit)).toBe(expected))
