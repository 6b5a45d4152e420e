import { computed, shallowRef } from 'vue'
import type { OperationName, Params } from '../core/catalogue'
import { complain } from '../platform/dialogs'
import { usePagedList, type PagedListModel, type PagedListOptions } from './paged-list'

/** A keyword is looked for once the user pauses that long. */
const pause = 200

interface SearchOptions<Row> {
  params: (keyword: string) => Params
  /** What keeps a keyword from being looked for. */
  faultOf: (keyword: string) => string | undefined
  /**
   * Rows that the phone has already, such as guests looked up lately: they show with every letter, before the server
   * has answered.
   */
  known?: (keyword: string) => Row[]
  /** By which a known row and one from the server are recognised as the same. */
  idOf?: (row: Row) => unknown
  rows?: number
}

/** Rows found by what the user types, while he types it. His text stays as it is. */
export function useSearch<Row extends object>(operation: OperationName, { params, faultOf, known, idOf, rows = 20 }: SearchOptions<Row>) {
  const typed = shallowRef('')
  /** What the rows on show were looked for by; empty while there is nothing to look for. */
  const keyword = computed(() => (faultOf(typed.value.trim()) ? '' : typed.value.trim()))
  const ofPhone = () => known?.(keyword.value) ?? []
  const options: PagedListOptions<Row> = { rows, pause, meanwhile: ofPhone, arrange: idOf && joinBelow }
  const list = usePagedList(operation, () => (keyword.value ? params(keyword.value) : undefined), options as object) as PagedListModel<Row>

  /** No row moves away under the user's finger: those on show keep their place. */
  function joinBelow(found: Row[], shown: Row[], isAll: boolean): Row[] {
    // As long as there are further pages, a row that the phone knows stays: the server may have it on one of them.
    const awaited = isAll ? [] : ofPhone()
    const newest = new Map([...awaited, ...found].map((row) => [idOf!(row), row]))
    const places = new Set([...shown, ...found].map(idOf!))
    return [...places].flatMap((id) => newest.get(id) ?? [])
  }

  return {
    typed,
    keyword,
    list,
    /** At once, as the user asks for it. He reads what is wrong with his keyword. */
    async search() {
      const fault = faultOf(typed.value.trim())
      if (fault) complain(fault)
      else await list.reload()
    },
  }
}

/** For lists that are searched by a name or a telephone number. */
export function nameOrNumberFault(keyword: string): string | undefined {
  if (!keyword) return '请输入至少四位手机号或一个汉字'
  if (parseInt(keyword, 10) && keyword.length < 4) return '手机号最少四位'
}
