import { shallowRef, watch } from 'vue'
import type { FilterAnswer } from '../../config/component-types'
import type { ListFilter } from '../../config/list-types'
import type { OpenRequest, Row } from '../../config/row-types'
import type { Step } from '../../config/types'
import { usePage } from '../../core/page'
import { today } from '../../core/today'
import { saysSame } from '../../lib/values'
import { toast } from '../../platform/dialogs'
import { catalogue, type OperationName, type Params } from '../../records/catalogue'
import { promptParams } from '../../screens/prompts'
import { askAndSend } from '../ask-and-send'
import { usePagedList, type PagedListOptions } from '../paged-list'

/** The differences between the configured list pages. */
interface ListProfile {
  step: Step
  initialFilter?(): ListFilter
  /** The filter for the answer of the filter panel. */
  answered?(answer: FilterAnswer): ListFilter
  params(filter: ListFilter): Params | undefined
  received(rows: readonly Row[], filter: ListFilter): Row[]
  /** The page for selecting conditions. */
  filterPage?(): OpenRequest
}

interface ListOptions extends Pick<PagedListOptions<Row>, 'unordered'> {
  /** The number of rows per page, if the operation has none. */
  rows: number
}

const noFilter = (): ListFilter => ({ fliters: {}, texts: [] })

const asAnswered = ({ fliters, flitersMsg_List: texts }: FilterAnswer): ListFilter => ({ fliters, texts, chosen: true })

/** The rows of a configured list and its filter. */
export function useConfiguredList(profile: ListProfile, { rows, ...options }: ListOptions) {
  const { openFor, openView, newRecord } = usePage()
  const { step } = profile
  const { initialFilter = noFilter, answered = asAnswered } = profile
  const { listApiname: operation, list_data: known, nopaging, title } = step
  if (!operation && !known) throw new Error(`the list "${title}" has neither an operation nor rows of its own`)
  let initial = initialFilter()
  const filter = shallowRef(initial)
  // The initial filter is renewed on a new day if it contains the date.
  watch(today, () => {
    if (filter.value !== initial) return
    const now = initialFilter()
    if (!saysSame(now, initial)) filter.value = initial = now
  })

  const list = usePagedList<Row>(operation as OperationName, () => profile.params(filter.value), {
    ...options,
    known: operation ? undefined : known,
    rows: nopaging ? 'all' : (!options.unordered && operation && catalogue[operation].data.rows) || rows,
    received: (arrived) => profile.received(arrived, filter.value),
  })

  const filterBy = (next: ListFilter) => void (filter.value = next)

  /** Opens the filter panel. `before`: the conditions to change. */
  async function openFilter(before?: ListFilter) {
    const { extras, ...panel } = profile.filterPage!()
    const answer = await openFor({ ...panel, extras: { ...extras, defaults: before?.chosen && before.entered } }) as FilterAnswer | undefined
    if (answer) filterBy({ ...answered(answer), entered: answer.entered })
  }

  /** Handles the add button: a prompt for the new record's name, or its page. */
  async function add(next: OpenRequest | undefined, params = (text: string) => promptParams(text, step)) {
    const { addstep, NewApiname, updateApiname } = step
    if (!addstep?.Inlayer) return next && openView(next)
    const make = newRecord(NewApiname ?? updateApiname!)
    const isAdded = await askAndSend(addstep, step, async (text) => {
      await make(params(text))
      toast('生成成功!')
    })
    if (isAdded) void list.refresh()
  }

  return { list, filter, filterBy, openFilter, clear: () => filterBy(initial = initialFilter()), add }
}
