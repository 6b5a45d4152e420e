import { shallowRef, watch } from 'vue'
import type { OperationName, Params } from '../core/catalogue'
import { toast } from '../platform/dialogs'
import { usePagedList, type PagedListModel } from './paged-list'

/** A keyword is looked for once the user pauses that long. */
const pause = 200

interface SearchOptions<Row> {
  params: (keyword: string) => Params
  /** What keeps a keyword from being looked for. */
  faultOf: (keyword: string) => string | undefined
  /** What the phone has of it: it shows with every letter, until the server has answered. */
  known?: (keyword: string) => Row[]
  rows?: number
}

/** Rows found by what the user types, while he types it. His text stays as it is. */
export function useSearch<Row extends object>(operation: OperationName, { params, faultOf, known, rows = 20 }: SearchOptions<Row>) {
  const typed = shallowRef('')
  /** The keyword that the rows on show belong to; empty while there is nothing to look for. */
  const keyword = shallowRef('')
  const hits = shallowRef<Row[]>([])
  const list = usePagedList(operation, () => params(keyword.value), { rows, later: true, loaded: () => (hits.value = []) }) as PagedListModel<Row>
  let timer: ReturnType<typeof setTimeout> | undefined

  function look(text: string) {
    if (!keyword.value) list.rows.value = []
    keyword.value = text
    void list.restart()
  }

  watch(() => typed.value.trim(), (wanted) => {
    clearTimeout(timer)
    if (faultOf(wanted)) {
      keyword.value = ''
      hits.value = []
      return
    }
    if (known) {
      hits.value = known(wanted)
      list.rows.value = []
      list.state.loading = true
      keyword.value ||= wanted
    } else if (wanted === keyword.value) return
    timer = setTimeout(look, pause, wanted)
  })

  return {
    typed,
    keyword,
    /** Rows that stand above the list while the server looks. */
    hits,
    list,
    /** At once, as the user asks for it. He reads what is wrong with his keyword. */
    search() {
      clearTimeout(timer)
      const wanted = typed.value.trim()
      const fault = faultOf(wanted)
      if (fault) toast(fault)
      else look(wanted)
    },
  }
}

/** For lists that are searched by a name or a telephone number. */
export function nameOrNumberFault(keyword: string): string | undefined {
  if (!keyword) return '请输入至少四位手机号或一个汉字'
  if (parseInt(keyword, 10) && keyword.length < 4) return '手机号最少四位'
}
