import { expect, test, vi } from 'vitest'
import { stubStorage } from '../core/testing'
import { updateLocaldata } from './dictionary-update'
import { muiHelperAjaxforupdate } from './requests'

vi.mock('./requests', () => ({ muiHelperAjaxforupdate: vi.fn() }))
vi.mock('./page-rights', () => ({ dbSave: vi.fn() }))

test('only what is newer is fetched, and a list that failed comes with the next update', async () => {
  const kept = stubStorage()
  kept.set('Sexversion', '4')
  const items = [{ name: 'Sex', version: 4, kind: 'DictionaryType' }, { name: 'StuffList', version: 2, kind: 'ApiName' }, { name: 'Unit', version: 1, kind: 'DictionaryType' }]
  const answers: Record<string, object[]> = {
    '/GetDictionaryVertion': [{ code: '001', data: { updateVer: 5, items } }, { code: '001', data: { updateVer: 5, items } }],
    '/StuffList': [{ code: '001', data: { items: [{ ID: 3, Name: '李明轩' }] } }],
    '/UpdateDictionary': [{ code: '002' }, { code: '001', data: { items: [{ ID: 1 }] } }],
  }
  vi.mocked(muiHelperAjaxforupdate).mockImplementation(async (_id, _flag, { url }, callBack) => {
    callBack!(answers[url]!.shift() as never)
    return true
  })
  await updateLocaldata()
  expect(JSON.parse(kept.get('StuffListList')!)).toMatchObject([{ value: 3, text: '李明轩' }])
  expect(kept.get('LocalDicVer')).toBeUndefined()
  await updateLocaldata()
  expect([kept.get('LocalDicVer'), kept.get('UnitList')]).toEqual(['5', '[{"ID":1}]'])
})
