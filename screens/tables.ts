import type { ModuleName } from '../config/screens'
import type { Step, Table } from '../config/types'

const modules: Record<ModuleName, () => Promise<Table>> = {
  settings: async () => (await import('../config/settings')).settings,
  defaultlogics: async () => (await import('../config/defaultlogics')).defaultlogics,
  otherlogics: async () => (await import('../config/otherlogics')).otherlogics,
  statistics: async () => (await import('../config/statistics')).statistics,
}

const tables: Partial<Record<string, Table>> = {}

const isModule = (name: string): name is ModuleName => Object.hasOwn(modules, name)

/** Loads the table of a screen before the page starts, because pages read their step synchronously. */
export async function loadTable(screen: unknown): Promise<void> {
  const [module = ''] = String(screen ?? '').split('.')
  if (isModule(module)) tables[module] ??= await modules[module]()
}

/** The step with this name. Undefined if it doesn't exist or its table isn't loaded. */
export function findStep(screen: string): Step | undefined {
  const [module = '', area = '', name = ''] = screen.split('.')
  const steps = tables[module]?.[area]
  return steps && Object.hasOwn(steps, name) ? (steps[name] as Step) : undefined
}
