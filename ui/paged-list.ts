import { reactive, shallowRef, type Ref } from 'vue'
import { fewestRows } from '../core/all-rows'
import type { OperationName, Params } from '../core/catalogue'
import type { ParamsOf, RowOf } from '../core/catalogue/shapes'
import { freshOnReturn } from '../core/fresh'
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
  /** Rows that nobody needs to ask the server for. They come all at once. */
  known?: readonly Row[]
  /** Wait for the first `refresh` instead of loading at once. */
  later?: boolean
  /** Read anew whenever the page comes back to the front, also when nothing was saved here: others change these rows too. */
  always?: boolean
  /** Makes newly arrived rows ready to be shown. It may leave some out. */
  received?: (rows: Row[]) => Row[]
  /** Puts the rows found so far in their order, which are all there are or not. Those on show may keep their place. */
  arrange?: (found: Row[], shown: Row[], isAll: boolean) => Row[]
  /** Sees every reply, once its rows are in place. */
  loaded?: (reply: Reply, rows: Row[]) => unknown
}

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** How many rows the server sends a second time, at the head of a page: others were added in front of them. */
function repeated<Row extends object>(before: readonly Row[], arrived: readonly Row[], key: keyof Row): number {
  for (let count = Math.min(before.length, arrived.length); count > 0; count--) {
    if (arrived.slice(0, count).every((row, at) => row[key] && isSame(row, before[before.length - count + at]))) return count
  }
  return 0
}

function pagedList<Row extends object>(
  operation: OperationName,
  params: Params | (() => Params) = {},
  { rows: size, key = 'ID' as keyof Row & string, only, known, later, always, received, arrange, loaded }: PagedListOptions<Row> = {},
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
  const perPage = size === 'all' || known ? Infinity : size ?? catalogue[operation].data.rows ?? 10
  /** Pages on show, and the rows that came with them. A server may give fewer than asked for. */
  let page = 0
  let count = 0
  let newest = 0
  let retry = () => load(1)
  const conditions = () => (typeof params === 'function' ? params() : params)
  /**
   * The conditions of the first page. The next pages are asked for with the same ones, even if the filter has changed
   * by then.
   */
  let own: Params = {}

  async function ask(at: number) {
    if (known) return { data: { items: [...known] } } as Reply<{ items?: Row[] }>
    const paging = perPage === Infinity ? { page: own.page, rows: own.rows } : { page: at, rows: perPage }
    return request<{ items?: Row[] }>(operation, { ...own, ...paging }, { only })
  }

  /** Loads the pages from `first` to `last` and puts them in place of what stood there. */
  async function load(first: number, last = first, fromTop = false) {
    const mine = ++newest
    if (first === 1) {
      begins()
      own = conditions()
    }
    state.loading = true
    state.failed = false
    try {
      const replies = await Promise.all(Array.from({ length: last - first + 1 }, (_, at) => ask(first + at)))
      // A newer request has overtaken this one.
      if (mine !== newest) return
      let shown = first === 1 ? [] : rows.value
      page = first - 1
      if (first === 1) count = 0
      state.finished = false
      for (const reply of replies) {
        if (state.finished) break
        // Some operations answer their rows at the top.
        const items = (reply.rows as Row[] | undefined) ?? reply.data?.items ?? []
        const arrived = received?.(items) ?? items
        const fresh = arrived.slice(repeated(shown, arrived, key))
        shown = [...shown, ...fresh]
        page++
        count += items.length
        // Uncounted lists end with a page that isn't full, or that brings nothing new.
        const isLast = reply.records === undefined ? items.length < Math.min(perPage, fewestRows) || !fresh.length : count >= reply.records
        state.finished = isLast || !items.length || perPage === Infinity
      }
      rows.value = arrange?.(shown, rows.value, state.finished) ?? shown
      if (fromTop) state.starts++
      loaded?.(replies.at(-1)!, rows.value)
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
    /** Loads anew what is on show: the user stays where he is in the list. Under other conditions, as on a new day, it begins again. */
    refresh: () => (page && !isSame(own, conditions()) ? list.restart() : load(1, Math.max(page, 1))),
    /** Loads the first page and shows it from the top. */
    reload: () => load(1, 1, true),
    /** The same after a change of conditions. Where the request fails, the rows go: they belong to the old ones. */
    restart: () => load(1, 1, true).catch((error: unknown) => {
      if (state.failed) rows.value = []
      throw error
    }),
    /** Shows rows that the phone knows until the next answer. Answers to earlier requests are dropped. */
    standIn(known: Row[]) {
      newest++
      rows.value = known
      Object.assign(state, { loading: true, refreshing: false, failed: false })
    },
    /** The next page, as long as there is one. After a failure the user asks for it. */
    more: async () => {
      if (!state.loading && !state.finished && !state.failed) await load(page + 1)
    },
    /** Repeats the request that failed. */
    retry: () => retry(),
  }
  const begins = freshOnReturn(() => (page || state.failed) && list.refresh(), { always })
  if (!later) void list.refresh()
  return list
}

export type PagedListModel<Row extends object = Record<string, unknown>> = ReturnType<typeof pagedList<Row>>

/** What is drawn of a list. A page may put its rows together in another way. */
export type DrawnList<Row extends object> = Pick<PagedListModel<Row>, 'state' | 'key' | 'reload' | 'more' | 'retry'> & { rows: Readonly<Ref<Row[]>> }

interface UsePagedList {
  <Name extends OperationName>(
    operation: Name,
    params?: ParamsOf<Name> | (() => ParamsOf<Name>),
    options?: PagedListOptions<RowOf<Name>>,
  ): PagedListModel<RowOf<Name>>
  <Row extends object>(
    operation: object extends Row ? never : OperationName,
    params?: Params | (() => Params),
    options?: PagedListOptions<Row>,
  ): PagedListModel<Row>
}

/**
 * The rows of a list operation, loaded page by page as the user scrolls. They are read anew by themselves once
 * something was saved on another page.
 */
export const usePagedList: UsePagedList = pagedList
