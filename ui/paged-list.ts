import { reactive, shallowRef } from 'vue'
import type { OperationName, Params } from '../core/catalogue'
import { usePage } from '../core/page'
import type { Reply } from '../core/request'
import { isTold } from '../platform/told'

export interface PagedListOptions<Row> {
  /** Rows a page; the operation's own number unless given. "all": no pages, one request brings everything. */
  rows?: number | 'all'
  /** The field that tells one row from another. */
  key?: keyof Row & string
  /** Send nothing but the parameters given, without the operation's defaults. */
  only?: boolean
  /** Wait for the first `refresh` instead of loading at once. */
  later?: boolean
  /** Sees every reply before its rows are shown; may give other rows. */
  received?: (reply: Reply<{ items: Row[] }>) => Row[] | void
}

/** The rows of a list operation, loaded page by page as the user scrolls. */
export function usePagedList<Row extends object>(
  operation: OperationName,
  params: Params | (() => Params) = {},
  { rows: size, key = 'ID' as keyof Row & string, only, later, received }: PagedListOptions<Row> = {},
) {
  const { request, catalogue } = usePage()
  const rows = shallowRef<Row[]>([])
  const state = reactive({
    loading: false,
    refreshing: false,
    finished: false,
    failed: false,
    /** What the user read of the failure. */
    why: '',
    records: 0,
    /** Rises with every list that starts at its top again. */
    starts: 0,
  })
  const perPage = size ?? Number(catalogue[operation].data.rows ?? 10)
  /** Pages on show. */
  let page = 0
  let newest = 0
  let retry = () => load(1)

  /** Loads the pages from `first` to `last` in one request and puts them in place of what stood there. */
  async function load(first: number, last = first, fromTop = false) {
    const mine = ++newest
    state.loading = true
    state.failed = false
    try {
      const own = typeof params === 'function' ? params() : params
      const asked = perPage === 'all' ? Infinity : perPage * (last - first + 1)
      const paging = perPage === 'all' ? { page: own.page, rows: own.rows } : { page: first, rows: asked }
      const reply = await request<{ items: Row[] }>(operation, { ...own, ...paging }, { only })
      // A newer request has overtaken this one.
      if (mine !== newest) return
      const items = reply.data?.items ?? []
      const arrived = received?.(reply) ?? items
      // A record added meanwhile shifts the pages: a row that is there already is not shown twice.
      const before = first === 1 ? [] : rows.value
      const known = new Set(before.map((row) => row[key]))
      rows.value = [...before, ...arrived.filter((row) => row[key] === undefined || !known.has(row[key]))]
      page = last
      if (fromTop) state.starts++
      state.records = Number(reply.records ?? reply.total ?? rows.value.length)
      state.finished = items.length < asked || (perPage !== 'all' && last * perPage >= state.records)
    } catch (error) {
      if (mine === newest) {
        state.failed = true
        state.why = isTold(error) ? error.text : ''
        retry = () => load(first, last, fromTop)
      }
      throw error
    } finally {
      if (mine === newest) state.loading = state.refreshing = false
    }
  }

  const list = {
    rows,
    state,
    key,
    /** Loads anew what is on show: the user stays where he is in the list. */
    refresh: () => load(1, Math.max(page, 1)),
    /** Loads the first page and shows it from the top: for other conditions. */
    restart: () => load(1, 1, true),
    more: async () => {
      if (!state.loading && !state.finished) await load(page + 1)
    },
    /** Repeats the request that failed. */
    retry: () => retry(),
  }
  if (!later) void list.refresh()
  return list
}

export type PagedListModel<Row extends object = Record<string, unknown>> = ReturnType<typeof usePagedList<Row>>
