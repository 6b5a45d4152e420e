/*
 * Covers the ways picker items are built, from flat rows, from parent links and from dictionary
 * lists, and then how a list's initial conditions become parameters and display texts. The item
 * tests mix numbers with their texts and leave out values or parents, since merging and nesting
 * depend on loose equality and on whether a value is given. The condition tests run on a fixed
 * date, because the expected periods are written out as days.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import type { ConditionText } from './condition-text'
import type { DefaultFilter } from './pickers'
import { default_ListApi, dictionaryItems, getpickerdataFromtree, pickerLevels, type TreeRow } from './pickers'

const levels = [{ valuefield: 'type', namefield: 'typeName' }, { valuefield: 'ID', namefield: 'Name' }]

describe('pickerLevels', () => {
  it('creates one item for each distinct value', () => {
    const rows = [
      { type: 1, typeName: '收入', ID: 11, Name: '挂号' },
      { type: 2, typeName: '支出', ID: 21, Name: '水电' },
      { type: '1', typeName: '收入', ID: 12, Name: '检查' },
      { type: 1, typeName: '收入', ID: '11', Name: '挂号' },
      { type: 3, typeName: '', ID: 31, Name: '其他' },
      { type: 4, ID: 41, Name: '其他' },
      { type: 0, typeName: '待定', ID: 1, Name: '待定' },
    ]
    // The first row of each value provides the item, so '1' and '11' merge into the numbers 1 and
    // 11. Types 3 and 4 are dropped for lack of a first-level text, while type 0 counts as a value
    // and stays.
    expect(pickerLevels(rows, levels)).toEqual([
      { value: 1, text: '收入', children: [{ value: 11, text: '挂号' }, { value: 12, text: '检查' }] },
      { value: 2, text: '支出', children: [{ value: 21, text: '水电' }] },
      { value: 0, text: '待定', children: [{ value: 1, text: '待定' }] },
    ])
  })

  it('creates a separate item for each row without a value', () => {
    const rows = [{ type: '', typeName: '未分类', ID: 1, Name: '甲' }, { type: '', typeName: '未分类', ID: 2, Name: '乙' }]
    // An empty value never matches an existing item, so the two rows stay apart, and each becomes
    // the only source of its own children.
    expect(pickerLevels(rows, levels).map(({ children }) => children)).toEqual([[{ value: 1, text: '甲' }], [{ value: 2, text: '乙' }]])
  })

  it('builds three levels', () => {
    const rows = [
      { type: 1, typeName: '内科', ID: 5, Name: '治疗', item: 51, itemName: '补牙' },
      { type: 1, typeName: '内科', ID: 5, Name: '治疗', item: 52, itemName: '根管' },
    ]
    // Both rows agree on type 1 and ID 5, so they collapse on two levels and split only on the
    // third.
    expect(pickerLevels(rows, [...levels, { valuefield: 'item', namefield: 'itemName' }])).toEqual([
      { value: 1, text: '内科', children: [{ value: 5, text: '治疗', children: [{ value: 51, text: '补牙' }, { value: 52, text: '根管' }] }] },
    ])
  })
})

const row = (ID: number, ParentID: number): TreeRow => ({ ID, ParentID, Name: `n${ID}` })
/**
 * Leaves out the key without an argument but keeps an empty array, which matters for item(2, []):
 * once any row has a parent, each top item gets a children array, whereas a childless second-level
 * item gets none.
 */
const item = (value: number, children?: object[]) => ({ value, text: `n${value}`, ...(children && { children }) })

// In the last case, row 4 hangs below the third level and row 9 refers to the absent ID 8, so
// neither is reached.
test.each([
  ['one level', [row(1, 0), row(2, 0)], 1, [item(1), item(2)]],
  ['two levels', [row(3, 1), row(1, 0), row(2, 0)], 2, [item(1, [item(3)]), item(2, [])]],
  ['top rows without a parent field', [{ ID: 1, Name: 'n1' }, row(2, 1)], 2, [item(1, [item(2)])]],
  ['three levels, without deeper rows and those whose parent is missing', [row(1, 0), row(2, 1), row(3, 2), row(4, 3), row(9, 8), row(5, 1)], 3, [item(1, [item(2, [item(3)]), item(5)])]],
])('getpickerdataFromtree reads %s', (_, rows, level, data) => expect(getpickerdataFromtree(rows)).toEqual({ data, level }))

