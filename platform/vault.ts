import { pause } from '../lib/pause'
import { databaseTable } from './database'

/**
 * Encrypted storage for secrets. The browser keeps the key. All secrets are loaded when the app starts, so that reads need no
 * waiting. If the browser can't encrypt (a page without HTTPS), secrets are lost when the app closes.
 */
const prefix = 'vault:'
const secrets = new Map<string, string>()
let opening: Promise<CryptoKey | undefined> = Promise.resolve(undefined)
let writing: Promise<unknown> = Promise.resolve()

/** The longest wait for the key store in milliseconds. Some browsers take long to open it, or never do. */
const patience = 3000
const orTooLate = (work: Promise<unknown>) => Promise.race([work, pause(patience)])

/** Resolves when the start stops waiting for the key store. Files aren't encrypted while it stays closed. */
let late: Promise<unknown> = Promise.resolve()
const keyInTime = () => Promise.race([opening, late]) as typeof opening

const keyStore = databaseTable('vault', 'keys')

async function openKey(): Promise<CryptoKey> {
  const kept = await keyStore('readonly', (store): IDBRequest<CryptoKey | undefined> => store.get('main'))
  if (kept) return kept
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  // Fails if another tab has added a key first.
  await keyStore('readwrite', (store) => store.add(made, 'main')).catch(() => {})
  return keyStore('readonly', (store): IDBRequest<CryptoKey> => store.get('main'))
}

const toText = (bytes: Uint8Array) => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
const toBytes = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0))

async function decrypt(name: string) {
  const key = await opening
  const [kept, known] = [localStorage.getItem(prefix + name), secrets.get(name)]
  const [iv, data] = (kept ?? '').split('.')
  if (!key || !iv || !data) return
  const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: toBytes(iv) }, key, toBytes(data)).catch(() => undefined)
  // The secret has changed in the meantime.
  if (localStorage.getItem(prefix + name) !== kept || secrets.get(name) !== known) return
  if (plain) secrets.set(name, new TextDecoder().decode(plain))
  else localStorage.removeItem(prefix + name)
}

/** Stores the secret in place of `old`, which stays if there is no space. */
async function encrypt(name: string, text: string, old: string | null) {
  const key = await opening
  if (!key) return
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(text))
  // The secret has changed in the meantime, maybe in another tab.
  if (secrets.get(name) !== text || localStorage.getItem(prefix + name) !== old) return
  localStorage.setItem(prefix + name, `${toText(iv)}.${toText(new Uint8Array(data))}`)
}

/** The names of all stored secrets, including those that haven't been loaded. */
const keptNames = () => Object.keys(localStorage).filter((name) => name.startsWith(prefix)).map((name) => name.slice(prefix.length))

/** Whether the browser can encrypt. */
export const isOpen = async (): Promise<boolean> => Boolean(await keyInTime())

export interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

/** Encrypts a file. Undefined if the browser can't encrypt. */
export async function seal(plain: ArrayBuffer): Promise<Sealed | undefined> {
  const key = await keyInTime()
  const iv = crypto.getRandomValues(new Uint8Array(12))
  return key && { iv, data: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, plain) }
}

export async function unseal({ iv, data }: Sealed): Promise<ArrayBuffer | undefined> {
  const key = await opening
  return key && crypto.subtle.decrypt({ name: 'AES-GCM', iv }, key, data).catch(() => undefined)
}

export async function openVault(): Promise<void> {
  opening = openKey().catch(() => undefined)
  late = pause(patience)
  // Another tab has signed in or out.
  addEventListener('storage', ({ key: changed, newValue }) => {
    if (!changed?.startsWith(prefix)) return
    const name = changed.slice(prefix.length)
    if (newValue) void decrypt(name)
    else secrets.delete(name)
  })
  await orTooLate(Promise.all(keptNames().map(decrypt)))
}

export const vault = {
  get: (name: string) => secrets.get(name) ?? null,
  set(name: string, text: string) {
    // An old secret that hasn't been loaded may be another user's, and the key may not be available yet.
    if (!secrets.has(name)) localStorage.removeItem(prefix + name)
    secrets.set(name, text)
    // Without space on the phone the secret is lost when the app closes.
    writing = Promise.all([writing, encrypt(name, text, localStorage.getItem(prefix + name)).catch(() => {})])
  },
  remove(name: string) {
    secrets.delete(name)
    localStorage.removeItem(prefix + name)
  },
  names: () => [...new Set([...secrets.keys(), ...keptNames()])],
  /** Resolves when everything written is safe on the phone. */
  written: () => orTooLate(writing),
}
