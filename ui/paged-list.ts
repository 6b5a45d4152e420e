import { reactive, shallowRef, watch, type Ref, type ShallowRef } from 'vue'
import { fewestRows } from '../core/all-rows'
import { freshOnReturn } from '../core/fresh'
import { usePage } from '../core/page'
import type { Reply } from '../core/request'
import { pause } from '../lib/pause'
import { isHandled } from '../platform/handled'
import { catalogue, orderOf, type OperationName, type Params } from '../records/catalogue'
import type { ParamsOf, RowOf } from '../records/catalogue/shapes'

export interface PagedListOptions<Row> {
  /** The number of rows per page; by default the operation's own. "all": a single request for all rows. */
  rows?: number | 'all'
  /** The field that identifies a row. */
  key?: keyof Row & string
  /** Leaves the order to the server, instead of requesting the operation's default one. */
  unordered?: boolean
  /** Fixed rows, which need no request. */
  known?: readonly Row[]
  /** Reloads whenever the page returns to the front, because others change these rows as well. */
  always?: boolean
  /** Milliseconds to wait after a change of typed conditions. */
  delay?: number
  /** Rows from the phone, shown until the server replies to new conditions. */
  meanwhile?: () => Row[]
  /** Prepares received rows. It may omit some. */
  received?: (rows: Row[]) => Row[]
  /** Sorts the rows found so far. Visible rows can keep their position. `isAll`: there are no further ones. */
  arrange?: (found: Row[], shown: Row[], isAll: boolean) => Row[]
}

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** The rows of a reply. Some operations return them at the top level. */
const itemsOf = <Row>(reply: Reply<{ items?: Row[] }>) => (reply.rows as Row[] | undefined) ?? reply.data?.items ?? []

