import type { defaultlogics } from './defaultlogics'
import type { otherlogics } from './otherlogics'
import type { settings } from './settings'
import type { statistics } from './statistics'

export interface Modules {
  /** The clinic's settings. */
  settings: typeof settings
  /** Guests, appointments, visits and charges. */
  defaultlogics: typeof defaultlogics
  /** Members, stock, messages and the clinic's own work. */
  otherlogics: typeof otherlogics
  statistics: typeof statistics
}
export type ModuleName = keyof Modules

type Screens<Table> = { [Area in keyof Table & string]: `${Area}.${keyof Table[Area] & string}` }[keyof Table & string]

/** The names of all screens: 'module.Area.Step'. */
export type ScreenName = { [Name in ModuleName]: `${Name}.${Screens<Modules[Name]>}` }[ModuleName]
