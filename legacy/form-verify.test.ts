/*
 * Exercises both validators of FormVerify with the dialog module mocked, so that a message is read
 * from the recorded calls of `complain`. Each test starts with a passing check and ends with a
 * failing one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { complain } from '../platform/dialogs'
import { FormVerify } from './form-verify'

vi.mock('../platform/dialogs', () => ({ complain: vi.fn() }))
// The tests compare the whole call list, so calls left from an earlier test would break them.
beforeEach(() => void vi.mocked(complain).mockClear())

test('verify shows the message of the first failure', () => {
  const empty = (errorMsg: string) => ({ value: '', check: { type: 'require', msg: '请输入正确姓名', errorMsg } } as const)
  expect(FormVerify.verify({ data: [{ value: '王', check: { type: 'require' } }] })).toBe(true)
  expect(complain).not.toHaveBeenCalled()
  // Both entries fail, yet a single message is expected: checking reports the first and ignores
  // the second.
  expect(FormVerify.verify({ data: [empty(''), empty('姓名必填')] })).toBe(false)
  expect(vi.mocked(complain).mock.calls).toEqual([['请输入正确姓名']])
})

test('linkVerify shows the message of the failed check', () => {
  const check = { Action: 'compare', nums: 2, type: 'number', pareValue: ['a', 'b'], checktype: '>', msg: '数量不符' } as const
  expect(FormVerify.linkVerify({})).toBe(true)
  expect(FormVerify.linkVerify({ data: { ...check, info_data: { a: 2, b: 1 } } })).toBe(true)
  expect(FormVerify.linkVerify({ data: [{ ...check, info_data: { a: 1, b: 2 } }] })).toBe(false)
  expect(vi.mocked(complain).mock.calls).toEqual([['数量不符']])
})
