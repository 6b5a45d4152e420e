import { pickItems } from '../../../platform/pickers'
import { meansAll } from '../../../screens/form-start'
import { withAll } from '../../../screens/picker-source'
import type { FilterKind } from '../kind'
import { chooseFilter, nameOf, write } from '../values'

/** Selects from a list with up to three levels. */
export default {
  hasChoices: true,
  start(item) {
    const { defaultvalue, defaulttext, layer = 1, levelparam = [] } = item
    if (defaultvalue === 'firstData') return
    if (layer === 1) return meansAll(defaultvalue) ? write(item, -1, defaultvalue) : write(item, defaultvalue, defaulttext)
    const levels = levelparam.flatMap((level) => [
      [level.field, level.defaultvalue ?? -1],
      [level.fieldname, level.defaulttext ?? ''],
    ])
    const texts = levelparam.map((level) => level.defaulttext).filter(Boolean)
    return { [`${nameOf(item)}_text`]: texts.join(' - '), ...Object.fromEntries(levels) }
  },
  async tap(item, { values, write, choices }) {
    const { layer = 1, label, FieldName = '' } = item
    const list = choices(item).then((all) => withAll(all, item))
    // Every level of a tree has an "all" with the same value, so the picker can't find the one to open at.
    const stands = layer > 1 && values[FieldName] === -1 ? undefined : values[FieldName]
    const chosen = await pickItems(list, { layer, title: label, chosen: stands })
    if (chosen) write(chooseFilter(item, chosen))
  },
} satisfies FilterKind
