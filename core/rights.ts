import { stop } from '../platform/dialogs'
import { hasRight, type Right, type Rights } from '../records/rights'
import { ask } from './ask'
import { DicUpdate } from './dictionary'
import { kzlogin, type LoginRecords } from './gate'
import { keepTabs, openTab, shownTabs, type TabFlags } from './main-tabs'
import { storedRights } from './user'
import type { SendOptions } from './request'
import { localStorageUtils } from './storage'

/** The rights that enable a tab. One of them is sufficient. */
const tabRights = {
  logics: [
    'CaseCenter', 'Doctor_Register', 'FeeCenter', 'PredatepCenter', 'OutmadeCenter', 'RegisterRecordCenter_Register',
    'ServiceRecordAllList', 'ReturnRecordCenter', 'HealthPlanCenter', 'CustomerCenter', 'PrepaySale', 'Prefer', 'MessageRecord',
    'SterilizeManage', 'KeepAccounts', 'InStorage', 'OutStorage', 'Stock', 'Purchase', 'JobSchedulingUnit', 'StopWork',
  ],
  statistics: ['OperationalData', 'FinancialData'],
  setting: ['User', 'BusinessSetup', 'BaseSetup'],
} satisfies Record<string, Right[]>

export interface ModuleSet {
  /** 1: guests register at the front desk and are called. */
  Register: number
  /** The technician that the user assists. */
  CooperateDoctor: number
}

/** Whether the user signed in outside their shifts, which only allows the home and mine tabs. */
export const isnoLoginTime = (): boolean => localStorageUtils.getParam('isnoLoginTime') === 'true'

/** Adds rights that depend on others, if the organisation registers guests. */
export function withModules(rights: Rights, { Register, CooperateDoctor }: ModuleSet): ReturnType<typeof storedRights> {
  const isOn = Boolean(Register)
  return {
    ...rights,
    Register: Register || 0,
    Doctor_Register: isOn && (hasRight(rights, 'Doctor') || Boolean(CooperateDoctor)) ? 1 : 0,
    RegisterRecordCenter_Register: isOn && hasRight(rights, 'RegisterRecordCenter') ? 1 : 0,
  }
}

export function tabFlags(rights: Rights, offDuty = false): TabFlags {
  const shows = (tab: keyof typeof tabRights) => !offDuty && tabRights[tab].some((right) => hasRight(rights, right))
  return { logics: shows('logics'), statistics: shows('statistics'), setting: shows('setting') }
}

export const modulesOf = ({ OrgData: { Register }, UserData: { CooperateDoctor } }: LoginRecords): ModuleSet => ({ Register, CooperateDoctor })

const get_moudle_set = async (options?: SendOptions): Promise<ModuleSet> => modulesOf(await kzlogin.login_judge(options))

interface MessagingAccount {
  IsUseWeChat?: number
  WeChatOpenID?: string
}

const getWeChatOpenID = async (options?: SendOptions) => (await ask('AppSetupInfo', {}, options)).data

const readModules = (options?: SendOptions, known?: ModuleSet) => Promise.all([known ?? get_moudle_set(options), getWeChatOpenID(options)])

const store = (name: string, record: object) => localStorageUtils.setParam(name, JSON.stringify(record))

function keepRights(rights: Rights, [modules, account]: [ModuleSet, MessagingAccount]): void {
  const complete = withModules(rights, modules)
  store('GetAuth', complete)
  keepTabs({ ...tabFlags(complete, isnoLoginTime()), messageList: Boolean(account.IsUseWeChat) })
  localStorageUtils.setParam('IsUseWeChat', String(account.IsUseWeChat ?? 0))
  localStorageUtils.setParam('WeChatOpenID', account.WeChatOpenID)
}

/** Updates the dependent rights, the tabs and the messaging account. */
export async function loginAuth(options?: SendOptions): Promise<void> {
  const modules = await readModules(options)
  // Read after the request, because another page may have stored newer rights in the meantime.
  keepRights(storedRights(), modules)
}

/** The number of the latest request. Replies to earlier ones are ignored. */
let asked = 0
let newest = 0

/** Reads the rights and tabs. They are only stored when all replies and `more` have arrived. */
async function readRights(offDuty: boolean, options: SendOptions, known?: ModuleSet, more?: Promise<unknown>): Promise<void> {
  const turn = ++asked
  const [{ data }, modules] = await Promise.all([
    ask('GetAuth', {}, options),
    offDuty ? undefined : readModules(options, known),
    more,
  ])
  if (!data?.[0]) stop(undefined, options.quiet)
  if (turn < newest) return
  newest = turn
  const rights = { ...data[0], nomaldefault: 1 }
  localStorageUtils.setParam('isnoLoginTime', String(offDuty))
  if (modules) return keepRights(rights, modules)
  store('GetAuth', rights)
  keepTabs(tabFlags(rights, true))
}

/**
 * Loads the user's rights, the tabs and the dictionary. `offDuty`: restricts the user to the tabs outside shifts; by default
 * unchanged. `quiet`: in the background. `known`: settings that needn't be requested again.
 */
export const logindo = (offDuty = isnoLoginTime(), options: SendOptions = {}, known?: ModuleSet): Promise<void> =>
  readRights(offDuty, options, known, DicUpdate.loadDictionary(options))

/** Refreshes the rights after a change that may affect the user. Tabs and menus follow. */
export async function refreshRights({ offDuty = isnoLoginTime(), quiet = true, known }: { offDuty?: boolean; quiet?: boolean; known?: ModuleSet } = {}): Promise<void> {
  await readRights(offDuty, { quiet }, known)
  if (!shownTabs()[openTab.value]) openTab.value = 'home'
}
