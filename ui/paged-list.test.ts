import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { Handled } from '../platform/handled'
import type { Params } from '../records/catalogue'
import { usePagedList, type PagedListModel } from './paged-list'

interface Row { ID: number }

let records: number[]
/** Whether the server's replies contain the number of records. */
let isCounted: boolean
/** The maximum number of rows per reply. */
let most: number
let isCut: boolean
const inFront = ref(true)
/** Pending requests, oldest first. */
let open: { params: Params; answer: () => void; fail: () => void }[]

vi.mock('../core/page', () => ({
  usePage: () => ({
    inFront,
    request: (_operation: string, params: Params) =>
      new Promise((resolve, reject) => {
        const answer = () => {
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

const settled = () => new Promise((resolve) => setTimeout(resolve))
const answer = async () => {
  for (const one of open.splice(0)) one.answer()
  await settled()
}

describe('a paged list', () => {
  beforeEach(() => {
    records = [1, 2, 3, 4, 5, 6, 7]
    isCounted = true
    most = Infinity
    isCut = true
    open = []
  })
  const shown = (list: PagedListModel<Row>) => list.rows.value.map(({ ID }) => ID)

  it('shows rows that are known without asking for any', async () => {
    const list = usePagedList<Row>('RoleList', {}, { known: [{ ID: 8 }] })
    await settled()
    expect([shown(list), list.state.finished, open.length]).toEqual([[8], true, 0])
  })

  it('loads page by page to the end, and asks for one page at a time', async () => {
    const list = usePagedList<Row>('RoleList')
    void list.more()
    await answer()
    void list.more()
    void list.more()
    expect(open.map(({ params }) => params.page), 'the last one shows whether the next follows it').toEqual([1, 2])
    await answer()
    expect(list.state.finished).toBe(false)
    void list.more()
    await answer()
    expect(shown(list)).toEqual(records)
    void list.more()
    expect(open).toHaveLength(0)
  })

  it('reaches the end of a list that nobody counts', async () => {
    isCounted = false
    const list = usePagedList<Row>('RoleList')
    for (let page = 1; page <= 3; page++) {
      await answer()
      void list.more()
    }
    expect(open).toHaveLength(0)
    expect(shown(list)).toEqual(records)
  })

  it('ends where the server says so, however few rows it gives at once', async () => {
    most = 2
    const list = usePagedList<Row>('RoleList')
    for (let page = 1; page <= 4; page++) {
      await answer()
      void list.more()
    }
    expect(open).toHaveLength(0)
    expect(shown(list)).toEqual(records)
  })

  it('ends where the server sends all rows again, and shows them once', async () => {
    isCut = isCounted = false
    const list = usePagedList<Row>('RoleList')
    await answer()
    void list.more()
    await answer()
    await answer()
    expect([shown(list), list.state.finished, list.reply.value!.records]).toEqual([records, true, 7])
  })

  it('goes on behind ten rows where more were asked for and nobody counts', async () => {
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
    const failed = expect(list.more()).rejects.toThrow(Handled)
    open.shift()!.fail()
    await failed
    void list.retry()
    expect(open[0]!.params.page).toBe(2)
    await answer()
    expect(shown(list)).toEqual([1, 2, 3, 4, 5, 6])
  })

  it('begins again when its conditions change, once however many do, and drops what comes late for the old ones', async () => {
    const [word, kind] = [ref('old'), ref(0)]
    const list = usePagedList<Row>('RoleList', () => ({ KeyWord: word.value, Type: kind.value }))
    await answer()
    void list.more()
    word.value = 'new'
    kind.value = 1
    records = [8, 9]
    await settled()
    expect([shown(list), list.reply.value, list.state.loading]).toEqual([[], undefined, true])
    const begun = open.pop()!
    expect(begun.params).toEqual({ KeyWord: 'new', Type: 1, page: 1, rows: 3 })
    begun.answer()
    await settled()
    await answer()
    expect(shown(list)).toEqual([8, 9])
  })

  it('stays where it is while its conditions say the same', async () => {
    const chosen = ref({ DoctorID: 1 })
    const list = usePagedList<Row>('RoleList', () => chosen.value)
    await answer()
    chosen.value = { DoctorID: 1 }
    await settled()
    expect([shown(list), open.length, list.state.starts]).toEqual([[1, 2, 3], 0, 1])
  })

  it('asks for nothing without conditions, nor while others lie on its page', async () => {
    const word = ref('')
    const list = usePagedList<Row>('RoleList', () => (word.value ? { KeyWord: word.value } : undefined))
    void list.more()
    void list.refresh()
    await settled()
    inFront.value = false
    word.value = 'a'
    await settled()
    expect(open).toHaveLength(0)
    inFront.value = true
    await settled()
    await answer()
    expect(shown(list)).toEqual([1, 2, 3])
    word.value = ''
    await settled()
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

  it('keeps as many rows on show when it is refreshed, and goes on behind them', async () => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    void list.more()
    await answer()
    records = [1, 2, 4, 5, 6, 7, 8, 9]
    void list.refresh()
    await answer()
    await answer()
    expect(shown(list)).toEqual([1, 2, 4, 5, 6, 7])
    void list.more()
    await answer()
    expect(shown(list)).toEqual(records)
  })

  it.each([
    ['one came', [0, 1, 2, 3, 4, 5, 6, 7], [0, 1, 2, 3, 4, 5]],
    ['one left', [1, 3, 4, 5, 6, 7], [1, 3, 4, 5, 6, 7]],
    ['one moved behind the others', [1, 3, 4, 5, 6, 7, 2], [1, 3, 4, 5, 6, 7]],
    ['a whole page left', [4, 5, 6, 7], [4, 5, 6, 7]],
  ])('skips no row and shows none twice when %s between two pages', async (_what, now, expected) => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    records = now
    void list.more()
    await answer()
    await answer()
    expect(shown(list)).toEqual(expected)
  })

  it('shows a row once that moved from an earlier page to the next', async () => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    void list.more()
    await answer()
    records = [0, 1, 3, 4, 5, 6, 2, 7]
    void list.more()
    await answer()
    await answer()
    expect(shown(list)).toEqual(records)
  })

  it('asks once, without a page, where a list has none', async () => {
    const list = usePagedList<Row>('RoleList', {}, { rows: 'all' })
    expect(open[0]!.params).toEqual({ page: undefined, rows: undefined })
    await answer()
    void list.more()
    expect(open).toHaveLength(0)
    expect(shown(list)).toEqual(records)
  })
})
