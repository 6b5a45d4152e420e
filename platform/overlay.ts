import { inject, markRaw, shallowRef, type Component, type InjectionKey } from 'vue'
import { Handled } from './handled'
import { holdTaps, showWaiting } from './waiting'
import { slideTime, topWindow, type Overlay, type PageWindow } from './page-window'

export const overlayKey: InjectionKey<Overlay> = Symbol('overlay')

/** Loads a component on first use. */
type Fetch = () => Promise<{ default: Component }>

/** Starts loading all components registered with `early`. */
export let fetchEarly = () => {}
const time = new Promise<void>((resolve) => (fetchEarly = resolve))

/** Registers a component to load soon after the start, so that it can open without a network. */
export function early(fetch: Fetch): Fetch {
  time.then(fetch).catch(() => {})
  return fetch
}

let presented = 0

/**
 * Opens a component over a window and returns the value that it finishes with, or undefined if the user leaves it. The
 * back key leaves it. It closes with its window.
 */
export async function present<T>(what: Component | Fetch, props: Record<string, unknown> = {}, win: PageWindow = topWindow()): Promise<T | undefined> {
  const release = holdTaps()
  win.opening.value++
  const component = await ready(what).finally(() => setTimeout(() => {
    release()
    win.opening.value--
  }, slideTime))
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

/**
 * Waits for the data of a page, picker or dialog that the user has just opened. They see that they have to wait, and can cancel.
 * Rejects then, and if another page has opened meanwhile.
 */
export async function waitFor<Data>(reading: Promise<Data>): Promise<Data> {
  const win = topWindow()
  win.opening.value++
  let end = () => {}
  const cancelled = new Promise<never>((_, reject) => (end = showWaiting('加载中...', () => reject(new Handled('cancelled')))))
  const data = await Promise.race([reading, cancelled]).finally(() => {
    end()
    win.opening.value--
  })
  if (win !== topWindow()) throw new Handled('the user is on another page')
  return data
}

/** The topmost open overlay of a window. */
export const overlayOn = (win: PageWindow): Overlay | undefined => win.overlays.findLast(({ open }) => open.value)

/** Calls `handler` instead of leaving the topmost overlay, until the returned function is called. */
export function holdOverlay(handler: () => unknown): () => void {
  const holds = overlayOn(topWindow())?.holds ?? []
  holds.push(handler)
  return () => void holds.splice(holds.indexOf(handler), 1)
}

async function ready(what: Component | Fetch): Promise<Component> {
  return typeof what === 'function' ? (await (what as Fetch)().finally(showWaiting('正在加载中...'))).default : what
}

/**
 * The current overlay, for use inside its component. `open`: whether it shows. `finish`: returns a value and fades out.
 * `leave`: closes without a value. `hold`: prevents leaving. `remove`: removes it after the fade. `rests`: blocks input.
 */
export function useOverlay<T = void>() {
  const { open, finish, leave, remove, holds, rests } = inject(overlayKey)!
  return { open, rests, finish: finish as (value?: T) => void, leave, remove, hold: () => void holds.push(() => {}) }
}
