import { inject, markRaw, shallowReactive, shallowRef, watch, type Component, type InjectionKey, type ShallowRef } from 'vue'
import { copy } from '../lib/plain-data'
import { showWaiting } from './waiting'

export type Extras = Record<string, unknown>
export type Animation = 'slide-in-right' | 'fade-in' | 'none'

/** A dialog, picker or scanner that is open over a window. */
export interface Overlay {
  key: number
  component: Component
  props: Record<string, unknown>
  open: ShallowRef<boolean>
  finish: (value?: unknown) => void
  /** Closes it without a value, unless `holdOverlay` prevents that. */
  leave: () => void
  holds: (() => unknown)[]
  /** Blocks taps and keys while above 0. */
  rests: ShallowRef<number>
  remove: () => void
}

export const slideTime = 300

type State = 'loading' | 'hidden' | 'entering' | 'shown' | 'leaving' | 'closed'

/** The open windows, newest last. */
export const openWindows = shallowReactive<PageWindow[]>([])

let opened = 0

/** A window with one page. The page keeps its state while other windows cover it. */
export class PageWindow {
  readonly key = ++opened
  readonly extras: Extras
  readonly children = shallowReactive<PageWindow[]>([])
  readonly overlays = shallowReactive<Overlay[]>([])
  /** The number of overlays that the user has just opened. They may still be loading. */
  readonly opening = shallowRef(0)
  readonly component = shallowRef<Component>()
  readonly state = shallowRef<State>('loading')
  /** Counts reloads. Each one starts the page again. */
  readonly generation = shallowRef(0)
  /** Blocks taps and keys while above 0. The back key still works: it explains the wait. */
  readonly rests = shallowRef(0)
  /** The window that replaces this one. */
  next?: PageWindow
  /** Receives the page's answer while the user is still entering it. */
  hears?: (answer: unknown) => void
  /** Resolves when the page has loaded. Rejects if loading fails, after the window has closed. */
  loaded = Promise.resolve()

  private backHandlers: (() => unknown)[] = []
  private readonly uses = shallowReactive(new Set<() => boolean>())
  private answers: ((result: unknown) => void)[] = []
  private wanted = false

  constructor(
    readonly id: string,
    readonly address: string,
    extras: object | undefined,
    private from: PageWindow | undefined,
    readonly animation: Animation,
    readonly parent?: PageWindow,
  ) {
    this.extras = copy(extras ?? {}) as Extras
    markRaw(this)
  }

  /** The window that opened this one. */
  get opener(): PageWindow {
    return this.from ?? this
  }

  get closed() {
    return this.state.value === 'closed' || this.state.value === 'leaving'
  }

  get arriving() {
    return this.wanted && ['loading', 'entering'].includes(this.state.value)
  }

  /** Whether another page waits for this one's answer. */
  get awaited() {
    return this.answers.length > 0
  }

  /**
   * Whether the user is working on the page: something is entered, selected, open or being saved. For the content of an `overlay`,
   * only what is open over it counts.
   */
  isInUse(overlay?: Overlay): boolean {
    const { opening, overlays } = this.parent ?? this
    const above = overlays.slice(overlays.findIndex((one) => one === overlay) + 1)
    return this.rests.value + opening.value > 0 || above.some(({ open }) => open.value) || (!overlay && [...this.uses].some((isUsed) => isUsed()))
  }

  /** Until the returned function is called, `isUsed` tells whether the user has entered or selected something. */
  usedWhile(isUsed: () => boolean): () => void {
    this.uses.add(isUsed)
    return () => void this.uses.delete(isUsed)
  }

  /** Replaces the back action until the returned function is called. */
  onBack(handler: () => unknown): () => void {
    this.backHandlers.push(handler)
    return () => {
      const at = this.backHandlers.lastIndexOf(handler)
      if (at >= 0) this.backHandlers.splice(at, 1)
    }
  }

