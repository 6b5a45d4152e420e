import type { Page } from '@playwright/test'

interface TraceEvent {
  name: string
  ph: string
  pid: number
  tid: number
  ts: number
  dur: number
  /** What the thread itself worked, however busy the machine is. */
  tdur?: number
}

/** The milliseconds of work that each frame of `scrolling` takes the page. */
export async function workOfFrames(phone: Page, scrolling: () => Promise<unknown>): Promise<number[]> {
  const browser = phone.context().browser()!
  await browser.startTracing(phone, { categories: ['devtools.timeline'] })
  await scrolling()
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as { traceEvents: TraceEvent[] }
  const { pid, tid } = traceEvents.find(({ name }) => name === 'FireAnimationFrame')!
  const work = traceEvents.filter((event) => event.pid === pid && event.tid === tid && event.ph === 'X').sort((a, b) => a.ts - b.ts)

  const frames: number[] = []
  let end = 0
  for (const { name, ts, dur, tdur = dur } of work) {
    // What runs inside another event is counted with it.
    if (ts < end) continue
    end = ts + dur
    if (name === 'FireAnimationFrame') frames.push(0)
    if (frames.length) frames[frames.length - 1]! += tdur / 1000
  }
  // The last one goes on until the page has closed.
  return frames.slice(0, -1)
}
