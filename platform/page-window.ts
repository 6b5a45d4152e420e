import { inject, type Component, type InjectionKey } from 'vue'
import { noWindow, type PageWindow } from './windows'

export const windowKey: InjectionKey<PageWindow> = Symbol('window')

/** The window that the page calling this stands in. */
export function useWindow(): PageWindow {
  return inject(windowKey, noWindow)
}

let shownInstead: Component | undefined

/** The page shown in place of one that can't start. */
export const errorPage = () => shownInstead
export function useErrorPage(page: Component) {
  shownInstead = page
}
