/*
 * Checks the vault across restarts of the app, with a key store that answers at once, late or
 * never. `kept` and `keys` hold what survives a restart, while `start` loads the modules again
 * with empty memory. Encryption goes on after `set` returns, so a run waits for `written` before
 * the next one starts.
 */
import { beforeEach, expect, test, vi } from 'vitest'

/** What lies on the phone. */
let kept: Record<string, string>
let isFull = false
const keys = new Map<string, unknown>()

beforeEach(() => {
  // Only `setTimeout` is faked: time limits pass when a test moves the clock, while promises and
  // encryption run as usual.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  kept = {}
  vi.stubGlobal('addEventListener', () => {})
  // The vault lists its names with `Object.keys(localStorage)`. The proxy passes that on to
  // `kept`, so only stored names appear and no methods.
  vi.stubGlobal('localStorage', new Proxy(kept, {
    get: (_, name) => ({
      getItem: (key: string) => kept[key] ?? null,
      setItem(key: string, text: string) {
        if (isFull) throw new Error('QuotaExceededError')
        kept[key] = text
      },
      removeItem: (key: string) => delete kept[key],
    })[name as string],
  }))
})

/** The browser's store for keys, which answers once `opened`. */
function stubKeyStore(opened: Promise<unknown> = Promise.resolve()) {
  const answer = (result: unknown, when = Promise.resolve<unknown>(undefined)) => {
    const request = { result, onsuccess: () => {} }
    void when.then(() => request.onsuccess())
    return request
  }
  const store = { get: (name: string) => ({ result: keys.get(name) }), add: (key: unknown, name: string) => ({ result: keys.set(name, key) }) }
  const transaction = () => {
    const running = { objectStore: () => store, oncomplete: () => {} }
    queueMicrotask(() => running.oncomplete())
    return running
  }
  vi.stubGlobal('indexedDB', { open: () => answer({ transaction }, opened) })
}

/** The app starts, with nothing in its memory. */
async function start() {
  vi.resetModules()
  const { openVault, seal, vault } = await import('./vault')
  const opened = openVault()
  // `opened` is returned inside an object, so that awaiting `start` doesn't await it as well. With
  // a slow key store it resolves only after the test has moved the clock.
  return { seal, vault, opened }
}

test('a sign-in before the key store answers replaces the token of the earlier user', async () => {
  stubKeyStore()
  const first = await start()
  await first.opened
  first.vault.set('MEMBER_TOKEN', 'of the one before')
  await first.vault.written()
  expect(Object.keys(kept)).toEqual(['vault:MEMBER_TOKEN'])

  let answers = () => {}
  stubKeyStore(new Promise<void>((resolve) => (answers = resolve)))
  const late = await start()
  vi.advanceTimersByTime(3000)
  await late.opened
  // The old token hasn't been decrypted yet, so `set` removes it at once. The new one is in memory
  // only until the key arrives.
  late.vault.set('MEMBER_TOKEN', 'of the one who works now')
  expect(kept, 'an app that ends now leaves nobody signed in').toEqual({})
  answers()
  await late.vault.written()

  stubKeyStore()
  const next = await start()
  await next.opened
  expect(next.vault.get('MEMBER_TOKEN')).toBe('of the one who works now')
  expect(JSON.stringify(kept)).not.toContain('works now')
})

test('a long draft stays stored if there is no space for its next version', async () => {
  stubKeyStore()
  const first = await start()
  await first.opened
  const long = '补牙'.repeat(200_000)
  first.vault.set('own:draft', long)
  await first.vault.written()
  isFull = true
  // The draft is in memory already, so `set` leaves the stored version alone, and the failed write
  // doesn't touch it either.
  first.vault.set('own:draft', `${long}。`)
  await first.vault.written()
  isFull = false

  const next = await start()
  await next.opened
  expect(next.vault.get('own:draft') === long).toBe(true)
  next.vault.set('own:draft', '短')
  await next.vault.written()
  const last = await start()
  await last.opened
  expect(last.vault.get('own:draft')).toBe('短')
})

test('the app works without encrypted data if the browser never opens its key store', async () => {
  stubKeyStore(new Promise(() => {}))
  kept['vault:MEMBER_TOKEN'] = 'kept.earlier'
  const { seal, vault, opened } = await start()
  vi.advanceTimersByTime(3000)
  await opened
  expect(await seal(new ArrayBuffer(1))).toBeUndefined()
  vault.names().forEach(vault.remove)
  expect(kept).toEqual({})
  vault.set('MEMBER_TOKEN', 'token')
  expect(vault.get('MEMBER_TOKEN')).toBe('token')
  // The encryption waits for a key that never comes, so only the time limit ends this. Its timer
  // starts with the call, which therefore precedes the clock's move.
  const writing = vault.written()
  vi.advanceTimersByTime(3000)
  await writing
})
