/*
 * Runs three updates against queued replies: one for a group, one that fails and one that repeats
 * it. They share the stored versions, so each run skips what an earlier one has loaded.
 */
import { expect, test, vi } from 'vitest'
import { stubStorage } from '../core/testing'
import { updateLocaldata } from './dictionary-update'
import { muiHelperAjaxforupdate } from './requests'

vi.mock('./requests', () => ({ muiHelperAjaxforupdate: vi.fn() }))
vi.mock('./page-rights', () => ({ dbSave: vi.fn() }))

test('an update loads only newer lists, and those that failed the last time', async () => {
  const kept = stubStorage()
  // Equal to the server's version of Sex, so that list is never requested.
  kept.set('Sexversion', '4')
  const items = [{ name: 'Sex', version: 4, kind: 'DictionaryType' }, { name: 'StuffList', version: 2, kind: 'ApiName' }, { name: 'Unit', version: 1, kind: 'DictionaryType' }]
  // Every request takes the next reply of its address. The three version replies serve the three
  // updates, and Unit fails once before it succeeds.
  const answers: Record<string, object[]> = {
    '/GetDictionaryVertion': Array.from({ length: 3 }, () => ({ code: '001', data: { updateVer: 5, items } })),
    '/StuffList': [{ code: '001', data: { items: [{ ID: 3, Name: '李明轩' }] } }],
    '/UpdateDictionary': [{ code: '002' }, { code: '001', data: { items: [{ ID: 1 }] } }],
  }
  vi.mocked(muiHelperAjaxforupdate).mockImplementation(async (_id, _flag, { url }, callBack) => {
    callBack!(answers[url]!.shift() as never)
    return true
  })
  await updateLocaldata(['StuffList'])
  expect(vi.mocked(muiHelperAjaxforupdate).mock.calls.map(([, , { url }]) => url)).toEqual(['/GetDictionaryVertion', '/StuffList'])
  expect(JSON.parse(kept.get('StuffListList')!)).toMatchObject([{ value: 3, text: '李明轩' }])
  for (let times = 0; times < 2; times++) {
    // Still unset after the group update and after the failed one. A stored 5 would end the next
    // update before it reached Unit.
    expect(kept.get('LocalDicVer')).toBeUndefined()
    await updateLocaldata()
  }
  expect([kept.get('LocalDicVer'), kept.get('UnitList')]).toEqual(['5', '[{"ID":1}]'])
})
