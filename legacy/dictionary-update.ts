import { localStorageUtils } from '../core/storage'
import { service, type Entry } from './operations'
import { dbSave } from './page-rights'
import { muiHelperAjaxforupdate, type OlderReply } from './requests'

type Row = Record<string, unknown>

/** A dictionary list with its version and its source: the dictionary, or the operation with this name. */
interface ListVersion {
  name: string
  version: number
  kind: 'DictionaryType' | 'ApiName'
  /** The fields that hold an item's value and text. */
  fieldName?: { ID?: string; Name?: string }
}

/** The lists to reload when only the user's rights change, and when the user switches to another organisation. */
export const DictionaryOption = {
  UserDicList: ['GetAuth'],
  LocationList: ['StuffList', 'unitForUser', 'Unit'],
}

/** Lists that are stored as they arrive. */
const raw = ['unitForUser', 'Unit']

async function read<Data>(entry: Entry): Promise<(OlderReply & { data: Data }) | undefined> {
  let reply: OlderReply | undefined
  await muiHelperAjaxforupdate(undefined, false, entry, (one) => (reply = one))
  return Number(reply?.code) === 1 ? reply as OlderReply & { data: Data } : undefined
}

/** Fetches the lists that are newer on the server, or those of a group. The next update repeats failed ones. */
export async function updateLocaldata(group?: readonly string[]): Promise<void> {
  const { getParam, setParam } = localStorageUtils
  const versions = await read<{ updateVer: number; items?: ListVersion[] }>(service.GetDictionaryVertion!)
  if (!versions || !(Number(versions.data.updateVer) > Number(getParam('LocalDicVer') ?? 0))) return
  for (const { name, version, kind, fieldName: { ID = 'ID', Name = 'Name' } = {} } of versions.data.items ?? []) {
    if (version <= Number(getParam(`${name}version`) ?? 0) || (group && !group.includes(name))) continue
    const reply = await read<{ items?: Row[] }>(kind === 'ApiName' ? service[name]! : { ...service.updateDictionary!, data: { DictionaryType: name } })
    if (!reply) return
    const rows = reply.data.items ?? []
    setParam(`${name}List`, JSON.stringify(raw.includes(name) ? rows : rows.map((info) => ({ value: info[ID], text: info[Name], info }))))
    await dbSave(name, reply)
    setParam(`${name}version`, version)
  }
  // The other lists may be newer, too, so the version isn't stored.
  if (group) return
  setParam('UpdateStatus', '0')
  setParam('LocalDicVer', versions.data.updateVer)
}

export const UpdateBaseDic = (): Promise<void> => updateLocaldata()
export const UpdateAuth = (): Promise<void> => updateLocaldata(DictionaryOption.UserDicList)

/** Stores the list of available reports. */
export async function GetReportPage(): Promise<void> {
  const reply = await read<{ items?: Row[] }>(service.GetReportPageList!)
  if (reply) localStorageUtils.setParam('ReportPageList', JSON.stringify(reply.data.items ?? []))
}