function pagedList<Row extends object>(
  operation: OperationName,
  params: Params | (() => Params | undefined) = {},
  { rows: size, key = 'ID' as keyof Row & string, unordered, known, always, delay, meanwhile, received, arrange }: PagedListOptions<Row> = {},
) {
  const { request, inFront } = usePage()
  const rows = shallowRef<Row[]>([])
  const reply = shallowRef<Reply>()
  const state = reactive({
    loading: false,
    refreshing: false,
    finished: false,
    failed: false,
    /** The message of the failure. */
    why: '',
    /** Increases whenever the list restarts at the top. */
    starts: 0,
  })
  const perPage = size === 'all' || known ? Infinity : size ?? catalogue[operation].data.rows ?? 10
  const conditions = () => (typeof params === 'function' ? params() : params)
  /** The conditions of the displayed rows, and the ids of each page. */
  let own: Params | undefined
  let pages: unknown[][] = []
  /** The server's rows. `arrange` may show others as well. */
  let fromServer: Row[] = []
  let newest = 0
  let retry = () => renew()

  const idsOf = (items: Row[]) => items.map((row) => row[key] || JSON.stringify(row))

  async function ask(page: number): Promise<Reply<{ items?: Row[] }>> {
    if (known) return { data: { items: [...known] } } as Reply<{ items?: Row[] }>
    const paging = perPage === Infinity ? { page: own!.page, rows: own!.rows } : { page, rows: perPage }
    return request<{ items?: Row[] }>(operation, { ...(!unordered && orderOf(operation)), ...own, ...paging })
  }

  /** Adds a page's rows. Returns whether the list ends with them. */
  function append(one: Reply<{ items?: Row[] }>): boolean {
    const items = itemsOf(one)
    const ids = idsOf(items)
    // Some servers ignore the page number and send the same rows again.
    if (pages.length && isSame(ids, pages.at(-1))) return true
    fromServer = [...fromServer, ...received?.(items) ?? items]
    pages.push(ids)
    if (!items.length || perPage === Infinity) return true
    // Without a count the list ends at the first page that isn't full.
    return one.records === undefined ? items.length < Math.min(perPage, fewestRows) : pages.flat().length >= one.records
  }

  /** Loads the pages up to `to`. `follows`: keeps the displayed rows. */
  async function load(to: number, follows = false): Promise<void> {
    const mine = ++newest
    if (!follows) begins()
    Object.assign(state, { loading: true, failed: false })
    try {
      // Reads the last displayed page again, to detect rows that were added or removed before the next one.
      const from = follows ? pages.length : 1
      const replies = await Promise.all(Array.from({ length: to - from + 1 }, (_, at) => ask(from + at)))
      // A newer request has replaced this one.
      if (mine !== newest) return
      if (follows) {
        const [last, next] = replies.map((one) => idsOf(itemsOf(one)))
        const came = new Set(pages.flat())
        if (!isSame(last, pages.at(-1)) || next!.some((id) => came.has(id))) return await renew(to)
        replies.shift()
      } else [pages, fromServer] = [[], []]
      state.finished = replies.some(append)
      rows.value = arrange?.(fromServer, rows.value, state.finished) ?? fromServer
      // Some servers send a list's totals only with its first page, and some never send its length.
      const latest = Object.assign({}, follows && reply.value, ...replies) as Reply
      reply.value = { ...latest, records: Math.max(latest.records ?? 0, pages.flat().length) }
    } catch (error) {
      if (mine === newest) {
        state.failed = true
        state.why = isHandled(error) ? error.text : ''
        retry = () => (follows ? load(to, true) : renew(to))
      }
      throw error
    } finally {
      if (mine === newest) state.loading = state.refreshing = false
    }
  }

  /** Restarts at the top. Removes the rows at once, because they belong to other conditions. */
  async function begin() {
    const mine = ++newest
    own = conditions()
    pages = []
    rows.value = (own && meanwhile?.()) ?? []
    reply.value = undefined
    Object.assign(state, { loading: Boolean(own), refreshing: false, finished: !own, failed: false, starts: state.starts + 1 })
    if (delay) await pause(delay)
    if (own && mine === newest) await load(1)
  }

  const isCurrent = () => isSame(own, conditions())
  const renew = (to = Math.max(pages.length, 1)) => (own && isCurrent() ? load(to) : begin())

  const begins = freshOnReturn(() => (pages.length || state.failed) && renew(), { always, lacks: () => state.failed && !rows.value.length })
  void begin()

  /** Loads the first page and scrolls to the top. */
  function reload() {
    state.starts++
    return renew(1)
  }
  // The user may also select the same conditions again. A page in the background waits until they return.
  watch(conditions, () => void (inFront.value && reload()))
  watch(inFront, () => void (inFront.value && !isCurrent() && begin()))

  return {
    rows: rows as Readonly<ShallowRef<Row[]>>,
    /** The reply with the displayed rows. Undefined until they have loaded. */
    reply: reply as Readonly<ShallowRef<Reply | undefined>>,
    state,
    key,
    /** Reloads the displayed rows. The scroll position is kept. */
    refresh: () => renew(),
    reload,
    /** Loads the next page if there is one. After a failure it waits for the user. */
    more: async () => {
      if (!state.loading && !state.finished && !state.failed) await load(pages.length + 1, true)
    },
    /** Repeats the failed request. */
    retry: () => retry(),
  }
}

export type PagedListModel<Row extends object = Record<string, unknown>> = ReturnType<typeof pagedList<Row>>

/** The part of a list that `PagedList` draws. A page can provide rows of its own. */
export type DrawnList<Row extends object> = Pick<PagedListModel<Row>, 'state' | 'key' | 'reload' | 'more' | 'retry'> & { rows: Readonly<Ref<Row[]>> }

interface UsePagedList {
  <Name extends OperationName>(
    operation: Name,
    params?: ParamsOf<Name> | (() => ParamsOf<Name> | undefined),
    options?: PagedListOptions<RowOf<Name>>,
  ): PagedListModel<RowOf<Name>>
  <Row extends object>(
    operation: object extends Row ? never : OperationName,
    params?: Params | (() => Params | undefined),
    options?: PagedListOptions<Row>,
  ): PagedListModel<Row>
}

/**
 * The rows of a list operation, loaded page by page while the user scrolls. Restarts when the values that `params` uses are
 * set, and reloads after a save on another page. The list is empty while `params` returns undefined.
 */
export const usePagedList: UsePagedList = pagedList
