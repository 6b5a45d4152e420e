import { endApp } from './ending'
import { vault } from './vault'

/** Starts the app anew from its launch page, with all windows gone. Whoever waits for it shows that he is busy until then. */
export async function restart(delay = 0): Promise<never> {
  endApp()
  await new Promise((resolve) => setTimeout(resolve, delay))
  await vault.settled()
  location.reload()
  return new Promise(() => {})
}

/** Runs when the app comes back from the background. */
export function onForeground(action: () => void): () => void {
  const listen = () => document.visibilityState === 'visible' && action()
  document.addEventListener('visibilitychange', listen)
  return () => document.removeEventListener('visibilitychange', listen)
}

export const systemName = () => (/iPhone|iPad|iPod/.test(navigator.userAgent) ? 'iOS' : 'Android')

/** Hands an address to the phone: the dialler for "tel:", a browser tab for a web address. */
export function openAddress(address: string): void {
  if (/^(tel|sms|mailto):/i.test(address)) location.href = address
  else if (/^https?:/i.test(new URL(address, location.href).href)) window.open(address, '_blank', 'noopener')
}
