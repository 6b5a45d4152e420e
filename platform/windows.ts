import type { Component } from 'vue'
import { noWindow, openWindows, PageWindow, slideTime, topWindow, type Animation, type Extras } from './page-window'
import { Handled } from './handled'
import { holdTaps, waiting } from './waiting'

export interface OpenOptions {
  /** The page's address, e.g. `app/common/x`. */
  url: string
  /** Any page can find the window by this id. Among windows with the same id the newest is found. */
  id?: string
  extras?: object
  animation?: Animation
}

/** Loads a page with everything it needs at the start. */
let loadPage: (address: string, extras: Extras) => Promise<Component> = () => Promise.reject(new Error('no pages'))

async function load(win: PageWindow) {
  try {
    win.ready(await loadPage(win.address, win.extras))
  } catch (error) {
    win.fail()
    throw error
  }
}

function create({ url, id = url.split('/').pop()!, extras, animation = 'slide-in-right' }: OpenOptions, opener: PageWindow, parent?: PageWindow) {
  return new PageWindow(id, url, extras, opener, animation, parent)
}

/** Opens a page in a new window. */
export function open(options: OpenOptions, opener: PageWindow = noWindow): PageWindow {
  const win = create(options, opener)
  // A second tap on the same button opens no second window.
  const twin = openWindows.find(
    (one) => one.opener === opener && one.id === win.id && one.address === win.address && one.arriving,
  )
  if (twin && opener !== noWindow) return twin
  openWindows.push(win)
  win.show()
  win.loaded = load(win)
  return win
}

/** Opens a page and waits for its answer. Undefined if the user leaves it. `hears` receives what they are entering. */
export async function openFor<Result>(options: OpenOptions, opener?: PageWindow, hears?: (answer: unknown) => void): Promise<Result | undefined> {
  const win = open(options, opener)
  if (win.awaited) throw new Handled('the first tap gets the answer')
  win.hears = hears
  const result = win.result<Result>()
  await Promise.race([win.loaded, result])
  return result
}

/**
 * Replaces a page by the next one of its flow. Going back from there leads to where the flow began, and the next page
 * answers the caller of this one. The old page closes when it is covered, or at once if the next one can't be loaded.
 */
export function goOn(options: OpenOptions, from: PageWindow): PageWindow {
  // Replies can arrive after the user has left the page, or when it is already being replaced.
  if (from.next || from.closed) return from.next ?? from
  const next = from.next = open(options, from.opener)
  next.takeAnswers(from)
  const leave = () => from.close({ animated: false })
  // The second tap of a double tap must hit neither the old page nor the new one.
  const release = holdTaps()
  next.loaded.then(() => setTimeout(leave, slideTime), leave).finally(() => setTimeout(release, 2 * slideTime))
  return next
}

/** Loads a page in a hidden window until `show` is called. */
export function preload(options: OpenOptions, opener: PageWindow = noWindow): PageWindow {
  const win = create(options, opener)
  openWindows.push(win)
  win.loaded = load(win)
  return win
}

/** Adds a hidden window inside another one. The parent page decides where its children appear. */
export function append(options: OpenOptions, parent: PageWindow): PageWindow {
  const win = create(options, parent, parent)
  parent.children.push(win)
  win.loaded = load(win)
  return win
}

/** All windows, newest last, each followed by its children. */
export function allWindows(): PageWindow[] {
  return openWindows.flatMap((win) => [win, ...win.children])
}

/** The newest window with the id. */
export function findWindow(id: string): PageWindow {
  return allWindows().findLast((win) => win.id === id && !win.closed) ?? noWindow
}

/** Handles the phone's back key. Also cancels uploads and pages that the user waits for. */
export function goBack(): void {
  const upload = waiting.findLast(({ callOff }) => callOff)
  if (upload) return upload.callOff!()
  const awaited = openWindows.findLast((win) => win.arriving)
  const front = awaited ?? topWindow()
  front.back()
}

/** Closes all other windows after the delay, except those opened in the meantime. */
export function closeOthers(except: PageWindow[], delay = 0): void {
  const found = openWindows.filter((win) => !except.includes(win))
  const closeAll = () => found.forEach((win) => win.close({ animated: false }))
  if (delay) setTimeout(closeAll, delay)
  else closeAll()
}

/** Replaces a page that fails to start. */
export let errorPage: Component | undefined

export function usePages(loader: typeof loadPage, insteadOfBroken?: Component): void {
  loadPage = loader
  errorPage = insteadOfBroken
}
