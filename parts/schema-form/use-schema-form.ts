/*
 * Holds the values and messages of a form that a list of items describes, and loads, checks and
 * submits it. Loading copies the record's fields into `values`, `change` edits them, and `submit`
 * sends what `submitData` or the configuration's own function makes of them. What `refresh` does
 * depends on the configuration: it runs the form's own function, reloads the pickers or loads the
 * record.
 */
import { reactive } from 'vue'
import { usePage } from '../../core/page'
import type { PickerRow } from '../../lib/pickers'
import { choiceLists } from '../../ui/choices'
import { useEntries } from '../../ui/entries'
import { useLoader } from '../../ui/loader'
import { faultIn } from './checks'
import { isItemShown, lostChoice, sourceOf, submitData, type FormConfig, type SchemaItem, type PickerFormItem, type Values } from './schema'

/** The state of a form that is described by a configuration. */
export function useSchemaForm(config: FormConfig) {
  const { infoApi, data: items } = config
  const page = usePage()
  const values = reactive<Values>({})
  /** The messages below the items. */
  const faults = reactive<Record<string, string | undefined>>({})

  const { take, isChanged } = useEntries(values, items.map(({ filed_value, filed_text }) => ({ fields: [filed_value], texts: [filed_text] })))
  page.usedWhile(isChanged)

  const lists = choiceLists(page.request)
  const pickers = items.filter((item) => item.component === 'picker')
  // Keyed by the item object itself, so `choices` needs an item of the configuration, not a copy.
  const sources = new Map(pickers.map((item) => [item, sourceOf(item)]))
  const choices = (item: PickerFormItem, options?: { anew: boolean }) => lists(sources.get(item)!, options)

  const loader = useLoader(async () => {
    const { data } = await page.request<PickerRow>(infoApi.name, infoApi.getParamFun?.() ?? infoApi.param)
    const record = infoApi.getApiAfterFun?.({ ...data }) ?? data
    take(Object.fromEntries(items.flatMap(({ filed_value, filed_text }) => [filed_value, filed_text].map((name) => [name, record[name]]))))
  })

  async function setPicker(item: SchemaItem | undefined) {
    if (item?.component !== 'picker') return
    const found = await choices(item, { anew: true })
    // With several columns the stored text is joined, such as "A B ", and would match no single
    // choice, so a valid value would be cleared.
    if ((item.pickerConfig?.layer ?? 1) === 1 && item.pickerColumnsConfig.type !== 'custom') Object.assign(values, lostChoice(item, values, found))
  }

  // Returns the message it stores, which `submit` filters by. Without rules the message becomes
  // undefined.
  const check = ({ filed_value, label, rules }: SchemaItem) => (faults[filed_value] = rules && faultIn(values[filed_value], rules, label))

  return {
    items,
    values,
    faults,
    loader,
    choices,
    change(item: SchemaItem, changed: Values) {
      Object.assign(values, changed)
      check(item)
    },
    async refresh() {
      if (config.downLoad) await config.downLoad({ form_data: values, setPicker, loadInfo: loader.load })
      else if (config.downLoad_config?.isLoadPicker) await Promise.all(pickers.map(setPicker))
      else await loader.load()
    },
    /** Submits the form, unless a visible item fails its checks. */
    async submit() {
      // `filter` visits every item, so all visible faults show at once, not just the first.
      const wrong = items.filter((item) => isItemShown(item, values) && check(item))
      if (wrong.length) return
      const sent = config.set_submit_data?.({ ...values }) ?? submitData(items, values)
      try {
        await config.submitApi?.(sent)
      } catch (error) {
        config.submit_fail_callback?.()
        throw error
      }
      // Stays outside the `try`, so that an error thrown here doesn't run the fail callback.
      config.submit_success_callback?.(sent)
    },
  }
}

export type SchemaForm = ReturnType<typeof useSchemaForm>
