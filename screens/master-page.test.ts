/*
 * Checks records that are shown with a list of their children, mostly against the real settings.
 * The tests follow the parameters from page to page: the opened row's ID arrives in `fliter`,
 * becomes a condition for the children, and is handed on when a child is opened or added.
 * `masterPage` covers the catalogue and partners, and `childListPage` the lists whose rows are
 * changed in place.
 */
import { describe, expect, test } from 'vitest'
import type { ScreenName } from '../config/screens'
import type { Step } from '../config/types'
import { session } from '../core/testing'
import { childListPage } from './child-list-page'
import { firstListPage } from './first-list-page'
import { masterPage } from './master-page'
import { findStep, loadTable } from './tables'

// Screens are found by name in this table, so it has to be loaded before the tests run.
await loadTable('settings')

/**
 * `fliter` is copied, so a page can't alter the caller's object. `more` is spread last and may add
 * or replace extras.
 */
const master = (screen: ScreenName, fliter: object = { ID: 40 }, more: object = {}) =>
  masterPage({ screen, fliter: { ...fliter }, ...more }, session())

/**
 * Adds no conditions, so the expected parameters come from the master and its step alone.
 */
const all = { fliters: {}, texts: [] }

describe('the charge catalogue', () => {
  const category = () => master('settings.Department.infotypesetting', { ID: 4 })
  const subCategory = () => master('settings.Department.TinfoAndSlist', { ID: 40 }, { extra_fliter: { DepartmentID: 4 } })

  test('leads from the categories to their items', () => {
    const list = firstListPage({ screen: 'settings.Department.page_list' }, session())
    expect(list.rowPage({ ID: 4 }, all)).toEqual({
      url: 'app/common/comm_listwithinfo',
      extras: { screen: 'settings.Department.infotypesetting', fliter: { ID: 4 } },
    })
    // The master's ID is sent twice: as `ID` and under the name in `listfliter_field`, which ties
    // the children to it.
    expect(category().params(all)).toEqual({ ID: 4, DepartmentID: 4 })
    // The opened row's ID takes the place of the master's in `fliter`, and the master moves to
    // `extra_fliter`. The next level thus still knows its category.
    expect(category().rowPage({ ID: 40 }, all)).toMatchObject({ extras: { fliter: { ID: 40 }, extra_fliter: { DepartmentID: 4 } } })
    expect(subCategory().params(all)).toEqual({ ID: 40, ServiceTypeID: 40, DepartmentID: 4 })
    // A new item gets its parent through `hiddenItem`, since the form is a page of its own and
    // doesn't know the master otherwise.
    expect(subCategory().addPage()).toMatchObject({ extras: { screen: 'settings.Department.page_add2', hiddenItem: { ServiceTypeID: 40 } } })
  })

  test('marks built-in categories as fixed', () => {
    expect(category().header({ DepartmentName: '综合', BuiltIn: 1 })).toMatchObject({ title: '综合', isFixed: true })
    // The flag may arrive as a string. '0' is truthy in JavaScript, so a plain truth test would
    // mark this category as fixed.
    expect(category().header({ DepartmentName: '正畸', BuiltIn: '0' }).isFixed).toBe(false)
  })

  test('renames a category and keeps its place in the order', () => {
    expect(category().renameParams('新名', { OrderNumber: 3 })).toEqual({ DepartmentName: '新名', ID: 4, OrderNumber: 3 })
    // A record without a position still sends one, as the string '0'.
    expect(category().renameParams('新名', {})).toMatchObject({ OrderNumber: '0' })
  })

  test('adds up the shares of a sub-category', () => {
    // 0.1 + 0.2 gives 0.30000000000000004 in floating point. The exact 0.3 expected below
    // therefore depends on `add_sum`; a plain `+` would fail.
    const shares = { CommonCommissionValueForDoctor: 0.1, CommonCommissionValueForNurse: 0.2, CommonCommissionValueForTalk: 0 }
    const { title, data, details } = subCategory().header({ ServiceTypeName: '洗牙', ...shares })
    expect([title, data.addResult, details.length]).toEqual(['洗牙', 0.3, 6])
  })

  test('has fewer fields for registrations', () => {
    const list = firstListPage({ screen: 'settings.Department.page_list' }, session())
    // The row's `DepartmentCode` decides which screen opens, so one list leads to two kinds of
    // category pages.
    expect(list.rowPage({ ID: 9, DepartmentCode: 'REGISTER' }, all)).toMatchObject({ extras: { screen: 'settings.Department.registerTypes' } })
    // Reads the labels from the step itself, before `masterHeader` hides any fields.
    const fields = (screen: ScreenName) => findStep(screen)!.form_item?.map(({ label }) => label)
    expect(fields('settings.Department.registerItems')).toEqual(['收费大类', '收费类别', '技师提成'])
    expect(fields('settings.Department.registerTypeNew')).toEqual(['收费子类', '技师提成'])
    expect(fields('settings.Department.page_add1')).toHaveLength(5)
  })
})