  /** Runs the back action, for the header's arrow, the phone's back key and the browser's back button. */
  back(): void {
    if (this.closed) return
    const overlay = this.overlays.findLast((one) => one.open.value)
    if (overlay) return overlay.leave()
    const child = this.children.find((one) => one.state.value === 'shown')
    if (child && (child.backHandlers.length || child.overlays.some((one) => one.open.value))) return child.back()
    const handler = this.backHandlers.at(-1)
    if (handler) handler()
    else this.close()
  }

  /** Shows the window on top as soon as its page has loaded. */
  show(): void {
    if (this.closed) return
    this.wanted = true
    if (this.state.value === 'loading') tellOfDelay(this)
    if (!this.parent) {
      openWindows.splice(openWindows.indexOf(this), 1)
      openWindows.push(this)
    }
    if (this.state.value !== 'hidden') return
    if (this.parent || this.animation === 'none') this.state.value = 'shown'
    else {
      this.state.value = 'entering'
      setTimeout(() => {
        if (this.state.value === 'entering') this.state.value = 'shown'
      }, slideTime)
    }
  }

  hide(): void {
    this.wanted = false
    if (this.state.value === 'shown' || this.state.value === 'entering') this.state.value = 'hidden'
  }

  /** Closes the window and its children. Without `animated` it disappears at once. */
  close({ animated = true, result }: { animated?: boolean; result?: unknown } = {}): void {
    if (this.closed) return
    for (const answer of this.answers) answer(copy(result))
    const visible = this.state.value === 'shown' || this.state.value === 'entering'
    const slides = animated && visible && !this.parent && this.animation !== 'none' && this === topWindow()
    this.state.value = slides ? 'leaving' : 'closed'
    if (slides) setTimeout(() => this.remove(), slideTime)
    else this.remove()
  }

  /** Starts the page again with the same parameters and opener. */
  reload(): void {
    this.clear()
    this.generation.value++
  }

  /** Resolves with the page's answer when it closes; undefined if it has none. */
  result<T>(): Promise<T | undefined> {
    return new Promise((resolve) => this.answers.push(resolve as (result: unknown) => void))
  }

  /** Answers the callers of `other` as well from now on. */
  takeAnswers(other: PageWindow) {
    this.answers.push(...other.answers.splice(0))
  }

  /** Called when the page's component has loaded. */
  ready(component: Component) {
    this.component.value = markRaw(component)
    if (this.state.value !== 'loading') return
    this.state.value = 'hidden'
    if (this.wanted) this.show()
  }

  /** Called when the page can't be loaded. `loaded` rejects for callers that wait. */
  fail() {
    this.answers = []
    this.close({ animated: false })
  }

  private clear() {
    this.backHandlers = []
    for (const overlay of [...this.overlays]) overlay.finish()
    for (const child of [...this.children]) child.close({ animated: false })
  }

  private remove() {
    this.state.value = 'closed'
    this.clear()
    const among = this.parent?.children ?? openWindows
    const at = among.indexOf(this)
    if (at >= 0) among.splice(at, 1)
  }
}

/** Stands in for a missing window. Operations on it have no effect. */
export const noWindow = new PageWindow('', '', {}, undefined, 'none')
noWindow.state.value = 'closed'

/** Whether the user sees the window: it is on top, or the open tab of the window on top. */
export const isInFront = (win: PageWindow): boolean =>
  topWindow() === (win.parent ?? win) && (!win.parent || win.state.value === 'shown')

/** The window that the user sees. */
export function topWindow(): PageWindow {
  return openWindows.findLast((win) => win.state.value === 'shown' || win.state.value === 'entering') ?? noWindow
}

/** Shows a waiting notice if the page doesn't load at once. */
function tellOfDelay(win: PageWindow) {
  setTimeout(() => {
    const outOfSight = win.parent?.state.value === 'hidden'
    if (win.state.value !== 'loading' || !win.arriving || outOfSight) return
    watch(win.state, showWaiting('正在加载中...'), { once: true, flush: 'sync' })
  }, 200)
}

export const windowKey: InjectionKey<PageWindow> = Symbol('window')

/** The window of the calling page. */
export function useWindow(): PageWindow {
  return inject(windowKey, noWindow)
}
