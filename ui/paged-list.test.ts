/*
 * Runs `usePagedList` against an imitated server. Each request waits in `open` until a test
 * answers or fails it, so the tests decide the order of replies. The variables below describe the
 * server and are read when a reply is made, not when the request is sent: changing `records` in
 * between changes the reply. Pages have three rows unless a test says otherwise, as the imitated
 * catalogue states.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { Handled } from '../platform/handled'
import type { Params } from '../records/catalogue'
import { usePagedList, type PagedListModel } from './paged-list'

interface Row { ID: number }

/**
 * The IDs of the stored rows, in the server's order.
 */
let records: number[]
/** Whether the server's replies contain the number of records. */
let isCounted: boolean
/** The maximum number of rows per reply. */
let most: number
/**
 * Whether the server cuts out the requested page. If not, each reply contains all records.
 */
let isCut: boolean
/**
 * `beforeEach` doesn't reset this, so a test that covers the page has to bring it back to the
 * front.
 */
const inFront = ref(true)
/** Pending requests, oldest first. */
let open: { params: Params; answer: () => void; fail: () => void }[]

// Vitest runs these factories before the constants of this module are set. `inFront` and `open`
// may therefore be used only inside functions that are called later.
vi.mock('../core/page', () => ({
  usePage: () => ({
    inFront,
    request: (_operation: string, params: Params) =>
      new Promise((resolve, reject) => {
        const answer = () => {
          // The server counts pages by its own limit. With `most` at 2, page 2 of three rows each
          // is rows 3 and 4, not 4 to 6. Without `rows` the size is the number of records.
          const [page, size] = [Number(params.page ?? 1), Math.min(Number(params.rows ?? records.length), most)]
          const items = (isCut ? records.slice((page - 1) * size, page * size) : records).map((ID) => ({ ID }))
          resolve({ data: { items }, records: isCounted ? records.length : undefined })
        }
        open.push({ params, answer, fail: () => reject(new Handled('refused')) })
      }),
  }),
}))

vi.mock('../records/catalogue', () => ({ catalogue: { RoleList: { data: { rows: 3 } } }, orderOf: () => ({}) }))
vi.mock('../core/fresh', () => ({ freshOnReturn: () => () => {} }))

/**
 * Waits for a new task, so that pending promise callbacks and Vue's watchers have run.
 */
const delivered = () => new Promise((resolve) => setTimeout(resolve))
const answer = async () => {
  // `splice` empties the queue first. Requests that the list sends in response stay open for the
  // next `answer()`.
  for (const one of open.splice(0)) one.answer()
  await delivered()
}

