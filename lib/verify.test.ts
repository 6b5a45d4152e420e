/*
 * Tests two kinds of validation: rules for single values through firstFailure, and comparisons of
 * form data through firstLinkedFailure. The rule table goes through `passes` instead of calling
 * the predicates, so it also covers how rule names and arguments are read. The linked checks are
 * put together by small builders. A fixed clock is set before each test, because some cases
 * compare with the current day or time.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { rule } from './rules'
import { firstFailure, firstLinkedFailure, type LinkedCheck, type RuleText } from './verify'

/** Rules from untyped sources. */
const text = (rules: string) => rules as RuleText
// @ts-expect-error Misspelt rules must not compile.
const misspelt: RuleText = ['requier', 'StrMaxLength:30']
/**
 * An unknown rule name counts as a failure too. A misspelt rule would therefore refuse all bad
 * values as expected, and only the good ones reveal it.
 */
const passes = (type: RuleText, value: unknown) => !firstFailure([{ value, check: { type } }])

// The text has no time zone, so it is local time. The cases with currentDate and currentDateTime
// rely on this moment.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2020-05-07T10:00:00') }))
afterEach(() => vi.useRealTimers())

describe('rules', () => {
  // An empty text is good for rules made by `form`, which leave emptiness to `require`. The length
  // rules measure it instead: its width 0 fits a maximum of 4 but not a minimum of 3. Falsy
  // numbers skip the pattern as well, so StockPrice accepts 0 but refuses the text 0.00.
  test.each<[rules: RuleText, good: unknown[], bad: unknown[]]>([
    ['require', [0, 'a', ' a '], ['', '  ', null, undefined, []]],
    ['StrMaxLength:4', ['', '中文', 'abcd'], ['中文字', undefined, null]],
    ['StrMinLength:3', ['abc', '中文'], ['', '中', undefined]],
    ['Maxpoint:2', ['1.25', 3, ''], ['1.255', 0.125]],
    ['numberRange:50-10000', [50, '10000'], [49, '', null, '5x', 10001]],
    ['numberRange:0-100', ['', 0], [-1]],
    [text('numberRange: 50-10000'), [50], [49]],
    ['noZero', [1, undefined, 'a'], [0, '0.00', '', ' ']],
    ['int', ['0', 12, ''], ['012', '1.5', -1]],
    ['_int', [0, '7'], ['0', '07']],
    ['price', [0, '0.50', 12.3, '0'], ['0.505', '012', '1.', -1]],
    ['StockPrice', [0, 1, '9', '12345678901234', '0.5', '10.25'], ['0.00', '01', '1.234', '123456789012345']],
    ['percentage', ['1.00', 0.5, 0, '1'], [100, 1.5, '1x0', '0.505']],
    ['decimal_4_2', ['1234.56', '0.1'], ['12345', '1.234', '01']],
    ['decimal_6_4', ['123456.1234'], ['1.12345']],
    ['Year', ['1949', 2100, ''], [1948, 2101, '20200']],
    ['date', ['2020-05-07'], ['2020-5-7', '2020-05-07 10:00']],
    ['datetime', ['2020-05-07 10:00:00', '2020/5/7 1:2:3'], ['2020-05/07 10:00:00', '2020-05-07']],
    ['time', ['23:59:59'], ['24:00:00', '9:00:00', '09:00']],
    ['dateRange', ['', '2020-05-07 - 2020-05-07'], ['2020-05-08 - 2020-05-07', '2020-05-07']],
    ['phone', ['13800138000', '19912345678', ''], ['12800138000', '1380013800']],
    ['phoneList', [['13800138000', '010-12345678'], []], ['13800138000', ['110']]],
    ['validateTelephone', ['(010)12345678', '0755-1234567', '13800138000'], ['123456', '01-1234567']],
    ['email', ['a.b+c@d-e.com'], ['a@b', 'a.com']],
    ['idCard18', ['', '11010519491231002X', '11010519491231002x', '110105491231002'], ['110105194912310021', null, '110105194913310020']],
    ['passport', ['G12345678', 'P1234567', '141234567'], ['G1234567', 'X12345678']],
    ['password', ['abc_123'], ['abc12', 'abc-123', 'a'.repeat(21)]],
    ['realName', ['王小明'], ['王', 'Wang', '一二三四五']],
    ['title_name', ['洗牙1', '洗牙A套餐'], ['abc1', '洗牙-1']],
    ['special', ['a(b)'], ['a@b', '50%']],
    ['checkPicker', ['李医生', ''], ['请选择技师']],
    ['emptyArr', ['[1]', ''], ['[]']],
  ])('accept only valid values: %s', (rules, good, bad) => {
    for (const value of good) expect(passes(rules, value), `${value} is good`).toBe(true)
    for (const value of bad) expect(passes(rules, value), `${value} is bad`).toBe(false)
  })

  it('accept every check character of an identity number', () => {
    // The weight of the last digit is 2, so these ten numbers cover all remainders.
    const found = new Set<string>()
    for (let last = 0; last < 100; last++) {
      // Fifteen fixed digits and two variable ones make the 17 that are weighted. Ending in 00,
      // the sum is 163 and the remainder 9, so 3 fits; ending in 02, it is 167 and the remainder
      // 2, so X fits.
      const body = `110105194912310${String(last).padStart(2, '0')}`
      const fitting = [...'0123456789X'].filter((check) => rule.idCard18({ value: body + check }))
      expect(fitting).toHaveLength(1)
      found.add(fitting.join())
    }
    // Ten digits and X: each position of the lookup text was reached.
    expect(found.size).toBe(11)
  })
})

