/*
 * Exercises `listPage` with small steps given directly as `pagesetting`, so that each case shows
 * which setting causes which text, button or parameter. Two fixed filters stand for the states
 * before and after the user has filtered, and most expectations compare the two. The prompt test
 * takes its step from the real settings instead. The last two tests also run `firstListPage`,
 * whose texts for the same rows differ.
 */
import { expect, test } from 'vitest'
import type { ListReply } from '../config/list-types'
import type { Row } from '../config/row-types'
import { Department } from '../config/settings/charges'
import type { Step } from '../config/types'
import { session } from '../core/testing'
import { firstListPage } from './first-list-page'
import { listPage, type ListPageExtras } from './list-page'
import { promptFault, promptParams } from './prompts'

/**
 * The cast lets a test give only the extras that it's about. `pagesetting` is spread last, so the
 * step under test wins over one in `extras`.
 */
const page = (pagesetting: Step, extras: Partial<ListPageExtras> = {}, viewer = session()) =>
  listPage({ ...extras, pagesetting } as ListPageExtras, viewer)
const first = { fliters: {}, texts: [] }
/**
 * Sets both `chosen` and `texts`, because the title and the footer depend on the flag but the
 * empty text depends on the number of texts.
 */
const chosen = { fliters: { InComeOrExpensesFlag: 1 }, texts: ['支出'], chosen: true }

test('a button is shown if the step has its route and the user has its right', () => {
  const step: Step = {
    addstep: { steptemplate: 'app/common/comm_add' }, fliterlist: [], taskstep: { steptemplate: 'app/otherlogics/Sterlize_set' }, authset: { btn_add: 'StopWorkEdit', btn_del: 'StopWorkEdit' },
  }
  // The page is built again for each set of rights, because `buttons` is computed once when
  // `listPage` is called.
  const buttons = (rights: object) => page(step, {}, session({ rights })).buttons
  // `search` is true although `fliterlist` is empty, because an empty array is truthy. A step
  // without the list has no search button.
  expect(buttons({ nomaldefault: 1 })).toEqual({ add: false, search: true, setting: false, task: true })
  expect(buttons({ StopWorkEdit: '1' }).add).toBe(true)
  expect(page(step).taskPage()).toEqual({ url: 'app/otherlogics/Sterlize_set', extras: { fliter: {} } })
})

test('the title and the empty text follow the filter', () => {
  const step: Step = {
    title: '日常记账',
    titleSuffix: '（本月）',
    defaultMsg: '暂无账目',
  }
  const list = page(step)
  expect([list.title(first), list.title(chosen)]).toEqual(['日常记账（本月）', '日常记账'])
  const titled = page({ ...step, initialTitle: '本月账目' })
  // `initialTitle` replaces the title together with its suffix, but only until a filter is chosen.
  expect([titled.title(first), titled.title(chosen)]).toEqual(['本月账目', '日常记账'])
  expect([list.empty(first), list.empty(chosen)]).toEqual(['暂无账目', '未搜到记录'])
  // With an operation, the suffix gives way to a text made from the conditions: flag 1 becomes
  // （支出）.
  expect(page({ ...step, listApiname: 'KeepAccountsList' }).title(chosen)).toBe('日常记账（支出）')
})

test('the line above a list says whose it is', () => {
  const note = (extras: object) => page({}, extras).note
  const guest = { PatientName: '赵六', Sex_Name: '男', Mobile: '138', DocumentCode: '' }
  // The guest takes precedence over `titlenav`, and an empty file number is shown as 无.
  expect(note({ PatientNote: guest, titlenav: 'x' })).toEqual(['赵六', '男', '138', '档案号：无'])
  expect(note({ titlenav: 'x' })).toBe('x')
})

test('a prompt says what is wrong with its text', () => {
  const { page_list: step } = Department
  expect(promptFault('  ', step.addstep, step)).toBe('内容为空,所以啥也没做!')
  expect(promptFault('一二三四五六七八九十一二三四五六', step.addstep, step)).toBe('请最多输入30个字符，不可为空!')
  expect(promptFault('正畸', step.addstep, step)).toBeUndefined()
  // The leading space is expected in the parameters, so the text is sent as typed.
  expect(promptParams(' 正畸', step)).toEqual({ DepartmentName: ' 正畸' })
})

test("the footer shows a guest's spending if the step asks for it", () => {
  expect(page({ tellsSpending: true }, { fliter: { PatientID: 9 } }).spender).toBe(9)
  expect(page({}, { fliter: { PatientID: 9 } }).spender).toBeUndefined()
})

// The columns are the step, the reply, a row, the footer, and two texts for the row: the one from
// `listPage` and the one from `firstListPage`.
test.each<[string, Step, object, Row, string, string[]]>([
  ['the book of accounts', { listApiname: 'KeepAccountsList', titleSuffix: '（本月）' }, { allTotalMoney: 80 }, {}, '（本月）合计: ￥80', ['', '']],
  ['lab orders', { listApiname: 'OutmadeList' }, {}, {}, '合计金额: ￥0', ['', '']],
  ['members', { listApiname: 'CustomerList' }, { records: 12 }, {}, '记录数: 12', ['', '']],
  ['stock orders', { listApiname: 'OutStorageList' }, {}, { OutputStatus: 3, ToVoider: '李' }, '', ['处理人: 李', '']],
  ['kinds of prepayment', { listApiname: 'PrepayTypeList' }, {}, { Discount: 90, FreeMoney: 20 }, '', ['(90折送￥20)', '']],
  ['kinds of card', { listApiname: 'PrefertypeList' }, {}, { ExpiredDateFlag: 0 }, '', ['无有效期', '无有效期限制']],
])('a list of %s has texts of its own', (_what, step, reply, row, footer, [text, before]) => {
  const now = page({ ...step, footer_bar: true })
  expect(now.footer(reply as ListReply, first)).toBe(footer)
  // Without `footer_bar` the operation's footer isn't used, even if the reply has a total.
  expect(page(step).footer(reply as ListReply, first)).toBe('')
  expect(now.received([row], first)[0]!.dynamic ?? '').toBe(text)
  const older = firstListPage({ pagesetting: { ...step, listhandle: true } }, session())
  expect(older.received([row], first)[0]!.dynamic ?? '').toBe(before)
})

test('the older list shows a total of the reply, or says that there is none', () => {
  const { footer } = firstListPage({ pagesetting: { footerbox: { type: 'field', label: '合计：' } } }, session())
  // A reply without a total must be distinguishable from a total of 0, so it gets a text of its
  // own.
  expect([{ total: 5 }, {}].map((reply) => footer(reply, first))).toEqual(['合计：5', '合计：接口无值'])
})
