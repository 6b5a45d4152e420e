import { test as base, expect, type Page } from '@playwright/test'
import { startDemo, type Demo } from '../../demo'
import type { Dialect } from '../../demo/clinic'
import { ahead, turnClock } from '../../scripts/day.mjs'

interface Fixtures {
  /** A demonstration clinic of the test's own, which serves the built app. */
  demo: Demo
  /** A phone at the clinic's address: `await phone.goto('/')` starts the app. */
  phone: Page
  /** What went wrong on the phone, unseen. Whatever stands here when the test ends fails it. */
  faults: string[]
}

/** Half of the journeys meet a clinic whose server writes numbers as texts, always the same half. */
const dialectOf = (title: string): Dialect => ([...title].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % 2 ? 'texts' : 'numbers')

export const test = base.extend<Fixtures>({
  // Every phone lives on the journeys' day.
  browser: [async ({ browser }, use) => {
    const newContext = browser.newContext.bind(browser)
    browser.newContext = async (options) => {
      const context = await newContext(options)
      await context.addInitScript(turnClock, ahead)
      return context
    }
    await use(browser)
  }, { scope: 'worker' }],

  demo: async ({}, use, info) => {
    const dialect = (process.env.DIALECT as Dialect | undefined) ?? dialectOf(info.title)
    // Stands in the report of a failure, which `DIALECT=… npx playwright test` repeats.
    await info.attach('DIALECT', { body: dialect })
    const demo = await startDemo({ appDir: process.env.APP_DIR, dialect })
    await use(demo)
    await demo.close()
  },

  baseURL: ({ demo }, use) => use(demo.url),

  faults: ({}, use) => use([]),

  // Uncaught errors, errors that a component swallowed, and what the content security policy refused.
  phone: async ({ context, page, faults }, use) => {
    context.on('weberror', (fault) => faults.push(String(fault.error().stack)))
    context.on('console', (message) => {
      const expected = /^(Failed to load resource|WebSocket connection to )/.test(message.text())
      if (message.type() === 'error' && !expected) faults.push(message.text())
    })
    await context.addInitScript(tellNonsense)
    await use(page)
    // A reply that nobody waits for any longer fails nothing.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    expect(faults, 'errors on the phone').toEqual([])
  },
})

/** A text that was put together from what a record doesn't say. */
function tellNonsense() {
  const nonsense = /undefined|NaN|Invalid Date|\[object /
  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ type, target, addedNodes }) => (type === 'characterData' ? [target] : [...addedNodes]))) {
      const text = /^(SCRIPT|STYLE)$/.test(node.nodeName) ? '' : node.textContent ?? ''
      if (nonsense.test(text)) console.error(`Shows nonsense: ${text.slice(0, 200)}`)
    }
  }).observe(document, { childList: true, characterData: true, subtree: true })
}

/** The narrowest phone there is: `test.use(narrowPhone)`. */
export const narrowPhone = { viewport: { width: 360, height: 640 } }

/** Whatever was on its way has arrived and shows. For what must not follow from it. */
export const settle = (phone: Page): Promise<void> => phone.evaluate(async () => {
  await fetch('settings.json', { cache: 'no-store' })
  for (let frames = 0; frames < 3; frames++) await new Promise(requestAnimationFrame)
})

/** Windows slide and pickers rise as they do for people, which takes its time: `test.use(moving)`. */
export const moving = { contextOptions: { reducedMotion: 'no-preference' } } as const

export { expect }
