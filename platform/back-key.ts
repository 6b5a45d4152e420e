import { goBack } from './windows'

/**
 * The phone's back key and the browser's back button run the top window's back action: going back in the history
 * is the signal, and the app returns to its newest entry. Several lie below that one: who presses again while the
 * phone is busy must not fall out of the app, with all that he has typed.
 */
const newest = 5

/** The entry that the history stands at. From the one at 0 the next press leaves the app. */
let place = 0
let staying = true

export function listenToBackKey(): void {
  place = Number(history.state ?? 0)
  if (!place) history.replaceState(0, '')
  while (place < newest) history.pushState(++place, '')

  addEventListener('popstate', ({ state }) => {
    const pressed = staying && state < place
    place = state
    if (pressed) goBack()
    if (staying) stay()
    else if (pressed && place) history.go(-place)
  })
}

function stay() {
  staying = true
  if (place < newest) history.go(newest - place)
}

/** For a root page's back action: the next press within `time` leaves the app, unless the user goes on with it. */
export function letGo(time: number): void {
  staying = false
  setTimeout(stay, time)
  addEventListener('pointerdown', stay, { once: true })
}