describe('firstFailure', () => {
  // An empty errorMsg falls back to `msg`, so rows without their own message expect 请输入正确姓名 on
  // failure.
  const check = (type: RuleText, errorMsg = '') => ({ type, msg: '请输入正确姓名', errorMsg })

  // The last column is the expected message, undefined if all entries pass. Unknown names give
  // 校验方式错误 instead of the entry's message. Texts are split at commas without trimming, so
  // "require, price" contains the unknown name " price". Of StrMaxLength:2 and StrMaxLength:3 the
  // 3 counts, which abc fits.
  test.each<[string, { value: unknown; check?: object }[], string | undefined]>([
    ['accepts values without checks', [{ value: '' }, { value: '', check: {} }, { value: '', check: { type: '' } }], undefined],
    ["accepts a type that isn't a text", [{ value: '', check: { type: { a: 1 } } }], undefined],
    ['returns only the first message', [{ value: 'a', check: check('require') }, { value: '', check: check('require', '姓名必填') }, { value: '', check: check('require') }], '姓名必填'],
    ['runs the rules of a list', [{ value: '1.234', check: check(['require', 'price']) }], '请输入正确姓名'],
    ['runs the rules of a text', [{ value: '1.234', check: check(text('require,price')) }], '请输入正确姓名'],
    ['refuses a missing value if its length is checked', [{ value: undefined, check: check('StrMaxLength:16') }], '请输入正确姓名'],
    ['takes the last argument of a repeated rule', [{ value: 'abc', check: check(text('StrMaxLength:2,StrMaxLength:3')) }], undefined],
    ['refuses a rule name with a blank', [{ value: 'a', check: check(text('require, price')) }], '校验方式错误'],
    ['refuses a misspelt rule name', [{ value: 'a', check: check(misspelt) }], '校验方式错误'],
    ['refuses names such as constructor', [{ value: 'a', check: check(text('constructor')) }], '校验方式错误'],
  ])('%s', (_, data, message) => {
    expect(firstFailure(data)?.message).toBe(message)
  })
})

describe('linked checks', () => {
  // Both names refer to fields in info_data. The first is the left operand: with ">", `a` must be
  // larger than `b`.
  const two = (type: LinkedCheck['type'], checktype: LinkedCheck['checktype'], a: unknown, b: unknown): LinkedCheck =>
    ({ Action: 'compare', nums: 2, type, pareValue: ['a', 'b'], checktype, msg: '不符', info_data: { a, b } })
  // Here the second entry is the term itself, a constant or a name such as currentDate, and not a
  // field.
  const one = (type: LinkedCheck['type'], checktype: LinkedCheck['checktype'], a: unknown, term: string | number): LinkedCheck =>
    ({ Action: 'compare', nums: 1, type, pareValue: ['a', term], checktype, msg: '不符', info_data: { a } })
  // Names the values f0, f1 and so on. The check passes if their sum is at most addResult, here 1.
  const sum = (...values: unknown[]): LinkedCheck =>
    ({ Action: 'addCompare', nums: 3, pareValue: values.map((_, i) => `f${i}`), checktype: '<=', addResult: 1, msg: '不符', info_data: Object.fromEntries(values.map((value, i) => [`f${i}`, value])) })

  // What an empty text means depends on the type: 0 for a number, today for a day. Undefined days
  // and shares are refused. The years 999 and 2020 show a comparison by number, since as texts 999
  // would be the larger.
  test.each<[string, LinkedCheck, boolean]>([
    ['accept an end after the start', two('time', '>=', '18:00:00', '09:00:00'), true],
    ['refuse an end before the start', two('time', '>=', '08:00:00', '09:00:00'), false],
    ['accept the same day at another hour', two('date', '<=', '2020-05-07 18:00', '2020-05-07 09:00'), true],
    ['refuse a missing day', two('date', '<=', undefined, '2020-05-07'), false],
    ['compare years by their number', two('Year', '<', '999', '2020'), true],
    ['treat a number and its text as equal', two('number', '=', '1.0', 1), true],
    ['treat an empty number as 0', two('number', '>=', 0, ''), true],
    ['accept the current time', one('datetime', '>=', '2020-05-07 10:00:00', 'currentDateTime'), true],
    ['refuse the second before the current time', one('datetime', '>=', '2020-05-07 09:59:59', 'currentDateTime'), false],
    ['treat an empty day as today', one('date', '<=', '', 'currentDate'), true],
    ["don't treat an empty day as earlier than today", one('date', '<', '', 'currentDate'), false],
    ['accept a larger number', one('number', '>', 5, 4), true],
    ['accept four characters if four fit', two('digit', '<=', 'AB12', 4), true],
    ['refuse four characters if three fit', two('digit', '<=', 'AB12', '3'), false],
    ['accept shares of a whole', sum(0.3, '0.3', 0.4), true],
    ['accept shares whose sum binary arithmetic makes too large', sum(0.33, 0.56, 0.11), true],
    ['refuse shares of more than a whole', sum(0.5, 0.6), false],
    ['refuse a missing share', sum(0.5, undefined), false],
  ])('%s', (_, data, passed) => {
    // toBe compares identity, so a refused check must come back as the same object.
    expect(firstLinkedFailure(data)).toBe(passed ? undefined : data)
  })

  it('return the first failure of a list', () => {
    // The first check passes and the other two fail with different messages, so the result shows
    // which failure was returned.
    const data = [two('number', '>', 2, 1), { ...two('number', '>', 1, 2), msg: '数量不符' }, two('number', '>', 1, 2)]
    expect(firstLinkedFailure(data)?.msg).toBe('数量不符')
  })
})