it('dictionaryItems finds a list whatever the case of its name', () => {
  // Only the requested name is put into lower case, so the types here must already be. The id '1'
  // becomes a number, but '01' stays a text because its zero would be lost.
  const dictionary = [{ type: 'sex', info: [] }, { type: 'paytypesales', info: [{ id: 2, name: '微信' }, { id: '1', name: '现金' }] }, { type: 'minzhu', info: [{ id: '01', name: '汉族' }] }]
  expect(dictionaryItems(dictionary, 'PayTypeSales')).toEqual([{ value: 2, text: '微信' }, { value: 1, text: '现金' }])
  expect(dictionaryItems(dictionary, 'MinZhu')).toEqual([{ value: '01', text: '汉族' }])
  expect(dictionaryItems(dictionary, 'Unknown')).toEqual([])
})

describe('default_ListApi', () => {
  // Without fake timers this replaces only the date. On 31 January, "until next month" has to end
  // on the shorter month's last day, 2021-02-28, and "until today" equals the whole month.
  beforeEach(() => void vi.setSystemTime(new Date('2021-01-31T09:00')))
  afterEach(() => void vi.useRealTimers())
  const asker = { user: { UserID: 7, UserName: '李医生', OrgName: '总院' }, orgID: 3 }
  const filter = (field_value: string | number, more: Partial<DefaultFilter> = {}): DefaultFilter => ({ field_key: 'Key', field_value, ...more })

  // The resolved text comes first, then msgText, then value. With msgShow false the resolved text
  // is skipped, so OrgID, which has no other text here, shows nothing. -1 is recognised as a
  // number and as a text, and the parameter keeps the type it was given.
  test.each<[DefaultFilter, value: unknown, texts: ConditionText[]]>([
    [filter('currentDate'), '2021-01-31', ['2021-01-31']],
    [filter('currentDate', { Date_segment: '1-1' }), '2021-01-31 - 2021-01-31', ['2021-01-31 - 2021-01-31']],
    [filter('currentDate', { Date_segment: '1-2' }), '2021-01-31 - 2021-02-28', ['2021-01-31 - 2021-02-28']],
    [filter('currentDate', { Date_segment: '0-1' }), '2021-01-01 - 2021-01-31', ['2021-01-01 - 2021-01-31']],
    [filter('currentDate', { Date_segment: '0-2', msgText: '本月' }), '2021-01-01 - 2021-01-31', ['2021-01-01 - 2021-01-31']],
    [filter('currentDate', { Date_segment: '0-2', msgText: '本月', msgShow: false }), '2021-01-01 - 2021-01-31', ['本月']],
    [filter('Member'), 7, ['李医生']],
    [filter('OrgID', { msgShow: false }), 3, []],
    [filter('Status'), 1, ['正常']],
    [filter('-1', { allText: '所有技师' }), '-1', [{ all: '所有技师' }]],
    [filter(-1), -1, [{ all: '所有' }]],
    [filter('0', { msgText: '登记时间' }), '0', ['登记时间']],
    [filter(0, { value: '未处理' }), 0, ['未处理']],
  ])('turns %o into the value %j', (one, value, texts) => {
    // The copy is needed because comparing the condition with itself would pass even after a
    // change to it.
    const before = structuredClone(one)
    expect(default_ListApi([one], asker)).toEqual({ pagefliter: { Key: value }, flitersMsg_List: texts })
    expect(one).toEqual(before)
  })

  it('uses the last condition for a parameter', () => {
    // Both conditions write to the same key in order, so 2 replaces 1.
    expect(default_ListApi([filter(1), filter(2)], asker).pagefliter).toEqual({ Key: 2 })
  })
})
