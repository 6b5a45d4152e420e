import { inject, markRaw, shallowRef, type Component, type InjectionKey } from 'vue'
import { topWindow, type Overlay, type PageWindow } from './windows'

export const overlayKey: InjectionKey<Overlay> = Symbol('overlay')

let presented = 0

/**
 * Lays a component over a window and answers with what it finishes with; undefined when the user leaves it.
 * The back key leaves it, and it goes with its window.
 */
export function present<T>(component: Component, props: Record<string, unknown> = {}, win: PageWindow = topWindow()): Promise<T | undefined> {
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
 * The overlay from inside its component: `open` says whether it shows, `finish` answers and lets it fade,
 * `remove` takes it away once it has faded.
 */
export function useOverlay<T = void>() {
  const overlay = inject(overlayKey)!
  return { open: overlay.open, finish: overlay.finish as (value?: T) => void, remove: overlay.remove }
}
