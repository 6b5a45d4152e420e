import { vault } from './vault'

/** Keys whose values never lie on the phone in the clear. */
const secretKeys = new Set(['LoginData', 'MEMBER_TOKEN', 'ossSetting'])

const isOurs = (name: string) => !name.startsWith('vault:')

/** The phone's key-value storage of texts, one for all pages. */
export const storage = {
  get: (name: string): string | null => (secretKeys.has(name) ? vault.get(name) : localStorage.getItem(name)),
  set(name: string, text: string): void {
    if (secretKeys.has(name)) vault.set(name, text)
    else localStorage.setItem(name, text)
  },
  remove(name: string): void {
    if (secretKeys.has(name)) vault.remove(name)
    else localStorage.removeItem(name)
  },
  keys: (): string[] => [...Object.keys(localStorage).filter(isOurs), ...vault.names()],
}
