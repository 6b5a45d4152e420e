import { isGiven, looseEq } from './values'

/** The items with this value in the field. Empty fields never match. */
export function getArraybykey<Item>(list: readonly Item[], field: keyof Item, value: unknown): Item[] {
  return list.filter((item) => isGiven(item[field]) && looseEq(item[field], value))
}

type Group<Item, Field extends keyof Item> = Pick<Item, Field> & { data: Item[] }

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
