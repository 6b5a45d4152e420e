import { pause } from '../lib/pause'
import { endApp } from './ending'
import { vault } from './vault'

/** Restarts the app from its launch page and closes all windows. The caller shows a waiting notice until then. */
export async function restart(delay = 0): Promise<never> {
  endApp()
  await pause(delay)
  await vault.written()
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

/** Hands an address to the phone: "tel:" opens the dialler, a web address a browser tab. */
export function openAddress(address: string): void {
  if (/^(tel|sms|mailto):/i.test(address)) location.href = address
  else if (/^https?:/i.test(new URL(address, location.href).href)) window.open(address, '_blank', 'noopener')
}

/** Opens the address of a video in another app of an Android phone. */
export function openVideo(address: string): void {
  const { protocol, host, pathname, search } = new URL(address, location.href)
  location.href = `intent://${host}${pathname}${search}#Intent;scheme=${protocol.slice(0, -1)};action=android.intent.action.VIEW;type=video/*;end`
}
