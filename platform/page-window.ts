import { inject, markRaw, shallowReactive, shallowRef, watch, type Component, type InjectionKey, type ShallowRef } from 'vue'
import { copy } from './plain-data'
import { showWaiting } from './waiting'

export type Extras = Record<string, unknown>
export type Animation = 'slide-in-right' | 'fade-in' | 'none'

/** An overlay that lies on a window: a dialog, a picker, the scanner. */
export interface Overlay {
  key: number
  component: Component
  props: Record<string, unknown>
  open: ShallowRef<boolean>
  finish: (value?: unknown) => void
  /** The user's way out: without an answer, unless something holds him. */
  leave: () => void
  holds: (() => unknown)[]
  /** Above 0 nothing on it reacts to taps and keys. */
  rests: ShallowRef<number>
  remove: () => void
}

export const slideTime = 300

type State = 'loading' | 'hidden' | 'entering' | 'shown' | 'leaving' | 'closed'

/** The windows on the screen, the newest last. */
export const openWindows = shallowReactive<PageWindow[]>([])

let opened = 0

/** A page in a window of its own. It keeps its state while others lie on top of it, until it is closed. */
export class PageWindow {
  readonly key = ++opened
  readonly extras: Extras
  readonly children = shallowReactive<PageWindow[]>([])
  readonly overlays = shallowReactive<Overlay[]>([])
  readonly component = shallowRef<Component>()
  readonly state = shallowRef<State>('loading')
  /** Rises when the window is reloaded: the page starts afresh. */
  readonly generation = shallowRef(0)
  /** Above 0 nothing on the page reacts to taps and keys, but the way back, which tells why. */
  readonly rests = shallowRef(0)
  /** Settles when the page is there. Rejects when it can't be had: then the window is gone. */
  loaded = Promise.resolve()

  private backHandlers: (() => unknown)[] = []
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

  /** The window whose page opened this one. */
  get opener(): PageWindow {
    return this.from ?? this
  }

  get closed() {
    return this.state.value === 'closed' || this.state.value === 'leaving'
  }

  get arriving() {
    return this.wanted && ['loading', 'entering'].includes(this.state.value)
  }

  /** Somebody waits for what the page hands back. */
  get awaited() {
    return this.answers.length > 0
  }

  /** Takes over the back key until the returned function is called; then the earlier action is back. */
  onBack(handler: () => unknown): () => void {
    this.backHandlers.push(handler)
    return () => {
      const at = this.backHandlers.lastIndexOf(handler)
      if (at >= 0) this.backHandlers.splice(at, 1)
    }
  }

  /** The header's arrow, the phone's back key and the browser's back button all come here. */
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

  /** Shows the window on top of the others, as soon as its page is there. */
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

  /** Closes the window with its children. Without `animated` it is gone at once. */
  close({ animated = true, result }: { animated?: boolean; result?: unknown } = {}): void {
    if (this.closed) return
    for (const answer of this.answers) answer(copy(result))
    const visible = this.state.value === 'shown' || this.state.value === 'entering'
    const slides = animated && visible && !this.parent && this.animation !== 'none' && this === topWindow()
    this.state.value = slides ? 'leaving' : 'closed'
    if (slides) setTimeout(() => this.remove(), slideTime)
    else this.remove()
  }

  /** Starts the page afresh, with the same parameters and opener. */
  reload(): void {
    this.clear()
    this.generation.value++
  }

  /** What the page hands back when it closes; undefined when it closes without. */
  result<T>(): Promise<T | undefined> {
    return new Promise((resolve) => this.answers.push(resolve as (result: unknown) => void))
  }

  /** From now on this page answers whoever waits for the other one. */
  takeAnswers(other: PageWindow) {
    this.answers.push(...other.answers.splice(0))
  }

  /** The page has arrived. */
  ready(component: Component) {
    this.component.value = markRaw(component)
    if (this.state.value !== 'loading') return
    this.state.value = 'hidden'
    if (this.wanted) this.show()
  }

  /** The page can't be had. Whoever waits for its answer learns that from `loaded`. */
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

/** Stands where a window has no opener or none is found: everything done to it does nothing. */
export const noWindow = new PageWindow('', '', {}, undefined, 'none')
noWindow.state.value = 'closed'

/** Whether the user looks at the window, or at the one it stands in with nothing else on top of it. */
export const isInFront = (win: PageWindow): boolean =>
  topWindow() === (win.parent ?? win) && (!win.parent || win.state.value === 'shown')

/** The window the user looks at. */
export function topWindow(): PageWindow {
  return openWindows.findLast((win) => win.state.value === 'shown' || win.state.value === 'entering') ?? noWindow
}

/** A page that is there at once needs no notice; one that the user waits for shows it. */
function tellOfDelay(win: PageWindow) {
  setTimeout(() => {
    const outOfSight = win.parent?.state.value === 'hidden'
    if (win.state.value !== 'loading' || !win.arriving || outOfSight) return
    watch(win.state, showWaiting('正在加载中...'), { once: true, flush: 'sync' })
  }, 200)
}

export const windowKey: InjectionKey<PageWindow> = Symbol('window')

/** The window that the page calling this stands in. */
export function useWindow(): PageWindow {
  return inject(windowKey, noWindow)
}
