import { localStorageUtils } from '../core/storage'
import type { PickerItem } from '../lib/pickers'
import { words } from '../lib/text'
import { looseEq } from '../lib/values'
import { toast } from '../platform/dialogs'
import { pickDate, pickItems, pickMoment } from '../platform/pickers'
import type { Entry } from './operations'
import { muiHelperAjax, type OlderReply } from './requests'

type Row = Record<string, unknown>

const all = (text: string, level: number): PickerItem => ({ value: -1, text, ...(level > 1 && { children: [all(text, level - 1)] }) })

/** The single item for "all", nested as deep as the picker. */
export const pickerForFilter = (_items: unknown, level = 1, label = ''): PickerItem[] => [all(`所有${label}`, level)]
export const getInsertAllData = (label: string, level = 1): PickerItem[] => [all(`全部${label}`, level)]
export const insertAllForPiker = (items: readonly PickerItem[], label: string, level = 1): PickerItem[] => [...getInsertAllData(label, level), ...items]

const toItem = ({ ID, Name, children }: Row): PickerItem => ({ value: ID, text: Name as string, ...(children ? { children: children as PickerItem[] } : {}) })

/** The records with the given parent. */
export const getPikerData1 = (rows: readonly Row[], key: string, ParentID: unknown): PickerItem[] =>
  rows.filter((row) => looseEq(row[key], ParentID)).map(toItem)

/** The records with the given parent, each with its children. */
export const getPikerData2 = (rows: readonly Row[], childKey = 'ParentID', ParentID: unknown = 0): PickerItem[] =>
  getPikerData1(rows, childKey, ParentID).map(({ value, text }) => ({ value, text, children: getPikerData1(rows, childKey, value) }))

/** Adds the matching records of the second list to those records that have a parent. */
export function getPikerData3<One extends Row>(rows: readonly One[], below: readonly Row[], childKey = 'ParentID'): readonly One[] {
  for (const row of rows) if (row.ParentID) Object.assign(row, { children: getPikerData1(below, childKey, row.ID) })
  return rows
}

export const getStuffList = (): PickerItem[] | null => JSON.parse(localStorageUtils.getParam('StuffListList') ?? 'null')

/** The records with the value. Unlike the app's own function it finds nothing for 0. */
export const getArraybykey = <One extends Row>(rows: readonly One[], key: keyof One, value: unknown): One[] =>
  rows.filter((row) => row[key] && looseEq(row[key], value))

export const IsInArray = (list: readonly unknown[], value: unknown): boolean => list.join().split(',').includes(String(value))

interface UpdateOpt { isupdate: boolean; updateapi: Entry; ParamName: string; IDName?: string }

function save({ updateapi, ParamName, IDName = 'ID' }: UpdateOpt, value: unknown, record: Row): Promise<OlderReply> {
  const service = { ...updateapi, data: { ...updateapi.data, [ParamName]: value, [IDName]: record[IDName] } }
  return new Promise((resolve) => void muiHelperAjax(undefined, true, service, (reply) => {
    toast(reply.msg)
    resolve(reply)
  }))
}

/** Asks for a day, and a time if `pickTime` is set, writes it into the record and saves it if `updateOpt` is set. */
export async function comDateSelect({ valueParam, vueData, minDate, pickTime, updateOpt }: {
  valueParam: string
  vueData: Row
  minDate?: string | Date
  pickTime?: boolean
  updateOpt?: UpdateOpt
}): Promise<void> {
  const day = await pickDate({ title: '请选择您的日期', min: minDate })
  const time = day && pickTime ? await pickMoment('time') : ''
  if (!day || time === undefined) return
  const value = words(day, time)
  vueData[valueParam] = value
  if (updateOpt?.isupdate) await save(updateOpt, value, vueData)
}

/** Asks for an item, saves it if `updateOpt` is set, then calls `callback`. With three columns it receives the first item. */
export async function creatPicker({ layer = 1, Pickerdata, returntype = 'obj', updateOpt, IDName, vueData = {} }: {
  layer?: number
  Pickerdata: PickerItem[]
  returntype?: 'obj' | 'array'
  updateOpt?: UpdateOpt
  IDName?: string
  vueData?: Row
}, callback: (choice: PickerItem | PickerItem[]) => void): Promise<void> {
  const chosen = await pickItems(Pickerdata, { layer })
  if (!chosen) return
  const choice = layer !== 2 ? chosen[0]! : returntype === 'array' ? chosen : chosen[1]!
  if (updateOpt?.isupdate) {
    const { code } = await save({ ...updateOpt, IDName }, Array.isArray(choice) ? choice.at(-1)!.value : choice.value, vueData)
    if (!looseEq(Number(code), 1)) return
  }
  callback(choice)
}