test("a product type that isn't sold hides the fields for sales", () => {
  const page = master('settings.Product.step2')
  // The other fields name `CanSales` in `showlink` and disappear when it's off. The question
  // itself stays, so the user can see why.
  expect(page.header({ ProductTypeName: '耗材', CanSales: 0 }).details.map(({ label }) => label)).toEqual(['该类是否用于销售?'])
  expect(page.header({ ProductTypeName: '牙刷', CanSales: 1 }).details).toHaveLength(3)
})

test('a kind of partner has a header without a record', () => {
  const page = master('settings.cooperation.Provider', { sidx: 'IsValid', sord: 'desc' })
  expect(page.header()).toMatchObject({ title: '单位类别', right: '供应商', details: [] })
  // Sorting is passed in `fliter` and reaches the request unchanged, because `params` starts from
  // all of its entries.
  expect(page.params(all)).toEqual({ sidx: 'IsValid', sord: 'desc' })
  // The row goes through `received` before `content`, the order in which the page's functions
  // build on each other; `IsValid` 0 adds the mark 【停用】.
  expect(page.content(page.received([{ ProviderName: '德康', IsValid: 0 }])[0]!).lines[0]!.left[0]!.text).toBe('【停用】德康')
})

test('bookkeeping types are listed and added for income and expenses separately', () => {
  const step: Step = {
    listApiname: 'KeepAccountsTypeList',
    setstep: { field_value: { left: '收支类别', right: '' } },
    addstep: { Inlayer: true, field_value: 'KeepAccountsName' },
  }
  const page = childListPage({ pagesetting: step, fliter: { title: '收入' }, extra_fliter: { InComeOrExpensesFlag: 0 } }, session())
  expect(page.header()).toMatchObject({ title: '收支类别', right: '收入' })
  // 0 stands for income here, so it must be sent although it's falsy. The `title` in `fliter` only
  // serves the header and isn't sent.
  expect(page.params(all)).toEqual({ InComeOrExpensesFlag: 0 })
  expect(page.addParams('挂号')).toEqual({ KeepAccountsName: '挂号', InComeOrExpensesFlag: 0 })
})

test('rows are deleted, renamed and switched in the list, if the user has the right', () => {
  // Several settings map names: `delfliter_extra` fills `OrgID` from the row's `ID`,
  // `delfliter_field` names the parameter for the employee's ID, and `updateApi_fliter` names the
  // one for the row's ID when editing or switching.
  const step: Step = {
    listApiname: 'OrgList', listfliter_field: 'UserID', other_userOrg: true, Whole_add: true, part_del: true, part_edit: true, part_switch: true,
    authset: { btn_add: 'StopWorkEdit', info_edit: 'StopWorkEdit' },
    delfliter_extra: { OrgID: 'ID' }, delfliter_field: 'UserID', updatestep: { field_value: 'OrgName' }, updateApi_fliter: 'OrgID', switch_flied: 'Status',
  }
  const page = (rights: object, isOwn?: boolean) => childListPage({ pagesetting: step, fliter: { ID: 5 }, fliter_Org: { OrgID: 7 }, isOwn }, session({ rights }))
  const { rowButtons, buttons, ...list } = page({ nomaldefault: 1 })
  // These rights lack `StopWorkEdit`, which hides adding, editing and switching. Deleting remains,
  // as `authset` names no right for it.
  expect([buttons.add, rowButtons]).toEqual([false, { delete: true, edit: false, switch: false }])
  expect(page({ StopWorkEdit: 1 })).toMatchObject({ buttons: { add: true }, rowButtons: { edit: true, switch: true } })
  // `isOwn` takes away adding and deleting even from a user with the right, but leaves editing.
  expect(page({ StopWorkEdit: 1 }, true)).toMatchObject({ buttons: { add: false }, rowButtons: { delete: false, edit: true } })
  expect(list.params(all)).toEqual({})
  // The organisation in `fliter_Org` is left out of the list, so only 8 remains.
  expect(list.received([{ ID: 7 }, { ID: 8 }])).toEqual([{ ID: 8 }])
  const row = { ID: 8, OrgName: '分院', Status: 1 }
  // Deleting needs both sides of the link: organisation 8 from the row and user 5 from the opener.
  // Switching sends the opposite of the current status, here 0 for 1.
  expect([list.deleteParams(row), list.editParams(row, '二院'), list.turnParams(row)])
    .toEqual([{ OrgID: 8, UserID: 5 }, { OrgName: '二院', OrgID: 8 }, { Status: 0, OrgID: 8 }])
})

test("an organisation in an employee's list opens with that employee", () => {
  const step: Step = { listApiname: 'OrgList', nextstep: { steptemplate: 'app/commless/comm_infoList', title_field: 'OrgName' } }
  const page = childListPage({ pagesetting: step, fliter: { ID: 5 } }, session())
  // Unlike in the catalogue, `fliter` keeps the employee's ID 5 and the row's ID goes to
  // `fliter_Org`. `fliters` holds both, and the row's name also becomes the page title.
  expect(page.rowPage({ ID: 8, OrgName: '分院' }, all)).toEqual({
    url: 'app/commless/comm_infoList',
    extras: { fliter: { ID: 5 }, fliter_Org: { OrgID: 8 }, fliters: { UserID: 5, OrgID: 8 }, otherOrgName: '分院', pagetitle: '分院' },
  })
})
