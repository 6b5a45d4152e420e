import { alert } from '../../../platform/dialogs'
import { waitFor } from '../../../platform/overlay'
import { pickItems } from '../../../platform/pickers'
import { noChoice, withAll } from '../../../screens/picker-source'
import type { FieldKind } from '../kind'

/** Selects from a list with up to three levels. */
export default {
  hasChoices: true,
  placeholder: '请选择',
  async tap(field, form) {
    const { label: title, layer = 1, haveNulldata, field_value, levelparam = [], emptyMsg } = field
    // Inactive items aren't offered, except for the selected one.
    const choices = (await waitFor(form.choices(field))).filter(({ value, IsValid }) => IsValid !== 0 || value === form.data[field_value])
    if (!choices.length && emptyMsg) return alert(emptyMsg)
    const none = { ...noChoice, ...(haveNulldata === 'leftOut' && { value: -1 }) }
    const items = [...(haveNulldata ? [none] : []), ...withAll(choices.filter(({ value }) => !haveNulldata || value !== none.value), field)]
    const [top] = levelparam
    const chosen = await pickItems(items, {
      layer,
      title,
      // The opening page may have set the initial position.
      initial: Math.max(0, items.findIndex(({ value }) => top && value === form.data[top.field])),
      chosen: form.data[layer > 1 ? levelparam.at(-1)?.field ?? '' : field_value],
    })
    if (chosen?.[0]?.text !== undefined) await form.change(field, form.choose(field, chosen))
  },
} satisfies FieldKind
