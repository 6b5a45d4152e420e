import type { Page } from '@playwright/test'

interface TraceEvent {
  name: string
  pid: number
  tid: number
  ts: number
  /** The duration. Tasks of less than a microsecond have none. */
  dur?: number
  /** The processor time of the thread, in total and for this task. Other processes don't affect it. */
  tts: number
  tdur?: number
}

/** How much slower a phone's processor is than this one. */
export const slower = 4

async function trace(phone: Page, categories: string[], action: () => Promise<unknown>): Promise<TraceEvent[]> {
  const browser = phone.context().browser()!
  await browser.startTracing(phone, { categories: ['blink.user_timing', ...categories] })
  await action()
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as { traceEvents: TraceEvent[] }
  return traceEvents.sort((a, b) => a.ts - b.ts)
}

/** The time that a page works from each of its marks "work" to the next mark, in milliseconds. */
export async function workOf(phone: Page, action: () => Promise<unknown>): Promise<number[]> {
  const marks = (await trace(phone, [], action)).filter(({ name }) => name === 'work' || name === 'rest')
  return marks.flatMap(({ name, tts }, at) => (name === 'work' ? [(slower * (marks[at + 1]!.tts - tts)) / 1000] : []))
}

/** The time from a page's address to its mark "shown", split into waiting and work. */
export async function timeToShow(phone: Page, visit: () => Promise<unknown>): Promise<number> {
  const events = await trace(phone, ['toplevel'], visit)
  const shown = events.find(({ name }) => name === 'shown')!
  const start = shown.ts - 1000 * await phone.evaluate(() => performance.getEntriesByName('shown')[0]!.startTime)
  const tasks = events.filter(({ name, pid, tid, ts }) =>
    name === 'ThreadControllerImpl::RunTask' && pid === shown.pid && tid === shown.tid && ts >= start && ts < shown.ts)
  return tasks.reduce((time, { dur = 0, tdur = 0 }) => time - dur + slower * tdur, shown.ts - start) / 1000
}
