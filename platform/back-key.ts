import { topWindow } from './windows'

let staying = true

/**
 * The phone's back key and the browser's back button run the top window's back action.
 * Two history entries are enough: going back from the upper one is the signal, and the app returns to it.
 */
export function listenToBackKey(): void {
  if (history.state !== 'top') {
    history.replaceState('base', '')
    history.pushState('top', '')
  }
  addEventListener('popstate', ({ state }) => {
    if (state !== 'base') return
    staying = true
    topWindow().back()
    if (staying) history.forward()
  })
}

/** For a root page's back action: the next press within `time` leaves the app, unless the user goes on with it. */
export function letGo(time: number): void {
  staying = false
  const stay = () => history.state === 'base' && history.forward()
  setTimeout(stay, time)
  addEventListener('pointerdown', stay, { once: true })
}
