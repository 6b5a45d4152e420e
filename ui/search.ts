import { computed, shallowRef } from 'vue'
import { complain } from '../platform/dialogs'
import type { OperationName, Params } from '../records/catalogue'
import { usePagedList, type PagedListModel, type PagedListOptions } from './paged-list'

/** Milliseconds to wait after the last keystroke. */
const delay = 200

interface SearchOptions<Row> {
  params: (keyword: string) => Params
  /** The message for a keyword that can't be searched. */
  faultOf: (keyword: string) => string | undefined
  /**
   * Matching rows from the phone, e.g. recently viewed guests. They show at every keystroke, before the server replies.
   */
  known?: (keyword: string) => Row[]
  /** The id for detecting rows from the phone in the server's reply. */
  idOf?: (row: Row) => unknown
  rows?: number
}

/** Searches while the user types. */
export function useSearch<Row extends object>(operation: OperationName, { params, faultOf, known, idOf, rows = 20 }: SearchOptions<Row>) {
  const typed = shallowRef('')
  /** The keyword of the displayed rows. Empty if there is nothing to search. */
  const keyword = computed(() => (faultOf(typed.value.trim()) ? '' : typed.value.trim()))
  const ofPhone = () => known?.(keyword.value) ?? []
  const options: PagedListOptions<Row> = { rows, delay, meanwhile: ofPhone, arrange: idOf && joinBelow }
  const list = usePagedList(operation, () => (keyword.value ? params(keyword.value) : undefined), options as object) as PagedListModel<Row>

  /** Appends new rows, so that displayed ones don't move under the user's finger. */
  function joinBelow(found: Row[], shown: Row[], isAll: boolean): Row[] {
    // While there are further pages, rows from the phone stay, because they may be on one of them.
    const awaited = isAll ? [] : ofPhone()
    const newest = new Map([...awaited, ...found].map((row) => [idOf!(row), row]))
    const places = new Set([...shown, ...found].map(idOf!))
    return [...places].flatMap((id) => newest.get(id) ?? [])
  }

  return {
    typed,
    keyword,
    list,
    /** Searches immediately. Shows a message if the keyword is invalid. */
    async search() {
      const fault = faultOf(typed.value.trim())
      if (fault) complain(fault)
      else await list.reload()
    },
  }
}

/** The message for an invalid name or phone number. */
export function nameOrNumberFault(keyword: string): string | undefined {
  if (!keyword) return '请输入至少四位手机号或一个汉字'
  if (parseInt(keyword, 10) && keyword.length < 4) return '手机号最少四位'
}
