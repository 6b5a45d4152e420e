/*
 * Checks the state that a page keeps between calls: the opening filter, a search that replaces it,
 * and what row, footer and row-changing functions see of it. Each test builds its own page from a
 * shared step, and the calls run in the order of a real visit to the list, because later results
 * depend on earlier ones.
 */
import { expect, test } from 'vitest'
import type { ComponentStep } from '../config/component-types'
import { session } from '../core/testing'
import { componentPage } from './component-page'

const step: ComponentStep = {
  title: '入库统计',
  listApiname: 'InStorageStatics',
  listFilterMsgFun: () => ['今天', '所有类别'],
  listDefaultFun: ({ session: { orgID } }) => ({ OrgID: orgID }),
  listFilterFun: () => ({ Createtime: '今天' }),
}
/**
 * Passing undefined for a function switches it off, since the override is spread over the shared
 * step.
 */
const open = (more: Partial<ComponentStep> = {}) =>
  componentPage({ pagesetting: { ...step, ...more } }, session())

test('a search replaces the default conditions until it is cleared', () => {
  const page = open()
  const first = page.initialFilter()
  expect(first.texts).toEqual(['今天', '所有类别'])
  expect(page.params(first)).toEqual({ OrgID: session().orgID, Createtime: '今天' })

  // With no texts in the answer, the page keeps those shown before.
  const search = page.answered({ fliters: { ProductTypeID: -1 }, flitersMsg_List: [], flitersAll: {} })
  expect(search.texts).toEqual(first.texts)
  // Createtime is gone because the search replaces the opening filter, while OrgID is added again
  // from the defaults with every request.
  expect(page.params(search)).toEqual({ OrgID: session().orgID, ProductTypeID: -1 })
  expect(page.empty(search)).toBe('未搜到数据')

  expect(page.params(page.initialFilter())).toEqual(page.params(first))

  const nameless = open({ listFilterMsgFun: undefined })
  nameless.answered({ fliters: { ProductTypeID: 3 }, flitersMsg_List: ['耗材'], flitersAll: {} })
  // Without a text function the reset gives an empty list, so '耗材' from the search doesn't linger.
  expect(nameless.initialFilter().texts).toEqual([])
})

test('a row opens with the current search conditions of the list', () => {
  const page = open({
    // This function runs once, when the page is built, but its open function reads the state at
    // each tap.
    createListComponent: (here) => ({
      content: () => ({ lines: [] }),
      open: ({ ID }) => ({
        url: 'app/comm-list/comm-list',
        extras: { fliter: { ProductTypeID: ID, CreateUser: here.listSearch.CreateUser ?? -1 }, listFilterMsg: here.listFilterMsg },
      }),
    }),
  })
  // The opening texts are empty until this call, so the row below would otherwise get none.
  page.initialFilter()
  expect(page.rowPage!({ ID: 3 })!.extras).toEqual({ fliter: { ProductTypeID: 3, CreateUser: -1 }, listFilterMsg: ['今天', '所有类别'] })
  page.answered({ fliters: { CreateUser: 5 }, flitersMsg_List: ['李护士'], flitersAll: {} })
  expect(page.rowPage!({ ID: 3 })!.extras).toEqual({ fliter: { ProductTypeID: 3, CreateUser: 5 }, listFilterMsg: ['李护士'] })
})

test('a footer can be calculated from all rows shown', () => {
  const setFooterContent: ComponentStep['setFooterContent'] = (_reply, { list }) => `共${list.length}项`
  expect(open({ setFooterContent }).footer({}, [{ ID: 1 }, { ID: 2 }])).toBe('共2项')
  // Without a reply the first footer function is skipped, and the second one supplies the text.
  expect(open({ setFooterContent, createFooterComponent: () => '未知' }).footer(undefined, [])).toBe('未知')
})

test('a list without pages asks for all rows', () => {
  const page = open({ isHasPading: false })
  expect(page.step.nopaging).toBe(true)
  expect(page.params(page.initialFilter())).toMatchObject({ page: -1, rows: -1 })
})

test('conditions can be plain values, and functions can change rows and answers', () => {
  // The functions take precedence over the plain values, so they have to be removed here for the
  // values to count.
  const page = open({
    listDefaultFun: undefined, listFilterFun: undefined, listDefault: { OrgID: 8 }, listFilter: { InStatus: 1 },
    handleList: (rows) => rows.filter(({ ID }) => ID !== 2),
    dofilter_AfterFun: ({ fliters }) => ({ listSearch: { ...fliters, StaticsFlag: 1 }, listFilterMsg: [] }),
  })
  expect(page.params(page.initialFilter())).toEqual({ OrgID: 8, InStatus: 1 })
  expect(page.received([{ ID: 1 }, { ID: 2 }])).toEqual([{ ID: 1 }])
  const search = page.answered({ fliters: { ProductTypeID: 3 }, flitersMsg_List: ['耗材'], flitersAll: {} })
  // The texts are empty although the answer had one: what the function returns is taken as it is,
  // without falling back to earlier texts.
  expect([page.params(search), search.texts]).toEqual([{ OrgID: 8, ProductTypeID: 3, StaticsFlag: 1 }, []])
})
