import { defaultlogics } from './defaultlogics'
import { otherlogics } from './otherlogics'
import type { ModuleName } from './pages'
import { settings } from './settings'
import { statistics } from './statistics'
import type { Table } from './types'

const tables: Record<ModuleName, Table> = { setting: settings, defaultlogics, otherlogics, statistics }

/** The table of the module that a page's address names; the settings without one. */
export const tableOf = (query: URLSearchParams): Table => tables[query.get('pagesettingPath') as ModuleName] ?? settings
