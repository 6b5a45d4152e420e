/*
 * Checks what `usePage` gives a page: handling of the back key, holding the user during saves,
 * complete lists and repeated reads. Each test opens a window, provides it to an empty Vue app and
 * calls `usePage` in that app's context, because the page is found through its window. Nothing is
 * mounted, and the server is a stubbed `fetch`.
 */
import { createApp, effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { Handled } from '../platform/handled'
import { slideTime, windowKey } from '../platform/page-window'
import { waiting } from '../platform/waiting'
import { open, usePages } from '../platform/windows'
import type { OperationName } from '../records/catalogue'
import { usePage } from './page'
import { settings } from './settings'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

usePages(async () => ({}))
// No clinic is selected in these tests, so requests take this address.
Object.assign(settings, { controlCentre: { url: 'http://centre' } })

test('a component handles the back key only until it is removed', () => {
  const window = open({ url: 'app/a/list' })
  const app = createApp({}).provide(windowKey, window)
  // Stands for a component: stopping the scope runs what `onBack` has registered for its removal.
  const part = effectScope()
  const back = vi.fn()
  // Creates the page outside the part's scope, as a parent component would. The call below gets
  // the same page, and only its handler ends with the part.
  app.runWithContext(() => usePage())
  part.run(() => {
    const { onBack } = app.runWithContext(() => usePage())
    onBack(back)
  })
  window.back()
  part.stop()
  window.back()
  expect([back.mock.calls.length, window.closed]).toEqual([1, true])
})

test("a page can't be left during a save", async () => {
  // Holds back the server's reply, so that the save is still running when the back key is pressed.
  let answer!: (reply: Response) => void
  vi.stubGlobal('fetch', () => new Promise((resolve) => (answer = resolve)))
  vi.stubGlobal('localStorage', { getItem: () => null })
  const window = open({ url: 'app/a/edit' })
  const page = createApp({}).provide(windowKey, window).runWithContext(() => usePage())
  const saved = page.request('PatientUpdate')
  window.back()
  expect(window.closed).toBe(false)
  answer(Response.json({ code: '001' }))
  // The hold on the back key is released before the request settles, so the page can be left from
  // here on.
  await saved
  window.back()
  expect(window.closed).toBe(true)
})

test("a page that rests after a tap can't be left", async () => {
  const window = open({ url: 'app/a/edit' })
  const { rest } = createApp({}).provide(windowKey, window).runWithContext(() => usePage())
  const release = rest()
  window.back()
  // The back key is held at once, but the page only becomes inert in a timer, hence the wait.
  await vi.waitFor(() => expect(window.rests.value).toBe(1))
  expect(window.closed).toBe(false)
  release()
  expect(window.rests.value).toBe(0)
  // What is refused at once leaves the keyboard where it is.
  rest()()
  // A timer left over from `rest()` would run before this one and raise the count to 1.
  await new Promise((resolve) => setTimeout(resolve))
  expect(window.rests.value).toBe(0)
  window.back()
  expect(window.closed).toBe(true)
})

test('while a record is being deleted nothing else can be tapped', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: '001' }))
  const window = open({ url: 'app/a/edit' })
  const deleted = createApp({}).provide(windowKey, window).runWithContext(() => usePage()).request('PatientDelete')
  // The notice is there without any wait. Nobody asked for it: operations with the verb Delete
  // show it by default.
  expect(waiting).toHaveLength(1)
  await deleted
  await vi.waitFor(() => expect(waiting).toHaveLength(0))
})

test('a list request without a page returns all rows, even if the server sends ten at a time', async () => {
  const booked = Array.from({ length: 25 }, (_, at) => ({ ID: at + 1 }))
  vi.stubGlobal('fetch', async (address: string) => {
    const page = Number(new URL(address, 'http://clinic').searchParams.get('page')) || 1
    // Sends ten rows whatever `rows` says: page 2 is `slice(10, 20)` with the IDs 11 to 20, page 3
    // has the last five. `records` tells the total of 25.
    return Response.json({ code: '001', records: booked.length, data: { items: booked.slice(10 * page - 10, 10 * page) } })
  })
  const { request } = createApp({}).provide(windowKey, open({ url: 'app/a/list' })).runWithContext(() => usePage())
  const idsOf = async (params: object) => (await request('PredatepList', { DoctorID: 2, ...params })).data.items?.map(({ ID }) => ID)
  expect(await idsOf({})).toEqual(booked.map(({ ID }) => ID))
  expect(await idsOf({ page: -1, rows: -1 })).toHaveLength(25)
  expect(await idsOf({ page: 2, rows: 10 })).toEqual([11, 12, 13, 14, 15, 16, 17, 18, 19, 20])
})

// Reads are repeated after a failed connection. Anything else is sent once, because the first
// attempt may have counted although no answer came.
test.each<[OperationName, times: number]>([
  ['PatientInfo', 2],
  ['PatientListByOpenID', 2],
  ['PatientUpdate', 1],
  // Each sends SMS.
  ['CustomerMessage', 1],
  ['GetMessageCheck', 1],
])('%s is sent %i times if the first attempt gets no answer', async (operation, times) => {
  vi.useFakeTimers()
  const server = vi.fn(async () => Response.json({ code: '001' })).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  vi.stubGlobal('fetch', server)
  const window = open({ url: 'app/a/list' })
  await vi.advanceTimersByTimeAsync(slideTime)
  const { request } = createApp({}).provide(windowKey, window).runWithContext(() => usePage())
  // The caller gets the failure of the first attempt. The repetition runs later by itself and
  // doesn't change this result.
  await expect(request(operation, {}, { quiet: true })).rejects.toThrow(Handled)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(server).toHaveBeenCalledTimes(times)
  vi.useRealTimers()
})
