import { reactive, shallowRef, watch, type Ref, type ShallowRef } from 'vue'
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
  /** Read anew whenever the page comes back to the front, also when nothing was saved here: others change these rows too. */
  always?: boolean
  /** Conditions that the user types are asked for once he pauses that long. */
  pause?: number
  /** Rows that the phone has already: under new conditions they stand there until the answer. */
  meanwhile?: () => Row[]
  /** Makes newly arrived rows ready to be shown. It may leave some out. */
  received?: (rows: Row[]) => Row[]
  /** Puts the rows found so far in their order, which are all there are or not. Those on show may keep their place. */
  arrange?: (found: Row[], shown: Row[], isAll: boolean) => Row[]
}

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** Some operations answer their rows at the top. */
const itemsOf = <Row>(reply: Reply<{ items?: Row[] }>) => (reply.rows as Row[] | undefined) ?? reply.data?.items ?? []

function pagedList<Row extends object>(
  operation: OperationName,
  params: Params | (() => Params | undefined) = {},
  { rows: size, key = 'ID' as keyof Row & string, only, known, always, pause, meanwhile, received, arrange }: PagedListOptions<Row> = {},
) {
  const { request, catalogue, inFront } = usePage()
  const rows = shallowRef<Row[]>([])
  const reply = shallowRef<Reply>()
  const state = reactive({
    loading: false,
    refreshing: false,
    finished: false,
    failed: false,
    /** What the user read of the failure. */
    why: '',
    /** Rises whenever the list starts at its top again. */
    starts: 0,
  })
  const perPage = size === 'all' || known ? Infinity : size ?? catalogue[operation].data.rows ?? 10
  const conditions = () => (typeof params === 'function' ? params() : params)
  /** The conditions of all that is on show, and the ids that came with each page. */
  let own: Params | undefined
  let pages: unknown[][] = []
  let newest = 0
  let retry = () => renew()

  const idsOf = (items: Row[]) => items.map((row) => row[key] || JSON.stringify(row))

  async function ask(page: number): Promise<Reply<{ items?: Row[] }>> {
    if (known) return { data: { items: [...known] } } as Reply<{ items?: Row[] }>
    const paging = perPage === Infinity ? { page: own!.page, rows: own!.rows } : { page, rows: perPage }
    return request<{ items?: Row[] }>(operation, { ...own, ...paging }, { only })
  }

  /** Loads the pages up to `to`. `follows`: those on show stay. */
  async function load(to: number, follows = false): Promise<void> {
    const mine = ++newest
    if (!follows) begins()
    Object.assign(state, { loading: true, failed: false })
    try {
      // The last page on show is read once more: it tells whether the next one still follows it.
      const from = follows ? pages.length : 1
      const replies = await Promise.all(Array.from({ length: to - from + 1 }, (_, at) => ask(from + at)))
      // A newer request has overtaken this one.
      if (mine !== newest) return
      if (follows) {
        const [last, next] = replies.map((one) => idsOf(itemsOf(one)))
        const came = new Set(pages.flat())
        if (!isSame(last, pages.at(-1)) || next!.some((id) => came.has(id))) return await renew(to)
        replies.shift()
      } else pages = []

      let found = follows ? rows.value : []
      state.finished = false
      for (const one of replies) {
        if (state.finished) break
        const items = itemsOf(one)
        const ids = idsOf(items)
        // Some servers don't cut their lists and send the same rows again.
        const isRepeated = pages.length > 0 && isSame(ids, pages.at(-1))
        if (!isRepeated) found = [...found, ...received?.(items) ?? items]
        pages.push(ids)
        // Uncounted lists end with a page that isn't full.
        const isLast = one.records === undefined ? items.length < Math.min(perPage, fewestRows) || isRepeated : pages.flat().length >= one.records
        state.finished = isLast || !items.length || perPage === Infinity
      }
      rows.value = arrange?.(found, rows.value, state.finished) ?? found
      // Some servers tell a list's totals with its first page only, and some never say how long it is.
      const told = Object.assign({}, follows && reply.value, ...replies) as Reply
      reply.value = { ...told, records: Math.max(told.records ?? 0, pages.flat().length) }
    } catch (error) {
      if (mine === newest) {
        state.failed = true
        state.why = isTold(error) ? error.text : ''
        retry = () => (follows ? load(to, true) : renew(to))
      }
      throw error
    } finally {
      if (mine === newest) state.loading = state.refreshing = false
    }
  }

  /** Begins at the top. The rows go at once: they belong to other conditions. */
  async function begin() {
    const mine = ++newest
    own = conditions()
    pages = []
    rows.value = (own && meanwhile?.()) ?? []
    reply.value = undefined
    Object.assign(state, { loading: Boolean(own), refreshing: false, finished: !own, failed: false, starts: state.starts + 1 })
    if (pause) await new Promise((resolve) => setTimeout(resolve, pause))
    if (own && mine === newest) await load(1)
  }

  const isCurrent = () => isSame(own, conditions())
  const renew = (to = Math.max(pages.length, 1)) => (own && isCurrent() ? load(to) : begin())

  const begins = freshOnReturn(() => (pages.length || state.failed) && renew(), { always })
  void begin()
  // A page that others lie on asks once the user is back.
  watch(() => inFront.value && JSON.stringify(conditions()), () => {
    if (inFront.value && !isCurrent()) void begin()
  })

  return {
    rows: rows as Readonly<ShallowRef<Row[]>>,
    /** What came with the rows on show; undefined until they are there. */
    reply: reply as Readonly<ShallowRef<Reply | undefined>>,
    state,
    key,
    /** Loads anew what is on show: the user stays where he is in the list. */
    refresh: () => renew(),
    /** Loads the first page and shows it from the top. */
    reload: () => {
      state.starts++
      return renew(1)
    },
    /** The next page, as long as there is one. After a failure the user asks for it. */
    more: async () => {
      if (!state.loading && !state.finished && !state.failed) await load(pages.length + 1, true)
    },
    /** Repeats the request that failed. */
    retry: () => retry(),
  }
}

export type PagedListModel<Row extends object = Record<string, unknown>> = ReturnType<typeof pagedList<Row>>

/** What is drawn of a list. A page may put its rows together in another way. */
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
 * The rows of a list operation, loaded page by page as the user scrolls. They begin again by themselves when what
 * `params` reads has changed, and are read anew once something was saved on another page. While `params` gives none,
 * there is nothing to list.
 */
export const usePagedList: UsePagedList = pagedList
