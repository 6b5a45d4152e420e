import { shallowRef } from 'vue'
import { localStorageUtils } from './storage'

/** Which tabs the main frame shows beside the home and mine tabs, and whether the clinic uses its messaging account. */
export interface TabFlags {
  logics: boolean
  statistics: boolean
  setting: boolean
  messageList?: boolean
}

const changed = shallowRef<TabFlags>()

/** As the user's rights allow them. The main frame's bar and the menus are drawn anew whenever his rights were read. */
export const allowedTabs = (): Partial<TabFlags> => changed.value ?? localStorageUtils.getParam<Partial<TabFlags>>('TabBar', 'json')

export function keepTabs(flags: TabFlags): void {
  localStorageUtils.setParam('TabBar', JSON.stringify(flags))
  changed.value = flags
}

/** With the two that everybody has. */
export const shownTabs = (): Partial<Record<typeof openTab.value, boolean>> => ({ home: true, mycenter: true, ...allowedTabs() })

/** The tab that the user looks at. Any page may switch it, also to one whose button isn't in the bar. */
export const openTab = shallowRef<'home' | 'messageList' | 'logics' | 'statistics' | 'setting' | 'mycenter'>('home')
