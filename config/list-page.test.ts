/*
 * Checks how a page finds its table and what a configured list page makes of its step, its opening
 * parameters and the user's rights. The steps are mostly small literals passed in as
 * `pagesetting`, with an empty table beside them, so that a case depends on the few fields it
 * sets. The prompt checks use the real Department settings instead. Filters are handed to the
 * page's functions as plain objects, since the page keeps none itself.
 */
import { expect, test } from 'vitest'
import { tableOf } from '.'
import { listPage } from './list-page'
import { promptFault, promptParams } from './prompts'
import { settings } from './settings'
import { Department } from './settings/charges'
import { session } from './testing'
import type { Step } from './types'

/**
 * The two states of a filter: untouched, and set by the user. `chosen` switches the title, while
 * the number of texts switches the message for an empty list.
 */
const first = { fliters: {}, texts: [] }
const chosen = { fliters: { InComeOrExpensesFlag: 1 }, texts: ['支出'], chosen: true }

// Columns are address, query and expected urlParam. The rows cover a module named by the query,
// names that match no table, a listed page, a page in a module's folder that is not listed, and
// addresses that overrule or replace the query.
test.each<[string, string, string]>([
  ['app/common/comm_info', '', ''],
  ['app/common/comm_info', 'pagesettingPath=otherlogics', '?pagesettingPath=otherlogics'],
  ['app/common/comm_info', 'pagesettingPath=../../secret', ''],
  ['app/common/comm_info', 'pagesettingPath=constructor', ''],
  ['app/defaultlogics/PayFee_info', '', '?pagesettingPath=defaultlogics'],
  ['app/defaultlogics/Outmade_Info', '', ''],
  ['app/statistics/comm_statistics', 'pagesettingPath=setting', '?pagesettingPath=statistics'],
  ['app/mainframe/home', '', '?pagesettingPath=otherlogics'],
])('%s?%s reads the table of its module', (address, query, urlParam) => {
  const table = tableOf({ address, query: new URLSearchParams(query) })
  expect(table.urlParam).toBe(urlParam)
  // In these rows an empty urlParam goes together with the settings table, compared by identity
  // rather than by content.
  expect(table.allPagesetting === settings).toBe(urlParam === '')
})

test('a button needs its flag and its right', () => {
  const step: Step = { btn_add: true, list_tap: true, btn_seach: true, authset: { btn_add: 'StopWorkEdit', btn_del: 'nomaldefault' } }
  // Builds the page anew for each set of rights, because the buttons are worked out when listPage
  // is called.
  const buttons = (rights: object) => listPage({ pagesetName: 'Any', pagesetting: step }, {}, session({ rights })).buttons
  // The right held here belongs to btn_del, so add stays off despite its flag. Search needs its
  // flag alone, which is why it is on without any right.
  expect(buttons({ nomaldefault: 1 })).toEqual({ add: false, open: false, search: true, setting: false, task: false })
  expect(buttons({ StopWorkEdit: '1' }).add).toBe(true)
})

test('the title and the empty text follow the filter', () => {
  const step: Step = { title: '日常记账', titleSuffix: '（本月）', listApiname: 'KeepAccountsList', defaultMsg: '暂无账目' }
  const page = listPage({ pagesetName: 'KeepAccount', pagesetting: step }, {}, session())
  // Flag 1 stands for spending, so the direction takes the place of the suffix （本月） instead of
  // following it.
  expect([page.title(first), page.title(chosen)]).toEqual(['日常记账（本月）', '日常记账（支出）'])
  expect([page.empty(first), page.empty(chosen)]).toEqual(['暂无账目', '未搜到记录'])
})

test('the line above a list says whose it is', () => {
  const note = (extras: object) => listPage({ pagesetName: 'Any', pagesetting: {}, ...extras }, {}, session()).note
  const guest = { PatientName: '赵六', Sex_Name: '男', Mobile: '138', DocumentCode: '' }
  // Runs of white space, no-break spaces included, are collapsed before comparing, so the exact
  // spacing is left open. The empty DocumentCode reads 无, and the guest wins over titlenav.
  expect(note({ PatientNote: guest, titlenav: 'x' }).replace(/\s+/g, ' ')).toBe('赵六 男 138 档案号：无')
  expect(note({ titlenav: 'a&nbsp;b' })).toBe('a\u00a0b')
})

test('the add button opens the step, with what the list was opened for', () => {
  const step: Step = {
    addstep: {
      stepname: 'patientVisit_New',
      steptemplate: 'app/defaultlogics/ServiceRecord_add',
      urlParam: '?pagesettingPath=defaultlogics',
      hiddenfliter: { PatientID: 1 },
    },
  }
  // Passes true for hasRows, which comes back as isServiceList because the step is named
  // patientVisit_New.
  const open = (fliter?: object) =>
    listPage({ pagesetName: 'ServiceRecord', pagesetting: step, fliter: fliter as never, extras_param: { from: 'case' } }, {}, session()).openAdd(true)
  expect(open({ PatientID: 9 })).toMatchObject({
    url: 'app/defaultlogics/ServiceRecord_add?pagesettingPath=defaultlogics',
    id: 'patientVisit_New',
    extras: { fliter: { PatientID: 9 }, isServiceList: true, from: 'case', pagesetName: 'ServiceRecord' },
  })
  // An empty filter counts as none, so the step's hiddenfliter steps in.
  expect(open({})!.extras.fliter).toEqual({ PatientID: 1 })
})

test('a prompt says what is wrong with its text', () => {
  const { page_list: step } = Department
  expect(promptFault('  ', step.addstep, step)).toBe('内容为空,所以啥也没做!')
  // Sixteen Chinese characters already exceed a limit stated as 30, so the measure can't be one
  // per character.
  expect(promptFault('一二三四五六七八九十一二三四五六', step.addstep, step)).toBe('请最多输入30个字符，不可为空!')
  expect(promptFault('正畸', step.addstep, step)).toBeUndefined()
  // The text is sent as typed, leading space included, under the field name that the step
  // supplies.
  expect(promptParams(' 正畸', step)).toEqual({ DepartmentName: ' 正畸' })
})
