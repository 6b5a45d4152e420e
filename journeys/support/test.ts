import { test as base, expect, type Page } from '@playwright/test'
import { startDemo, type Demo } from '../../demo'

interface Fixtures {
  /** A demonstration clinic of the test's own, which serves the built app. */
  demo: Demo
  /** A phone at the clinic's address: `await phone.goto('/')` starts the app. */
  phone: Page
}

export const test = base.extend<Fixtures>({
  demo: async ({}, use) => {
    const demo = await startDemo({ port: 0, appDir: process.env.APP_DIR })
    await use(demo)
    await demo.close()
  },

  baseURL: ({ demo }, use) => use(demo.url),

  // Whatever goes wrong unseen fails the test: uncaught errors, errors that
  // a component swallowed, and what the content security policy refused.
  phone: async ({ context, page }, use) => {
    const faults: string[] = []
    context.on('weberror', (fault) => faults.push(String(fault.error().stack)))
    context.on('console', (message) => {
      const expected = /^(Failed to load resource|WebSocket connection to )/.test(message.text())
      if (message.type() === 'error' && !expected) faults.push(message.text())
    })
    await context.addInitScript(tellNonsense)
    await use(page)
    expect(faults, 'errors on the phone').toEqual([])
  },
})

/** A text that was put together from what a record doesn't say. */
function tellNonsense() {
  const nonsense = /undefined|NaN|\[object /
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
