import { shallowRef } from 'vue'
import { localStorageUtils } from './storage'

/** The tabs besides home and mine, and whether the clinic uses its messaging account. */
export interface TabFlags {
  logics: boolean
  statistics: boolean
  setting: boolean
  messageList?: boolean
}

const changed = shallowRef<TabFlags>()

/** The tabs that the user's rights allow. The tab bar and the menus update whenever the rights are read. */
export const allowedTabs = (): Partial<TabFlags> => changed.value ?? localStorageUtils.getParam<Partial<TabFlags>>('TabBar', 'json')

export const showTabs = (flags: TabFlags): void => void (changed.value = flags)

export function keepTabs(flags: TabFlags): void {
  localStorageUtils.setParam('TabBar', JSON.stringify(flags))
  showTabs(flags)
}

/** Includes home and mine, which everybody has. */
export const shownTabs = (): Partial<Record<typeof openTab.value, boolean>> => ({ home: true, mycenter: true, ...allowedTabs() })

/** The selected tab. Any page can change it, even to one without a button in the bar. */
export const openTab = shallowRef<'home' | 'messageList' | 'logics' | 'statistics' | 'setting' | 'mycenter'>('home')
