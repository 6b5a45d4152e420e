/*
 * Checks which tiles of the three menus a user sees, and which page and parameters a tile opens.
 * Rights made by `granted` go into `shownMenu`, and `labels` reduces the resulting groups to lists
 * of texts that are easy to compare. The last table ties the rights of the real menus to
 * `tabFlags`, so that a right which shows a tile also shows the tab around it.
 */
import { describe, expect, test } from 'vitest'
import { businessMenu, settingsMenu, statisticsMenu, type Tile } from '../config/menus'
import { tabFlags } from '../core/rights'
import type { Right } from '../records/rights'
import { shownMenu, tilePage } from './menu'

const granted = (...rights: string[]) => Object.fromEntries(rights.map((right) => [right, 1]))
const labels = (groups: ReturnType<typeof shownMenu>) => groups.map(({ label, itemlist }) => [label, ...itemlist.map((tile) => tile.label)])

describe('the menu that a user sees', () => {
  test('contains only what the user has rights for, without empty groups', () => {
    const tile = (label: string, Auth: Right): Tile => ({ label, about: 'goods', icon: 'stock', url: 'app/otherlogics/StorageManage', Auth })
    const menu = [{ label: '常用', itemlist: [tile('收银中心', 'FeeCenter'), tile('库存', 'Stock')] }, { label: '其他', itemlist: [tile('采购计划', 'Purchase')] }]
    expect(labels(shownMenu(menu, granted('FeeCenter')))).toEqual([['常用', '收银中心']])
    // A right that is present but 0 or '0' counts as not granted. Both groups lose their tiles, so
    // the whole menu becomes an empty array.
    expect(shownMenu(menu, { Stock: 0, Purchase: '0' })).toEqual([])
  })

  test('shows performance only where assistants are paid by it', () => {
    // Without its third argument, `shownMenu` drops tiles marked `byPerformance`, whatever the
    // rights say.
    expect(labels(shownMenu(settingsMenu, granted('BaseSetup')))[0]).not.toContain('绩效项目')
    expect(labels(shownMenu(statisticsMenu, granted('FinancialData'), true))[0]).toContain('助手绩效')
  })
})

test.each([
  [businessMenu, '收银中心', { url: 'app/defaultlogics/PayFee_list', extras: {} }],
  [statisticsMenu, '客人统计', { url: 'app/statistics/comm_statistics', extras: { screen: 'statistics.PatientStatics.page_statistics' } }],
  [settingsMenu, '数据控制', { url: 'app/setting/DataControl', extras: { fliter: { ID: 2 } } }],
])('a tile opens its page (%#)', (menu, label, opened) => {
  const tile = menu.flatMap(({ itemlist }) => itemlist).find((one) => one.label === label)!
  // The 2 is the current organisation's ID. It reaches `fliter` only for tiles with
  // `ofOrganisation`.
  expect(tilePage(tile, 2)).toEqual(opened)
})

test.each([['logics', businessMenu], ['statistics', statisticsMenu], ['setting', settingsMenu]] as const)("the right for a tile also shows its tab '%s'", (tab, menu) => {
  const rights = menu.flatMap(({ itemlist }) => itemlist).map(({ Auth }) => Auth)
  // Tries one right at a time, so a failure lists exactly the rights that don't bring up the tab.
  expect(rights.filter((right) => !tabFlags({ [right]: 1 })[tab]), 'missing from `tabRights` in core/rights').toEqual([])
})
