import { copy } from './plain-data'
import { isGiven, looseEq } from './values'

/** The items with this value in the field. Empty fields never match. */
export function getArraybykey<Item>(list: readonly Item[], field: keyof Item, value: unknown): Item[] {
  return list.filter((item) => isGiven(item[field]) && looseEq(item[field], value))
}

export type Group<Item, Field extends keyof Item> = Pick<Item, Field> & { data: Item[] }

/** Groups by a field, in order of appearance. The first item of each group provides the `extra` fields. */
export function group_list<Item, Field extends keyof Item, Extra extends keyof Item = never>(
  list: readonly Item[],
  field: Field,
  extra: Extra | readonly Extra[] | Record<string, Extra> = [],
): Group<Item, Field | Extra>[] {
  const groups: Group<Item, Field | Extra>[] = []
  const fields = [field, ...(typeof extra === 'object' ? Object.values<Extra>(extra) : [extra])]
  for (const item of list) {
    const group = groups.find((known) => looseEq(known[field], item[field]))
    if (group) group.data.push(item)
    else groups.push({ ...Object.fromEntries(fields.map((name) => [name, item[name]])), data: [item] } as Group<Item, Field | Extra>)
  }
  return groups
}

/** Groups by key. Integer keys come first in ascending order, others in order of appearance. */
function byKey<Item>(list: readonly Item[], keyOf: (item: Item) => string): [string, Item[]][] {
  const groups: Record<string, Item[]> = Object.create(null)
  for (const item of list) (groups[keyOf(item)] ??= []).push(item)
  return Object.entries(groups)
}

export function groupBy<Item>(list: readonly Item[], field: keyof Item, nameKey: string, childrenKey: string): Record<string, unknown>[] {
  return byKey(list, (item) => String(item[field] ?? '')).map(([value, items]) => ({ [nameKey]: value, [childrenKey]: items }))
}

/**
 * Groups by several fields. Each group contains their values as texts under `names`, and copies of its items. Values that
 * contain " - " are split incorrectly.
 */
export function groupByor<Item>(list: readonly Item[], fields: readonly (keyof Item)[], names: readonly string[], childrenKey: string): Record<string, unknown>[] {
  return byKey(list, (item) => fields.map((field) => item[field] ?? '').join(' - ')).map(([key, items]) => {
    const values = key.split(' - ')
    const named = names.slice(0, values.length).map((name, i) => [name, values[i]])
    return { ...Object.fromEntries(named), [childrenKey]: copy(items) }
  })
}
