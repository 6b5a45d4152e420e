import type { Page } from '@playwright/test'

interface TraceEvent {
  name: string
  pid: number
  tid: number
  ts: number
  dur: number
  /** What the thread itself has worked: until then, and for this task, unless that was very short. It doesn't grow while others have the processor. */
  tts: number
  tdur?: number
}

/** A phone's processor, beside this one. */
export const slower = 4

async function trace(phone: Page, categories: string[], action: () => Promise<unknown>): Promise<TraceEvent[]> {
  const browser = phone.context().browser()!
  await browser.startTracing(phone, { categories: ['blink.user_timing', ...categories] })
  await action()
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as { traceEvents: TraceEvent[] }
  return traceEvents.sort((a, b) => a.ts - b.ts)
}

/** The milliseconds that a phone's page works from each of its marks "work" to the next mark. */
export async function workOf(phone: Page, action: () => Promise<unknown>): Promise<number[]> {
  const marks = (await trace(phone, [], action)).filter(({ name }) => name === 'work' || name === 'rest')
  return marks.flatMap(({ name, tts }, at) => (name === 'work' ? [(slower * (marks[at + 1]!.tts - tts)) / 1000] : []))
}

/** How long a phone's page takes from its address to its mark "shown": what it waits for, and its work. */
export async function timeToShow(phone: Page, visit: () => Promise<unknown>): Promise<number> {
  const events = await trace(phone, ['toplevel'], visit)
  const shown = events.find(({ name }) => name === 'shown')!
  const start = shown.ts - 1000 * await phone.evaluate(() => performance.getEntriesByName('shown')[0]!.startTime)
  const tasks = events.filter(({ name, pid, tid, ts }) =>
    name === 'ThreadControllerImpl::RunTask' && pid === shown.pid && tid === shown.tid && ts >= start && ts < shown.ts)
  return tasks.reduce((time, { dur, tdur = 0 }) => time - dur + slower * tdur, shown.ts - start) / 1000
}
