import { vault } from './vault'

/** Keys whose values never lie on the phone in the clear: passwords and tokens. */
const secretKeys = new Set(['LoginData', 'MEMBER_TOKEN', 'ossSetting'])
/** What users keep for themselves doesn't, either: it tells of guests, and stays when they sign out. */
const isSecret = (name: string) => secretKeys.has(name) || name.startsWith('own:')

/** What the phone has no room for lives until the app is closed. */
const unkept = new Map<string, string>()

const isOurs = (name: string) => !name.startsWith('vault:')

/** The phone's key-value storage of texts, one for all pages. */
export const storage = {
  get: (name: string): string | null => (isSecret(name) ? vault.get(name) : unkept.get(name) ?? localStorage.getItem(name)),
  set(name: string, text: string): void {
    if (isSecret(name)) return vault.set(name, text)
    unkept.delete(name)
    try {
      localStorage.setItem(name, text)
    } catch {
      localStorage.removeItem(name)
      unkept.set(name, text)
    }
  },
  remove(name: string): void {
    if (isSecret(name)) return vault.remove(name)
    unkept.delete(name)
    localStorage.removeItem(name)
  },
  keys: (): string[] => [...Object.keys(localStorage).filter(isOurs), ...unkept.keys(), ...vault.names()],
}

/** Runs when another tab of the app changes a value that doesn't lie in the vault. */
export function onChangedElsewhere(name: string, action: (before: string | null, now: string | null) => void): void {
  addEventListener('storage', ({ key, oldValue, newValue }) => {
    if (key === name) action(oldValue, newValue)
  })
}
