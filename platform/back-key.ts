import { goBack } from './windows'

/**
 * The phone's back key and the browser's back button run the top window's back action: going back in the history
 * is the signal. Many entries lie below: who presses again while the phone is busy must not fall out of the app,
 * with all that he has typed.
 */
const newest = 20

/** The app returns to its newest entry when nobody presses: a return that meets a press ends all open requests. */
const pause = 1000

/** The entry that the history stands at. From the one at 0 the next press leaves the app. */
let place = 0
let staying = true
let returning: ReturnType<typeof setTimeout> | undefined

export function listenToBackKey(): void {
  place = Number(history.state ?? 0)
  if (!place) history.replaceState(0, '')
  // Not before the first tap: browsers pass over entries that a page made by itself, and leave it.
  addEventListener('click', () => {
    while (place < newest) history.pushState(++place, '')
  }, { capture: true, once: true })

  addEventListener('popstate', ({ state }) => {
    const pressed = staying && state < place
    place = state
    if (pressed) goBack()
    if (staying) stayAfter(pause)
    else if (pressed && place) history.go(-place)
  })
}

function stayAfter(time: number) {
  clearTimeout(returning)
  returning = setTimeout(stay, time)
}

function stay() {
  staying = true
  if (place < newest / 2) history.go(newest - place)
}

/** For a root page's back action: the next press within `time` leaves the app, unless the user goes on with it. */
export function letGo(time: number): void {
  staying = false
  stayAfter(time)
  addEventListener('pointerdown', stay, { once: true })
}
