import { goBack } from './windows'

/**
 * The number of browser history entries that the app keeps in reserve. Each press of the phone's back key or the browser's
 * back button goes back one entry, which runs the top window's back action. With a reserve, repeated presses on a busy
 * phone don't leave the app and lose what was typed.
 */
const newest = 20

/** Milliseconds without a press before the app returns to its newest history entry. Not at once, because that ends open requests. */
const delay = 1000

/** The history entry that is current. At 0 the next press leaves the app. */
let place = 0
let staying = true
let returning: ReturnType<typeof setTimeout> | undefined

export function listenToBackKey(): void {
  place = Number(history.state ?? 0)
  if (!place) history.replaceState(0, '')
  // Starts with the first tap: browsers skip history entries that a page adds before that.
  addEventListener('click', () => {
    while (place < newest) history.pushState(++place, '')
  }, { capture: true, once: true })

  addEventListener('popstate', ({ state }) => {
    const pressed = staying && state < place
    place = state
    if (pressed) goBack()
    if (staying) stayAfter(delay)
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

/** Lets the next press within `time` milliseconds leave the app, unless the user continues. For root pages. */
export function letGo(time: number): void {
  staying = false
  stayAfter(time)
  addEventListener('pointerdown', stay, { once: true })
}
