import { beforeEach, describe, expect, it, vi } from 'vitest'
import { Told } from '../platform/told'
import type { Params } from '../core/catalogue'
import { usePagedList, type PagedListModel } from './paged-list'

interface Row { ID: number }

let records: number[]
/** Whether the server tells how many records there are. */
let isCounted: boolean
/** The most rows that the server gives at once. */
let most: number
/** Requests that wait for their answer, the oldest first. */
let open: { params: Params; answer: () => void; fail: () => void }[]

vi.mock('../core/page', () => ({
  usePage: () => ({
    catalogue: { RoleList: { data: { rows: 3 } } },
    request: (_operation: string, params: Params) =>
      new Promise((resolve, reject) => {
        const answer = () => {
          const [page, size] = [Number(params.page ?? 1), Math.min(Number(params.rows ?? records.length), most)]
          const items = records.slice((page - 1) * size, page * size).map((ID) => ({ ID }))
          resolve({ data: { items }, records: isCounted ? records.length : undefined })
        }
        open.push({ params, answer, fail: () => reject(new Told('refused')) })
      }),
  }),
}))

vi.mock('../core/fresh', () => ({ freshOnReturn: () => () => {} }))

const settled = () => new Promise((resolve) => setTimeout(resolve))
const answer = async () => {
  open.shift()!.answer()
  await settled()
}

describe('a paged list', () => {
  beforeEach(() => {
    records = [1, 2, 3, 4, 5, 6, 7]
    isCounted = true
    most = Infinity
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
    expect(open).toHaveLength(1)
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
    const failed = expect(list.more()).rejects.toThrow(Told)
    open.shift()!.fail()
    await failed
    void list.retry()
    expect(open[0]!.params.page).toBe(2)
    await answer()
    expect(shown(list)).toEqual([1, 2, 3, 4, 5, 6])
  })

  it('drops the reply that newer conditions have overtaken', async () => {
    let asked = 'old'
    const list = usePagedList<Row>('RoleList', () => ({ KeyWord: asked }))
    await answer()
    void list.more()
    asked = 'new'
    records = [8, 9]
    void list.restart()
    const [old, renewed] = open
    renewed!.answer()
    await settled()
    old!.answer()
    await settled()
    expect(renewed!.params).toMatchObject({ KeyWord: 'new', page: 1, rows: 3 })
    expect(shown(list)).toEqual([8, 9])
  })

  it('begins again where a refresh asks for something else, as on a new day; the pages behind belong to the first', async () => {
    let day = '05-10'
    const list = usePagedList<Row>('RoleList', () => ({ day }))
    await answer()
    day = '05-11'
    void list.more()
    expect(open[0]!.params).toMatchObject({ day: '05-10', page: 2 })
    await answer()
    void list.refresh()
    expect(open.map(({ params }) => params)).toEqual([{ day: '05-11', page: 1, rows: 3 }])
    await answer()
    expect(shown(list)).toEqual([1, 2, 3])
  })

  it('keeps its rows when pulling down fails, but not under other conditions', async () => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    for (const [load, left] of [[list.reload, 3], [list.restart, 0]] as const) {
      const failed = expect(load()).rejects.toThrow(Told)
      open.shift()!.fail()
      await failed
      expect(list.rows.value).toHaveLength(left)
    }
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

  it('shows no row twice when a record was added meanwhile', async () => {
    const list = usePagedList<Row>('RoleList')
    await answer()
    records = [0, ...records]
    void list.more()
    await answer()
    expect(shown(list)).toEqual([1, 2, 3, 4, 5])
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
