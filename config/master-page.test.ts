/*
 * Follows the pages that show a record together with what belongs to it, mainly the charge
 * catalogue with its three levels: category, sub-category and item. Each level is opened with the
 * ID of the one above, and the checks trace that ID into list requests, opened pages and new
 * records. Real settings are used for the master pages, so the expected labels and counts depend
 * on them. The bookkeeping case passes its own step and an empty table.
 */
import { describe, expect, test } from 'vitest'
import { childListPage } from './child-list-page'
import { firstListPage } from './first-list-page'
import { masterPage, type MasterExtras } from './master-page'
import { settings } from './settings'
import { session } from './testing'
import type { Step } from './types'

/**
 * A category page for ID 4. The extras come last, so a case can change the step or add a
 * DepartmentCode.
 */
const category = (extras: Partial<MasterExtras> = {}) =>
  masterPage({ pagesetName: 'Department', stepname: 'infotypesetting', fliter: { ID: 4 }, ...extras }, settings, session())
/**
 * One level down: the master is now sub-category 40, and DepartmentID carries the category 4 that
 * it belongs to.
 */
const subCategory = (extras: Partial<MasterExtras> = {}) => category({ stepname: 'TinfoAndSlist', DepartmentID: 4, fliter: { ID: 40 }, ...extras })

const all = { fliters: {}, texts: [] }

describe('the charge catalogue', () => {
  test('leads from the categories to their items', () => {
    const list = firstListPage('Department', settings, session())
    expect(list.open({ ID: 4, DepartmentCode: 'REGISTER' })).toEqual({
      url: 'app/common/comm_listwithinfo',
      id: 'comm_listwithinfo',
      extras: { fliter: { ID: 4 }, pagesetName: 'Department', stepname: 'infotypesetting', DepartmentCode: 'REGISTER' },
    })
    // The master's ID is sent twice, once as ID and once under the field that the step names for
    // its children.
    expect(category().params(all)).toEqual({ ID: 4, DepartmentID: 4 })
    // The page opens another of its own kind, and the suffix _new keeps the two ids apart.
    expect(category().open({ ID: 40 })).toMatchObject({ id: 'comm_listwithinfo_new', extras: { fliter: { ID: 40 }, DepartmentID: 4 } })
    // Items need both levels: ServiceTypeID is the master's 40, while DepartmentID 4 has to be
    // passed along from the page before.
    expect(subCategory().params(all)).toEqual({ ID: 40, ServiceTypeID: 40, DepartmentID: 4 })
    expect(subCategory().openAdd()).toMatchObject({ id: 'comm_add', extras: { stepname: 'page_add2', hiddenItem: { ServiceTypeID: 40 } } })
  })

  test('fixes what is built in', () => {
    expect(category().header({ DepartmentName: '综合', BuiltIn: 1 })).toMatchObject({ title: '综合', isFixed: true })
    // The flag may arrive as a string, and '0' must count as off although it is truthy in
    // JavaScript.
    expect(category().header({ DepartmentName: '正畸', BuiltIn: '0' }).isFixed).toBe(false)
  })

  test('renames a category and keeps its place in the order', () => {
    expect(category().renameParams('新名', { OrderNumber: 3 })).toEqual({ DepartmentName: '新名', ID: 4, OrderNumber: 3 })
    // A record without an order number still sends one, the string '0'.
    expect(category().renameParams('新名', {})).toMatchObject({ OrderNumber: '0' })
  })

  test('adds up the shares of a sub-category', () => {
    const shares = { CommonCommissionValueForDoctor: 0.1, CommonCommissionValueForNurse: 0.2, CommonCommissionValueForTalk: 0 }
    const { title, data, details } = subCategory().header({ ServiceTypeName: '洗牙', ...shares })
    // Plain addition of 0.1 and 0.2 gives 0.30000000000000004, so the exact 0.3 depends on the
    // shares being added with add_sum.
    expect([title, data.addResult, details.length]).toEqual(['洗牙', 0.3, 6])
  })

  // The code REGISTER has to travel on with the opened page, since the level below shortens its
  // own screens by it as well.
  test('asks for less where guests only register', () => {
    const page = category({ DepartmentCode: 'REGISTER' })
    const labels = (step: unknown) => (step as Step).form_item?.map(({ label }) => label)
    const sub = page.open({ ID: 40 }).extras
    expect(sub.DepartmentCode).toBe('REGISTER')
    expect(sub.pagesetting).toMatchObject({ title: '挂号收费项目', listApiname: 'ServiceList' })
    expect(labels(sub.pagesetting)).toEqual(['收费大类', '收费类别', '技师提成'])
    const add = page.openAdd()!.extras.pagesetting
    // A form also loses its explanation and its linkcheck; the page opened for a row above has
    // just its title and items changed.
    expect(add).toMatchObject({ title: '挂号收费类别', NoteExplain: '', linkcheck: undefined })
    expect(labels(add)).toEqual(['收费子类', '技师提成'])
    // The settings still hold all five items: the shortened step is a copy, and filtering the
    // shared one in place would affect other categories too.
    expect(labels(settings.Department!.page_add1)).toHaveLength(5)
  })
})

test('a product type hides what only sold ones have', () => {
  const page = masterPage({ pagesetName: 'Product', stepname: 'step2', fliter: { ID: 1 } }, settings, session())
  // Lines with a showlink appear when the record has that field switched on. With CanSales 0 the
  // two dependent lines go and the question itself stays.
  expect(page.header({ ProductTypeName: '耗材', CanSales: 0 }).details.map(({ label }) => label)).toEqual(['该类是否用于销售?'])
  expect(page.header({ ProductTypeName: '牙刷', CanSales: 1 }).details).toHaveLength(3)
})

test('a kind of partner has a header without a record', () => {
  const extras = { pagesetName: 'cooperation', stepname: 'Provider', fliter: { sidx: 'IsValid', sord: 'desc' } }
  const page = masterPage(extras, settings, session())
  // The step loads no record, so the heading comes from the configuration and the details stay
  // empty.
  expect(page.header()).toMatchObject({ title: '单位类别', right: '供应商', details: [] })
  expect(page.params(all)).toEqual({ sidx: 'IsValid', sord: 'desc' })
  // Rows have to pass through `received` before `content`, as the page itself would do it; the row
  // with IsValid 0 is then shown with 【停用】 before its name.
  expect(page.content(page.received([{ ProviderName: '德康', IsValid: 0 }])[0]!).lines[0]!.left[0]!.text).toBe('【停用】德康')
})

test('bookkeeping types belong to one direction', () => {
  const step: Step = {
    listApiname: 'KeepAccountsTypeList',
    setstep: { field_value: { left: '收支类别', right: '' } },
    addstep: { Inlayer: true, field_value: 'KeepAccountsName' },
  }
  // The direction comes in two forms: `fliter.title` is its label for the header, and
  // `extra_fliter` is the condition for the server.
  const extras = { pagesetName: 'KeepAccount', stepname: 'KeepType_set', pagesetting: step, fliter: { title: '收入' }, extra_fliter: { InComeOrExpensesFlag: 0 } }
  const page = childListPage(extras, {}, session())
  expect(page.header()).toMatchObject({ title: '收支类别', right: '收入' })
  // The label must not reach the request; just the flag does.
  expect(page.params(all)).toEqual({ InComeOrExpensesFlag: 0 })
  // A new type gets the same flag as the list, so it belongs to the direction on display. The
  // step's field_value names the key for the text.
  expect(page.addParams('挂号')).toEqual({ KeepAccountsName: '挂号', InComeOrExpensesFlag: 0 })
})
