/*
 * Checks what the editors write into the page's records and what they send to the server. The text
 * editor, the pickers and the page's send are mocked, so each test decides what the user enters
 * and how the server answers. Every test starts with a fresh info_data holding only an old note,
 * which shows whether a cancelled or rejected edit has left it alone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Page } from '../core/page'
import { openFor } from '../core/open-page'
import type { PickerItem } from '../lib/pickers'
import { pickItems, pickMoment } from '../platform/pickers'
import { catalogue } from '../records/catalogue'
import { createEditors } from './editors'

vi.mock('../core/open-page', () => ({ openFor: vi.fn() }))
vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn(), complain: vi.fn() }))
vi.mock('../platform/pickers', () => ({ pickItems: vi.fn(), pickMoment: vi.fn() }))

const send = vi.fn()
let info_data: Record<string, unknown>
let editors: ReturnType<typeof createEditors>

beforeEach(() => {
  vi.clearAllMocks()
  // Accepts each operation by default. A test that needs a refusal queues it for one call.
  send.mockImplementation(async ({ url: apiurl }) => ({ code: '001', apiurl }))
  info_data = { Note: '旧' }
  editors = createEditors({ info_data, send } as unknown as Page)
})

test('an edited text is written into the page, unless the user cancels', async () => {
  vi.mocked(openFor).mockResolvedValueOnce(undefined)
  await editors.goModifyEdit({ ParamName: 'Note' })
  expect(info_data).toEqual({ Note: '旧' })
  vi.mocked(openFor).mockResolvedValueOnce('中 a')
  // With a LabelName the text goes into two fields. Without one, both names are the same and a
  // single field is written.
  await editors.goModifyEdit({ ParamName: 'Note', LabelName: 'Note_text' })
  expect(info_data).toEqual({ Note: '中 a', Note_text: '中 a' })
})

test('showModifyEdit writes numbers as texts, and records with their ID', () => {
  editors.showModifyEdit('Days', 'Days_text', 12)
  expect(info_data).toMatchObject({ Days: '12', Days_text: '12' })
  // The editors look up app on each write, so replacing it redirects later writes to the new
  // records.
  editors.app = { info_data: {} }
  const guest = { PatientID: 7, PatientName: '张伟' }
  // A record goes whole into the label field, and the value is its own field named like the first
  // argument, here PatientID 7.
  editors.showModifyEdit('PatientID', 'PatientselectInfo', guest)
  expect(editors.app.info_data).toEqual({ PatientID: 7, PatientselectInfo: guest })
})

test('a choice is saved with all its levels, and without those of an earlier save', async () => {
  // One item for each of the two levels. Level 0 is saved under the first field, level 1 under the
  // second.
  const chosen: [PickerItem, PickerItem] = [{ value: 1, text: '收入' }, { value: 11, text: '租金' }]
  vi.mocked(pickItems).mockResolvedValue(chosen)
  const save = (...fields: string[]) => editors.creatPicker({
    Pickerdata: [],
    layer: 2,
    returntype: 'array',
    vueData: { ID: 5 },
    UpdateOpt: { isupdate: true, updateapi: catalogue.KeepAccountsUpdate, levelparam: fields.map((field) => ({ field, refer: true })) },
  })
  expect(await save('InComeOrExpensesFlag', 'Type')).toEqual(chosen)
  await save('Kind')
  // The data is built anew for each save, so the second one holds only the ID and Kind, taken from
  // level 0.
  expect(send.mock.calls.map(([{ data }]) => data)).toEqual([{ ID: 5, InComeOrExpensesFlag: 1, Type: 11 }, { ID: 5, Kind: 1 }])
})

test('a date that is saved immediately appears in the page once the server has accepted it', async () => {
  vi.mocked(pickMoment).mockResolvedValue('2024-03-05')
  const select = () => editors.comDateSelect({ ParamName: 'Day', LabelName: 'Day_text', updateOpt: { apiName: 'PatientUpdate', apiData: { ID: 3 } } })
  // The code 002 makes the save throw before anything is written, which the unchanged info_data
  // below confirms.
  send.mockResolvedValueOnce({ code: '002', msg: '系统维护中', apiurl: '/PatientUpdate' })
  await expect(select()).rejects.toThrow()
  expect(info_data).toEqual({ Note: '旧' })
  await select()
  expect(send).toHaveBeenLastCalledWith(expect.objectContaining({ url: '/PatientUpdate', data: { ID: 3, Day: '2024-03-05' } }))
  // After an immediate save only the value field is written. Day_text appears further down, where
  // there is no updateOpt.
  expect(info_data).toEqual({ Note: '旧', Day: '2024-03-05' })
  await editors.comDateSelect({ ParamName: 'Day', LabelName: 'Day_text' })
  expect(info_data).toMatchObject({ Day_text: '2024-03-05' })
})
