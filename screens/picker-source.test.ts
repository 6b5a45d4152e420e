/*
 * Checks the parameters that a picker sends and the choices that it builds from rows.
 */
import { expect, test } from 'vitest'
import { pickerChoices, pickerParams } from './picker-source'

const source = { dic_type: 'Apidata', dic_name: 'OrgList', dic_field: 'OrgName' } as const

test('a picker asks for every row, however the operation pages its lists', () => {
  expect(pickerParams(source)).toEqual({ page: -1, rows: -1 })
  // No paging is expected here, just the operation's own order and the filter.
  expect(pickerParams({ ...source, dic_name: 'CoPlatformList', dic_filter: { IsValid: 1 } })).toEqual({ sidx: 'ID', sord: '', IsValid: 1 })
  expect(pickerParams({ ...source, isnoPaging: true })).toEqual({ page: undefined, rows: undefined })
})

test('a choice can show several fields and contain others', () => {
  const services = { ...source, dic_field: ['ServiceName', 'CommonPrice'], dic_fix: [{}, { suffix: '元' }], extra_field: 'CommonPrice' }
  // `dic_fix` is matched to the fields by position, so 元 follows the price and the name stays
  // bare.
  expect(pickerChoices(services, [{ ID: 3, ServiceName: '洗牙 - 超声', CommonPrice: 50 }])).toEqual([
    { value: 3, text: '洗牙 - 超声 - 50元', CommonPrice: 50 },
  ])
})
