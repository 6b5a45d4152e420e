import { markRaw, shallowReactive, shallowRef, watch, type Component, type ShallowRef } from 'vue'
import { copy } from './plain-data'
import { Told } from './told'
import { holdTaps, showWaiting, waiting } from './waiting'

export type Extras = Record<string, unknown>
export type Animation = 'slide-in-right' | 'slide-in-bottom' | 'fade-in' | 'none'

export interface OpenOptions {
  /** The page's address: from the app's root (`app/common/x`) or relative to the page that opens it. */
  url: string
  /** Any page can find the window by it. Two windows may bear the same one; the newest answers. */
  id?: string
  extras?: object
  animation?: Animation
}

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
  remove: () => void
}

export const slideTime = 300

type State = 'loading' | 'hidden' | 'entering' | 'shown' | 'leaving' | 'closed'

const windows = shallowReactive<PageWindow[]>([])
/** Makes ready whatever the page needs at once, too. */
let loadPage: (address: string, extras: Extras) => Promise<Component> = () => Promise.reject(new Error('no pages'))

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
      windows.splice(windows.indexOf(this), 1)
      windows.push(this)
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
    const among = this.parent?.children ?? windows
    const at = among.indexOf(this)
    if (at >= 0) among.splice(at, 1)
  }
}

/** Stands where a window has no opener or none is found: everything done to it does nothing. */
export const noWindow = new PageWindow('', '', {}, undefined, 'none')
noWindow.state.value = 'closed'

function resolveAddress(url: string, from: PageWindow): string {
  const base = /^app\//.test(url) ? 'page:///' : new URL(from.address || 'app/', 'page:///')
  return new URL(url, base).href.replace(/^page:\/+/, '').replace(/\.(html|vue)(?=\?|$)/, '')
}

async function load(win: PageWindow) {
  try {
    win.ready(await loadPage(win.address, win.extras))
  } catch (error) {
    win.fail()
    throw error
  }
}

/** A page that is there at once needs no notice; one that the user waits for shows it. */
function tellOfDelay(win: PageWindow) {
  setTimeout(() => {
    const outOfSight = win.parent?.state.value === 'hidden'
    if (win.state.value !== 'loading' || !win.arriving || outOfSight) return
    watch(win.state, showWaiting('正在加载中...'), { once: true, flush: 'sync' })
  }, 200)
}

function create(options: OpenOptions, opener: PageWindow, parent?: PageWindow): PageWindow {
  const address = resolveAddress(options.url, opener)
  const id = options.id ?? address.replace(/\?.*$/, '').split('/').pop()!
  return new PageWindow(id, address, options.extras, opener, options.animation ?? 'slide-in-right', parent)
}

/** Opens a page in a window of its own and shows it. */
export function open(options: OpenOptions, opener: PageWindow = noWindow): PageWindow {
  const win = create(options, opener)
  // A second tap while the page slides in means the same page, not another one.
  const twin = windows.find(
    (one) => one.opener === opener && one.id === win.id && one.address === win.address && one.arriving,
  )
  if (twin && opener !== noWindow) return twin
  windows.push(win)
  win.show()
  win.loaded = load(win)
  return win
}

/** Opens a page and waits for what it hands back; undefined when the user leaves it. */
export async function openFor<Result>(options: OpenOptions, opener?: PageWindow): Promise<Result | undefined> {
  const win = open(options, opener)
  if (win.awaited) throw new Told('the first tap gets the answer')
  const result = win.result<Result>()
  await Promise.race([win.loaded, result])
  return result
}

/**
 * Gives a page's place to the next one of its flow: back from there leads to where the flow began, and whoever waits
 * for this page's answer gets the next one's. The old page goes once it is out of sight, or at once when the next one
 * can't be had: its step is done.
 */
export function goOn(options: OpenOptions, from: PageWindow): PageWindow {
  const next = open({ ...options, url: resolveAddress(options.url, from) }, from.opener)
  next.takeAnswers(from)
  const leave = () => from.close({ animated: false })
  next.loaded.then(() => setTimeout(leave, slideTime), leave)
  // A hasty second tap means neither the old page, which has done its step, nor what lies there on the new one.
  const release = holdTaps()
  const settle = () => setTimeout(release, 2 * slideTime)
  next.loaded.then(settle, settle)
  return next
}

/** Starts a page in a window that stays hidden until `show` is called. */
export function preload(options: OpenOptions, opener: PageWindow = noWindow): PageWindow {
  const win = create(options, opener)
  windows.push(win)
  win.loaded = load(win)
  return win
}

/** Adds a window inside another one; the parent page says where its children lie. It is hidden at first. */
export function append(options: OpenOptions, parent: PageWindow): PageWindow {
  const win = create(options, parent, parent)
  parent.children.push(win)
  win.loaded = load(win)
  return win
}

/** Every window, the newest last, children behind their parent. */
export function allWindows(): PageWindow[] {
  return windows.flatMap((win) => [win, ...win.children])
}

/** The newest window of that id. */
export function findWindow(id: string): PageWindow {
  return allWindows().findLast((win) => win.id === id && !win.closed) ?? noWindow
}

/** Whether the user looks at the window, or at the one it stands in with nothing else on top of it. */
export const isInFront = (win: PageWindow): boolean =>
  topWindow() === (win.parent ?? win) && (!win.parent || win.state.value === 'shown')

/** The window the user looks at. */
export function topWindow(): PageWindow {
  return windows.findLast((win) => win.state.value === 'shown' || win.state.value === 'entering') ?? noWindow
}

/** What the phone's back key does. It also calls off what the user still waits for: an upload, a page. */
export function goBack(): void {
  const upload = waiting.findLast(({ callOff }) => callOff)
  if (upload) return upload.callOff!()
  const awaited = windows.findLast((win) => win.arriving)
  const front = awaited ?? topWindow()
  front.back()
}

/** Closes every window but these, after the delay: one opened meanwhile stays. */
export function closeOthers(kept: PageWindow[], delay = 0): void {
  const found = windows.filter((win) => !kept.includes(win))
  const closeAll = () => found.forEach((win) => win.close({ animated: false }))
  if (delay) setTimeout(closeAll, delay)
  else closeAll()
}

export function usePages(loader: typeof loadPage): void {
  loadPage = loader
}

/** The windows on the screen, for the host that draws them. */
export const openWindows: readonly PageWindow[] = windows
