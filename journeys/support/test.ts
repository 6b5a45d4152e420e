import { test as base, expect, type Page } from '@playwright/test'
import { startDemo, type Demo } from '../../demo'
import type { Dialect } from '../../demo/clinic'
import { ahead, turnClock } from '../../scripts/day.mjs'

interface Fixtures {
  /** The test's own demonstration clinic, which also serves the app. */
  demo: Demo
  /** A phone with the clinic's address: `await phone.goto('/')` starts the app. */
  phone: Page
  /** Errors in the background. The test fails if there are any at its end. */
  faults: string[]
}

/** Assigns half of the journeys to a server that sends numbers as texts. The choice only depends on the title. */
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
    // Included in the report of a failure. Repeat with `DIALECT=… npx playwright test`.
    await info.attach('DIALECT', { body: dialect })
    const demo = await startDemo({ appDir: process.env.APP_DIR, dialect })
    await use(demo)
    await demo.close()
  },

  baseURL: ({ demo }, use) => use(demo.url),

  faults: ({}, use) => use([]),

  // Uncaught errors, errors within components, and violations of the content security policy.
  phone: async ({ context, page, faults }, use, info) => {
    const told: string[] = []
    context.on('weberror', (fault) => faults.push(String(fault.error().stack)))
    context.on('console', (message) => {
      if (message.type() === 'info') told.push(message.text())
      const expected = /^(Failed to load resource|WebSocket connection to )/.test(message.text())
      if (message.type() === 'error' && !expected) faults.push(message.text())
    })
    await context.addInitScript(tellNonsense)
    await context.addInitScript(tellMessages)
    await use(page)
    // Included in the report of a failure: a message often says why a page hasn't saved.
    if (told.length) await info.attach('Messages', { body: told.join('\n') })
    // Ignores pending requests.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    expect(faults, 'errors on the phone').toEqual([])
  },
})

/** Reports texts that contain missing values. */
function tellNonsense() {
  const nonsense = /undefined|NaN|Invalid Date|\[object /
  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ type, target, addedNodes }) => (type === 'characterData' ? [target] : [...addedNodes]))) {
      const text = /^(SCRIPT|STYLE)$/.test(node.nodeName) ? '' : node.textContent ?? ''
      if (nonsense.test(text)) console.error(`Shows nonsense: ${text.slice(0, 200)}`)
    }
  }).observe(document, { childList: true, characterData: true, subtree: true })
}

/** Reports the messages that the user reads. They disappear after a few seconds. */
function tellMessages() {
  let last = ''
  new MutationObserver(() => {
    const text = document.querySelector('.van-toast')?.textContent ?? ''
    if (text && text !== last) console.info(text)
    last = text
  }).observe(document, { childList: true, characterData: true, subtree: true })
}

/** The smallest supported phone: `test.use(narrowPhone)`. */
export const narrowPhone = { viewport: { width: 360, height: 640 } }

/** Waits until all replies have arrived and are displayed. Use it before checking that something did not happen. */
export const untilIdle = (phone: Page): Promise<void> => phone.evaluate(async () => {
  await fetch('settings.json', { cache: 'no-store' })
  for (let frames = 0; frames < 3; frames++) await new Promise(requestAnimationFrame)
})

/** Enables animations: `test.use(moving)`. */
export const moving = { contextOptions: { reducedMotion: 'no-preference' } } as const

export { expect }
