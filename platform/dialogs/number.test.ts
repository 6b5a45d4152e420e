/*
 * Runs numberFault over typed texts and limits, where undefined means valid.
 */
import { expect, test } from 'vitest'
import { numberFault, type NumberWanted } from './number'

/**
 * Without a text for over, 200.01 gets the same message as a malformed number.
 */
const amount: NumberWanted = { max: 200, decimals: 2 }
/**
 * With its own texts, 0 is below min and gets wrong, while 6 is above max and gets over.
 */
const count: NumberWanted = { min: 1, max: 5, texts: { empty: '请输入次数！', wrong: '请输入整数!', over: '不可大于现有次数!' } }

test.each<[text: string, wanted: NumberWanted, fault: string | undefined]>([
  ['0', amount, undefined],
  [' 12.5 ', amount, undefined],
  ['200', amount, undefined],
  ['200.01', amount, '请输入0~200之间的数（最多2位小数）'],
  ['12.345', amount, '请输入0~200之间的数（最多2位小数）'],
  ['05', amount, '请输入0~200之间的数（最多2位小数）'],
  ['-1', amount, '请输入0~200之间的数（最多2位小数）'],
  ['1.', amount, '请输入0~200之间的数（最多2位小数）'],
  ['-1', { min: -5 }, undefined],
  ['1e3', {}, '请输入不小于0的整数'],
  ['  ', {}, '请输入数字！'],
  ['', count, '请输入次数！'],
  ['', { ...amount, emptyIs0: true }, undefined],
  ['2.5', count, '请输入整数!'],
  ['0', count, '请输入整数!'],
  ['6', count, '不可大于现有次数!'],
  ['5', count, undefined],
])('the message for "%s" with %j is %s', (text, wanted, fault) => expect(numberFault(text, wanted)).toBe(fault))
