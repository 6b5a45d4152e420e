import type { defaultlogics } from './defaultlogics'
import type { otherlogics } from './otherlogics'
import type { settings } from './settings'
import type { statistics } from './statistics'

interface Modules {
  /** The clinic's settings. */
  settings: typeof settings
  /** The patient-side business. */
  defaultlogics: typeof defaultlogics
  /** The other business: members, stock, messages, clinic operations. */
  otherlogics: typeof otherlogics
  statistics: typeof statistics
}
export type ModuleName = keyof Modules

type Screens<Table> = { [Area in keyof Table & string]: `${Area}.${keyof Table[Area] & string}` }[keyof Table & string]

/** Every screen by its one name: 'module.Area.Step'. */
export type ScreenName = { [Name in ModuleName]: `${Name}.${Screens<Modules[Name]>}` }[ModuleName]
