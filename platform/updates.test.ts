/*
 * Leads `fetchUpdate` through the states of a fake service worker, first for the download and then
 * for the installation. The web server's page names new.js and the open one old.js, so each case
 * finds a newer build.
 */
import { expect, test, vi } from 'vitest'
import { fetchUpdate } from './updates'

vi.mock('./app', () => ({}))
const page = (src: string) => ({ querySelector: () => ({ getAttribute: () => src }) })
vi.stubGlobal('document', page('old.js'))
vi.stubGlobal('fetch', async () => new Response())
vi.stubGlobal('DOMParser', class { parseFromString = () => page('new.js') })

test.each([
  [['installed', 'activating', 'activated'], [true, true]],
  [['redundant'], [false, undefined]],
  [['installed', 'redundant'], [true, false]],
])('an update whose worker becomes %j is fetched and installed: %j', async (states, expected) => {
  const installing = Object.assign(new EventTarget(), { state: 'installing' })
  vi.stubGlobal('navigator', { serviceWorker: { getRegistration: async () => ({ installing, update: async () => {} }) } })
  const move = () => {
    installing.state = states.shift()!
    installing.dispatchEvent(new Event('statechange'))
  }
  const fetched = fetchUpdate()
  setTimeout(move)
  const install = await fetched
  const installed = install?.()
  // With 'installed' and 'redundant', the timer has played the first state, so `install` exists.
  // The second makes it resolve to false.
  while (states.length) move()
  expect([Boolean(install), await installed]).toEqual(expected)
})
