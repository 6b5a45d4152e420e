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
  /** Makes newly arrived rows ready to be shown. It may leave some out. */
  received?: (rows: Row[]) => Row[]
  /** Sees every reply, once its rows are in place. */
  loaded?: (reply: Reply, rows: Row[]) => unknown
}

/** The rows of a list operation, loaded page by page as the user scrolls. */
export function usePagedList<Row extends object>(
  operation: OperationName,
  params: Params | (() => Params) = {},
  { rows: size, key = 'ID' as keyof Row & string, only, later, received, loaded }: PagedListOptions<Row> = {},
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
    /** Rises with every list that starts at its top again. */
    starts: 0,
  })
  const perPage = size === 'all' ? Infinity : size ?? Number(catalogue[operation].data.rows ?? 10)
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
      const asked = perPage * (last - first + 1)
      const paging = perPage === Infinity ? { page: own.page, rows: own.rows } : { page: first, rows: asked }
      const reply = await request<{ items?: Row[] }>(operation, { ...own, ...paging }, { only })
      // A newer request has overtaken this one.
      if (mine !== newest) return
      // Some operations answer their rows at the top.
      const items = (reply.rows as Row[] | undefined) ?? reply.data?.items ?? []
      const arrived = received?.(items) ?? items
      // A record added meanwhile shifts the pages: a row that is there already is not shown twice.
      const before = first === 1 ? [] : rows.value
      const known = new Set(before.map((row) => row[key]))
      const fresh = arrived.filter((row) => row[key] === undefined || !known.has(row[key]))
      rows.value = [...before, ...fresh]
      page = last
      if (fromTop) state.starts++
      // Uncounted lists end with a page that isn't full, or that brings nothing new.
      state.finished = reply.records === undefined
        ? items.length < asked || !fresh.length
        : !items.length || last * perPage >= Number(reply.records)
      loaded?.(reply, rows.value)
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
    /** Loads the first page and shows it from the top. */
    reload: () => load(1, 1, true),
    /** The same for other conditions: what the old ones found doesn't stay when nothing else comes. */
    restart: () => load(1, 1, true).catch((error: unknown) => {
      if (state.failed) rows.value = []
      throw error
    }),
    /** The next page, as long as there is one. After a failure the user asks for it. */
    more: async () => {
      if (!state.loading && !state.finished && !state.failed) await load(page + 1)
    },
    /** Repeats the request that failed. */
    retry: () => retry(),
  }
  if (!later) void list.refresh()
  return list
}

export type PagedListModel<Row extends object = Record<string, unknown>> = ReturnType<typeof usePagedList<Row>>
