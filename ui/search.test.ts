/*
 * Checks how a search merges rows from the phone with the server's pages. `useSearch` and the
 * paged list are real, but requests only queue in `open`. Each test searches through `lookFor`,
 * answers the queue from its front and compares the displayed names.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { Handled } from '../platform/handled'
import { useSearch } from './search'

interface Guest { ID: number; name: string }

/** Pending requests, oldest first. A reply without rows means that the connection failed. */
let open: ((rows?: Guest[], records?: number) => Promise<void>)[]

vi.mock('../platform/dialogs', () => ({ complain: vi.fn() }))
vi.mock('../core/fresh', () => ({ freshOnReturn: () => () => {} }))
vi.mock('../core/page', () => ({
  usePage: () => ({
    inFront: ref(true),
    // Without `records` the count equals the rows sent, so that a first page completes the list.
    request: () => new Promise((resolve, reject) => open.push(async (rows, records = rows?.length) => {
      if (rows) resolve({ data: { items: rows }, records })
      else reject(new Handled('no connection'))
      // The timer fires after the pending promise steps, when the list has processed the reply.
      await new Promise((resolve) => setTimeout(resolve))
    })),
  }),
}))

const [li, lin, liu, long] = ['li', 'lin', 'liu', 'long'].map((name, ID) => ({ ID, name })) as [Guest, Guest, Guest, Guest]
const onPhone = [liu, li]

beforeEach(() => (open = []))

async function lookFor(text: string) {
  const search = useSearch<Guest>('PatientList', {
    params: (KeyWord) => ({ KeyWord }),
    faultOf: (keyword) => (keyword ? undefined : 'empty'),
    known: (keyword) => onPhone.filter(({ name }) => name.startsWith(keyword)),
    idOf: ({ ID }) => ID,
  })
  search.typed.value = text
  // Lets the watcher set the conditions first. Otherwise `search` would wait for the delay instead
  // of requesting at once.
  await nextTick()
  const answered = search.search()
  return { search, answered, shown: () => search.list.rows.value.map(({ name }) => name) }
}

test('guests already shown keep their places when the server answers, and others follow', async () => {
  const { search, shown } = await lookFor('l')
  expect(shown()).toEqual(['liu', 'li'])
  const first = [{ ...li, name: 'Li' }, lin]
  await open.shift()!(first, 4)
  expect(shown(), 'one of them comes with a later page').toEqual(['liu', 'Li', 'lin'])
  // Reads the first page again too, so two requests wait. Different ids there would restart the
  // list.
  void search.list.more()
  await open.shift()!(first, 4)
  await open.shift()!([liu, long], 4)
  expect(shown()).toEqual(['liu', 'Li', 'lin', 'long'])
})

test("a guest known to the phone disappears if the server doesn't find them", async () => {
  const { shown } = await lookFor('l')
  await open.shift()!([li, lin])
  expect(shown()).toEqual(['li', 'lin'])
})

test("a guest known to the phone disappears with the server's last page if none has them", async () => {
  const { search, shown } = await lookFor('l')
  // Two of three rows: `liu` may still follow, so it stays until the last page.
  await open.shift()!([li, lin], 3)
  expect(shown()).toEqual(['liu', 'li', 'lin'])
  void search.list.more()
  await open.shift()!([li, lin], 3)
  await open.shift()!([long], 3)
  expect(shown()).toEqual(['li', 'lin', 'long'])
})

test("a late reply to a shorter search text doesn't change the list", async () => {
  const { search, shown } = await lookFor('l')
  search.typed.value = 'li'
  await nextTick()
  await open.shift()!([long, li])
  // For `li` the phone still supplies both; `long` would betray the late reply.
  expect(shown()).toEqual(['liu', 'li'])
  expect(search.list.state.loading).toBe(true)
})

test('guests known to the phone are shown without a connection', async () => {
  const { shown, answered } = await lookFor('l')
  // Not awaited, so that `answered` gets its handler before its rejection counts as unhandled.
  void open.shift()!()
  await expect(answered).rejects.toThrow('no connection')
  expect(shown()).toEqual(['liu', 'li'])
})