describe('a paged list', () => {
  beforeEach(() => {
    // At three rows per page: 1 to 3, 4 to 6, and 7 alone.
    records = [1, 2, 3, 4, 5, 6, 7]
    isCounted = true
    most = Infinity
    isCut = true
    open = []
  })
  const shown = (list: PagedListModel<Row>) => list.rows.value.map(({ ID }) => ID)

  it('shows known rows without a request', async () => {
    const list = usePagedList<Row>('RoleList', {}, { known: [{ ID: 8 }] })
    await delivered()
    expect([shown(list), list.state.finished, open.length]).toEqual([[8], true, 0])
  })

  it('loads page by page to the end, and asks for one page at a time', async () => {
    const list = usePagedList<Row>('RoleList')
    void list.more()
    await answer()
    void list.more()
    void list.more()
    // The second `more()` adds nothing. The pair is the page already shown and the one after it.
    expect(open.map(({ params }) => params.page), 'the last one shows whether the next follows it').toEqual([1, 2])
    await answer()
    expect(list.state.finished).toBe(false)
    void list.more()
    await answer()
    expect(shown(list)).toEqual(records)
    void list.more()
    expect(open).toHaveLength(0)
  })

  it("reaches the end even if the server doesn't send the number of records", async () => {
    isCounted = false
    const list = usePagedList<Row>('RoleList')
    for (let page = 1; page <= 3; page++) {
      await answer()
      void list.more()
    }
    expect(open).toHaveLength(0)
    expect(shown(list)).toEqual(records)
  })

  // Two rows per reply make four pages: 1–2, 3–4, 5–6 and 7.
  it('loads all records even if the server sends fewer rows than asked', async () => {
    most = 2
    const list = usePagedList<Row>('RoleList')
    for (let page = 1; page <= 4; page++) {
      await answer()
      void list.more()
    }
    expect(open).toHaveLength(0)
    expect(shown(list)).toEqual(records)
  })

  it('ends and shows each row once if the server always sends all rows', async () => {
    isCut = isCounted = false
    const list = usePagedList<Row>('RoleList')
    await answer()
    void list.more()
    await answer()
    // Answers a further request if the list has sent one. With an empty queue it only waits.
    await answer()
    expect([shown(list), list.state.finished, list.reply.value!.records]).toEqual([records, true, 7])
  })

  // Ten rows for thirty asked aren't taken for the end: page 2 brings the other five.
  it('continues after ten rows if more were asked for and the number of records is unknown', async () => {
    most = 10
    isCounted = false
    records = Array.from({ length: 15 }, (_, at) => at + 1)
    const list = usePagedList<Row>('RoleList', {}, { rows: 30 })
    await answer()
    void list.more()
    await answer()
    expect(list.state.finished).toBe(true)
    expect(shown(list)).toEqual(records)
  })

  it('asks for the same page again after a failure', async () => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    // The expectation is attached before the request fails, so that the rejection already has a
    // handler.
    const failed = expect(list.more()).rejects.toThrow(Handled)
    open.shift()!.fail()
    await failed
    void list.retry()
    expect(open[0]!.params.page).toBe(2)
    await answer()
    expect(shown(list)).toEqual([1, 2, 3, 4, 5, 6])
  })

  it('restarts once when its conditions change, and ignores late replies to the old ones', async () => {
    const [word, kind] = [ref('old'), ref(0)]
    const list = usePagedList<Row>('RoleList', () => ({ KeyWord: word.value, Type: kind.value }))
    await answer()
    void list.more()
    // Both conditions change before the watchers run, so the newest request carries both.
    word.value = 'new'
    kind.value = 1
    records = [8, 9]
    await delivered()
    expect([shown(list), list.reply.value, list.state.loading]).toEqual([[], undefined, true])
    // Takes the newest request, so that the old ones are answered after it.
    const begun = open.pop()!
    expect(begun.params).toEqual({ KeyWord: 'new', Type: 1, page: 1, rows: 3 })
    begun.answer()
    await delivered()
    await answer()
    expect(shown(list)).toEqual([8, 9])
  })

  it('loads its first page again when the user selects the same conditions, and keeps the rows until then', async () => {
    const chosen = ref({ DoctorID: 1 })
    const list = usePagedList<Row>('RoleList', () => chosen.value)
    await answer()
    // An equal but new object counts as a new selection. Unlike with changed conditions, the rows
    // stay until the reply arrives.
    chosen.value = { DoctorID: 1 }
    records = [9, ...records]
    await delivered()
    expect([shown(list), open.length]).toEqual([[1, 2, 3], 1])
    await answer()
    expect(shown(list)).toEqual([9, 1, 2])
  })

  it('sends no request without conditions or while its page is covered', async () => {
    const word = ref('')
    const list = usePagedList<Row>('RoleList', () => (word.value ? { KeyWord: word.value } : undefined))
    // With `undefined` as its conditions the list sends nothing, not even when asked directly.
    void list.more()
    void list.refresh()
    await delivered()
    inFront.value = false
    word.value = 'a'
    await delivered()
    expect(open).toHaveLength(0)
    inFront.value = true
    await delivered()
    await answer()
    expect(shown(list)).toEqual([1, 2, 3])
    word.value = ''
    await delivered()
    expect([shown(list), open.length]).toEqual([[], 0])
  })

  it('keeps its rows when pulling down fails', async () => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    const failed = expect(list.reload()).rejects.toThrow(Handled)
    open.shift()!.fail()
    await failed
    expect(shown(list)).toEqual([1, 2, 3])
  })

  it('keeps its length when it is refreshed, and continues from there', async () => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    void list.more()
    await answer()
    // Row 3 is gone and 8 and 9 are new. Six rows were shown, so six are shown again, now up to 7,
    // and page 3 then brings 8 and 9.
    records = [1, 2, 4, 5, 6, 7, 8, 9]
    void list.refresh()
    await answer()
    await answer()
    expect(shown(list)).toEqual([1, 2, 4, 5, 6, 7])
    void list.more()
    await answer()
    expect(shown(list)).toEqual(records)
  })

  // Page 1 was 1, 2, 3 before each change. If row 2 is removed, page 2 becomes 5, 6, 7, and merely
  // appending it would skip 4. If row 0 is added, page 2 becomes 3, 4, 5, and 3 would appear
  // twice.
  it.each([
    ['a row is added', [0, 1, 2, 3, 4, 5, 6, 7], [0, 1, 2, 3, 4, 5]],
    ['a row is removed', [1, 3, 4, 5, 6, 7], [1, 3, 4, 5, 6, 7]],
    ['a row moves to the end', [1, 3, 4, 5, 6, 7, 2], [1, 3, 4, 5, 6, 7]],
    ['a whole page is removed', [4, 5, 6, 7], [4, 5, 6, 7]],
  ])('skips no row and shows none twice when %s between two pages', async (_what, now, expected) => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    records = now
    void list.more()
    await answer()
    await answer()
    expect(shown(list)).toEqual(expected)
  })

  it('shows a row once if it moves from an earlier page to the next', async () => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    void list.more()
    await answer()
    // Page 2 is still 4, 5, 6, so its rows don't reveal the change. Page 3 is now 2 and 7, and row
    // 2 is already shown from page 1.
    records = [0, 1, 3, 4, 5, 6, 2, 7]
    void list.more()
    await answer()
    await answer()
    expect(shown(list)).toEqual(records)
  })

  it('sends a single request if it has no pages', async () => {
    const list = usePagedList<Row>('RoleList', {}, { rows: 'all' })
    // Both keys are present but undefined, which the imitated server answers with all records.
    expect(open[0]!.params).toEqual({ page: undefined, rows: undefined })
    await answer()
    void list.more()
    expect(open).toHaveLength(0)
    expect(shown(list)).toEqual(records)
  })
})
