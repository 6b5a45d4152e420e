import type { Component } from 'vue'
import { noWindow, openWindows, PageWindow, slideTime, topWindow, type Animation, type Extras } from './page-window'
import { Told } from './told'
import { holdTaps, waiting } from './waiting'

export interface OpenOptions {
  /** The page's address: `app/common/x`. */
  url: string
  /** Any page can find the window by it. Two windows may bear the same one; the newest answers. */
  id?: string
  extras?: object
  animation?: Animation
}

/** Makes ready whatever the page needs at once, too. */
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

/** Opens a page in a window of its own and shows it. */
export function open(options: OpenOptions, opener: PageWindow = noWindow): PageWindow {
  const win = create(options, opener)
  // A second tap while the page slides in means the same page, not another one.
  const twin = openWindows.find(
    (one) => one.opener === opener && one.id === win.id && one.address === win.address && one.arriving,
  )
  if (twin && opener !== noWindow) return twin
  openWindows.push(win)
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
  const next = open(options, from.opener)
  next.takeAnswers(from)
  const leave = () => from.close({ animated: false })
  // A hasty second tap means neither the old page, which has done its step, nor what lies there on the new one.
  const release = holdTaps()
  next.loaded.then(() => setTimeout(leave, slideTime), leave).finally(() => setTimeout(release, 2 * slideTime))
  return next
}

/** Starts a page in a window that stays hidden until `show` is called. */
export function preload(options: OpenOptions, opener: PageWindow = noWindow): PageWindow {
  const win = create(options, opener)
  openWindows.push(win)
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
  return openWindows.flatMap((win) => [win, ...win.children])
}

/** The newest window of that id. */
export function findWindow(id: string): PageWindow {
  return allWindows().findLast((win) => win.id === id && !win.closed) ?? noWindow
}

/** What the phone's back key does. It also calls off what the user still waits for: an upload, a page. */
export function goBack(): void {
  const upload = waiting.findLast(({ callOff }) => callOff)
  if (upload) return upload.callOff!()
  const awaited = openWindows.findLast((win) => win.arriving)
  const front = awaited ?? topWindow()
  front.back()
}

/** Closes every window but these, after the delay: one opened meanwhile stays. */
export function closeOthers(kept: PageWindow[], delay = 0): void {
  const found = openWindows.filter((win) => !kept.includes(win))
  const closeAll = () => found.forEach((win) => win.close({ animated: false }))
  if (delay) setTimeout(closeAll, delay)
  else closeAll()
}

/** Shown in place of a page that can't start. */
export let errorPage: Component | undefined

export function usePages(loader: typeof loadPage, insteadOfBroken?: Component): void {
  loadPage = loader
  errorPage = insteadOfBroken
}
