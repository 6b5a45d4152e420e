/*
 * Checks how typed phone numbers become a distinct list, and which single message an SMS draft
 * gets.
 */
import { expect, test } from 'vitest'
import { numbersIn, writtenFault } from './messages'

// Only the English comma separates, so `138 0000 1003` stays one wrong entry; the empty pieces in
// the first row vanish.
test.each<[typed: string, numbers: string[], wrong: string[]]>([
  ['13800001003, 13800001003,,13800001003 ,', ['13800001003'], []],
  ['0571-8765432,01012345678', ['0571-8765432', '01012345678'], []],
  ['12800001003,1380000100,+8613800001003,138 0000 1003', ['12800001003', '1380000100', '+8613800001003', '138 0000 1003'], ['12800001003', '1380000100', '+8613800001003', '138 0000 1003']],
])('repeated numbers are removed and wrong ones found in %s', (typed, numbers, wrong) => {
  expect(numbersIn(typed)).toEqual({ numbers, wrong })
})

// ' , ' isn't blank, so it fails only at the last check, when splitting leaves no numbers. An
// empty `time` is a fault, while an omitted one means sending immediately.
test.each<[what: string, written: Parameters<typeof writtenFault>[0], fault: string | undefined]>([
  ['a text of blanks', { text: ' ', numbers: '1' }, '短信内容: 请输入短信内容，不可为空！'],
  ['commas instead of numbers', { text: '好', numbers: ' , ' }, '手机号码: 请输入手机号码，不可为空！'],
  ['a Chinese comma', { text: '好', numbers: '，13800001003' }, '请输入正确格式的手机号，并以英文逗号隔开 !'],
  ['a missing time', { text: '好', numbers: '13800001003', time: '' }, '请选择定时发送时间!'],
  ['valid entries', { text: '好', numbers: '13800001003' }, undefined],
])('the message about an SMS with %s is $2', (_what, written, fault) => expect(writtenFault(written)).toBe(fault))
