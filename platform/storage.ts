import { vault } from './vault'

/** Keys with passwords and tokens. Their values are encrypted on the phone. */
const secretKeys = new Set(['LoginData', 'MEMBER_TOKEN', 'ossSetting'])
/** Users' own data is encrypted, too: it can name guests, and it remains after sign-out. */
const isSecret = (name: string) => secretKeys.has(name) || name.startsWith('own:')

/** Values that don't fit into the phone's storage. They last until the app closes. */
const unkept = new Map<string, string>()

const isOurs = (name: string) => !name.startsWith('vault:')

/** The phone's key-value storage for texts, shared by all pages. */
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

/**
 * Calls `action` when another tab of the app changes the value, and without values when the user clears the browser's data.
 * Encrypted values aren't observed.
 */
export function onChangedElsewhere(name: string, action: (before: string | null, now: string | null) => void): void {
  addEventListener('storage', ({ key, oldValue, newValue }) => {
    if (key === name || key === null) action(oldValue, newValue)
  })
}
