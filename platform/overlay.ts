import { inject, markRaw, shallowRef, type Component, type InjectionKey } from 'vue'
import { holdTaps, showWaiting } from './waiting'
import { slideTime, topWindow, type Overlay, type PageWindow } from './page-window'

export const overlayKey: InjectionKey<Overlay> = Symbol('overlay')

/** Fetches a component when it is first shown. */
export type Fetch = () => Promise<{ default: Component }>

/** From now on what was announced `early` comes to the phone. */
export let fetchEarly = () => {}
const time = new Promise<void>((resolve) => (fetchEarly = resolve))

/** For a component that has to show without a network, too: it is there before the user needs it. */
export function early(fetch: Fetch): Fetch {
  time.then(fetch).catch(() => {})
  return fetch
}

let presented = 0

/**
 * Lays a component over a window and answers with what it finishes with; undefined when the user leaves it.
 * The back key leaves it, and it goes with its window.
 */
export async function present<T>(what: Component | Fetch, props: Record<string, unknown> = {}, win: PageWindow = topWindow()): Promise<T | undefined> {
  const release = holdTaps()
  const component = await ready(what).finally(() => setTimeout(release, slideTime))
  if (win.closed) return undefined
  return new Promise((resolve) => {
    const overlay: Overlay = markRaw({
      key: ++presented,
      component,
      props,
      open: shallowRef(true),
      finish(value) {
        if (!overlay.open.value) return
        overlay.open.value = false
        resolve(value as T | undefined)
      },
      holds: [],
      rests: shallowRef(0),
      leave: () => void (overlay.holds.at(-1) ?? overlay.finish)(),
      remove() {
        overlay.finish()
        const at = win.overlays.indexOf(overlay)
        if (at >= 0) win.overlays.splice(at, 1)
      },
    })
    win.overlays.push(overlay)
  })
}

/** What lies on top of a window. */
export const overlayOn = (win: PageWindow): Overlay | undefined => win.overlays.findLast(({ open }) => open.value)

/** Until the returned function is called, the overlay on top isn't left: `handler` runs in place of that. */
export function holdOverlay(handler: () => unknown): () => void {
  const holds = overlayOn(topWindow())?.holds ?? []
  holds.push(handler)
  return () => void holds.splice(holds.indexOf(handler), 1)
}

/** One that has to travel for a while shows that it is awaited. */
async function ready(what: Component | Fetch): Promise<Component> {
  if (typeof what !== 'function') return what
  let arrived = () => {}
  const timer = setTimeout(() => (arrived = showWaiting('正在加载中...')), 200)
  try {
    return (await (what as Fetch)()).default
  } finally {
    clearTimeout(timer)
    arrived()
  }
}

/**
 * The overlay from inside its component: `open` says whether it shows, `finish` answers and lets it fade, `leave` is
 * the user's way out, `hold` bars it, `remove` takes it away once it has faded. While it `rests`, nothing on it reacts.
 */
export function useOverlay<T = void>() {
  const { open, finish, leave, remove, holds, rests } = inject(overlayKey)!
  return { open, rests, finish: finish as (value?: T) => void, leave, remove, hold: () => void holds.push(() => {}) }
}
