/*
 * Keeps the conditions of a statistics page and loads its figures again when they change. `choose`
 * opens a page for entering conditions and stores the answer in `chosen`. The type, grouping and
 * period are derived from that, or from the defaults for today while nothing is chosen, and go to
 * the caller's `read` through the loader.
 */
import { computed, shallowRef, watch } from 'vue'
import type { StatisticsStep } from '../../config/types'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { today } from '../../core/today'
import { timesoltText } from '../../lib/dates'
import { dictionaryItems, type Choice } from '../../lib/pickers'
import { pickItems } from '../../platform/pickers'
import type { Params } from '../../records/catalogue'
import { withoutAll, type Conditions } from '../../records/patient-search'
import { useLoader } from '../../ui'

/** The parameters of a request for figures. */
interface Asked {
  fliters: Params
  type: number
  /** The grouping by time, as `TimeStaticsChoice`. */
  groupedBy: number
  /** "2026-03-01 - 2026-03-31" */
  period: string
}

interface Options<Figures> {
  read(asked: Asked): Promise<Figures>
  /**
   * Gets loaded figures only; before the first answer the page counts as empty anyway.
   */
  isEmpty?(figures: Figures): boolean
}

/** The state of a statistics page: figures of one type and period, initially today's. */
export function useStatistics<Figures>(step: StatisticsStep, { read, isEmpty = () => false }: Options<Figures>) {
  const { openFor } = usePage()
  const types = dictionaryItems<number>(currentSession().dictionary, step.DicTypeName ?? '')
  const typeField = step.filter_default ?? ''

  const chosen = shallowRef<Conditions>()
  const todays = (day: string): Params => step.todays?.(day) ?? { DefaultFlag: 1 }
  // Cached until `chosen` or the day changes, so the object's identity stands for one set of
  // conditions. Without a choice, a new day also reloads the figures.
  const fliters = computed(() => chosen.value?.fliters ?? todays(today.value))
  const type = computed(() => Number(fliters.value[typeField] ?? step.initialType ?? 0))
  const groupedBy = computed(() => Number(fliters.value.TimeStaticsChoice ?? 0))
  const period = computed(() => String(fliters.value.StartEndDate ?? `${today.value} - ${today.value}`))

  const figures = shallowRef<Figures>()
  const loader = useLoader(async () => {
    const asked = fliters.value
    const answer = await read({ fliters: withoutAll(asked), type: type.value, groupedBy: groupedBy.value, period: period.value })
    // The conditions may change during the request. An answer to the earlier ones is dropped, so
    // it can't replace newer figures.
    if (asked === fliters.value) figures.value = answer
  })
  // Discards the old figures at once, so that they never show under a new title.
  watch(fliters, () => void loader.ask())

  /** Asks for the conditions of a type, or changes the current ones. */
  async function choose(picked?: Choice<number>) {
    // Stays undefined if the current type isn't in the dictionary; then the step's general list of
    // conditions is used and no type is preset.
    const of = picked ?? types.find(({ value }) => value === type.value)
    const answer = await openFor({
      url: 'app/statistics/comm_filters',
      extras: {
        fliterOption: { title: step.filterPage_title ?? `查询${step.title}`, itemlist: (of && step.itemsOf?.(of.value)) ?? step.fliterlist },
        defaults: { ...!picked && chosen.value?.entered, ...of && { [typeField]: of.value, [`${typeField}_text`]: of.text } },
      },
    })
    // Without an answer the current conditions stay. A new object triggers the watcher even if the
    // same conditions were entered again.
    if (answer) chosen.value = { fliters: answer.fliters, texts: answer.flitersMsg_List, entered: answer.entered }
  }

  async function chooseType() {
    // A single type is taken without asking. Cancelling the picker leaves `picked` undefined and
    // ends here, whereas a page without types goes straight to its conditions.
    const [picked] = types.length > 1 ? await pickItems(types, { title: '统计类型', chosen: type.value }) ?? [] : types
    if (picked || !types.length) await choose(picked)
  }

  return {
    step,
    loader,
    figures,
    chosen,
    type,
    groupedBy,
    /** A type's name. */
    nameOf: (code: number = type.value) => types.find(({ value }) => value === code)?.text ?? '',
    /** "2026-03-01 - 2026-03-31", and its text for the user. */
    period,
    periodText: computed(() => timesoltText(period.value)),
    isEmpty: computed(() => figures.value === undefined || isEmpty(figures.value)),
    choose,
    chooseType,
    // Also drops the entered values, so the next `choose` doesn't offer them as defaults.
    clear: () => void (chosen.value = undefined),
  }
}

export type Statistics<Figures> = ReturnType<typeof useStatistics<Figures>>
