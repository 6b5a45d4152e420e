import type { FilterItem } from '../../../config/filter-types'
import { pickItems, type PickerItem } from '../../../platform/pickers'
import { showWaiting } from '../../../platform/waiting'
import { both, nameOf, type FilterKind, type Values } from '../kind'

/** A choice from a list of one to three levels. */
export const datapicker: FilterKind = {
  start(item) {
    const { layer = 1, levelparam = [], defaultvalue, defaulttext } = item
    if (layer > 1) {
      const levels = levelparam.flatMap((level) => [
        [level.field, level.defaultvalue ?? -1],
        [level.fieldname, level.defaulttext ?? ''],
      ])
      const texts = levelparam.map((level) => level.defaulttext).filter(Boolean)
      return { ...Object.fromEntries(levels), [`${nameOf(item)}_text`]: texts.join(' - ') }
    }
    if (/所有|全部/.test(String(defaultvalue))) return both(item, -1, defaultvalue)
    // The first choice follows when the list is there.
    return defaultvalue === 'firstData' ? {} : both(item, defaultvalue, defaulttext)
  },

  async tap(item, { values, write, choices }) {
    const done = showWaiting('加载中...')
    const list = await choices(item).finally(done)
    const chosen = await pickItems(withAll(list, item), {
      layer: item.layer,
      title: item.label,
      // "All" stands in many places of a tree.
      chosen: item.layer && item.layer > 1 && values[nameOf(item)] === -1 ? undefined : values[nameOf(item)],
    })
    if (chosen) write(choose(item, chosen))
  },
}

/** What a choice writes: value and text, or those of every level. A level without a choice stands for all. */
export function choose(item: FilterItem, chosen: readonly PickerItem[]): Values {
  const { layer = 1, levelparam = [] } = item
  if (layer === 1) return both(item, chosen[0]?.value, chosen[0]?.text)
  const levels = levelparam.flatMap(({ field, fieldname }, at) => {
    const { value = -1, text = '' } = chosen[at] ?? {}
    return [[field, value], [fieldname, text]]
  })
  const texts = chosen.map(({ text }) => text).filter(Boolean)
  return { ...Object.fromEntries(levels), [`${nameOf(item)}_text`]: texts.join(' - ') }
}

/** The first choice of every level. */
export function firstBranch(items: readonly PickerItem[], layer = 1): PickerItem[] {
  const [first] = items
  return first && layer ? [first, ...firstBranch(first.children ?? [], layer - 1)] : []
}

const all = (text = '', children?: PickerItem[]): PickerItem => ({ value: -1, text: `全部${text}`, ...(children && { children }) })

/** The list with its "all" choices, where the item offers them. */
export function withAll(items: readonly PickerItem[], item: FilterItem): PickerItem[] {
  const { layer = 1, selectall, selectall_text, layerTopAll } = item
  if (!selectall) return [...items]
  const top = selectall_text ? { value: -1, text: selectall_text } : all()
  if (layer === 1) return [top, ...items]
  const below = items.map((entry) => withAllBelow(entry, layer))
  return layerTopAll ? [top, ...below] : below
}

function withAllBelow(entry: PickerItem, layer: number): PickerItem {
  if (!entry.children?.length) return entry
  if (layer === 2) return { ...entry, children: [all(entry.text), ...entry.children] }
  const children = entry.children.map((child) => ({ ...child, children: [all(child.text), ...(child.children ?? [])] }))
  return { ...entry, children: [all(entry.text, [all()]), ...children] }
}

