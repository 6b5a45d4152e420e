import type { OpenOptions } from '../platform/windows'
import { usePage } from './page'

/** What a page that has ended its step of a flow tells the page that started it. */
export interface HandOver {
  is_downLoad?: boolean
  /** The flow's next page. */
  openopt?: OpenOptions
  /** Windows that have done their part. */
  viewID_Li?: string[]
}

/** Goes on with a flow: reloads the page, opens the next one, and closes the windows behind it after `delay`. */
export function useHandOver(event: string, reload: () => unknown, delay: number): void {
  const { on, openView, kzAPPFun } = usePage()
  on<HandOver>(event, ({ is_downLoad, openopt, viewID_Li }) => {
    if (is_downLoad) void reload()
    if (viewID_Li) kzAPPFun.close_view(viewID_Li, delay)
    if (openopt) openView(openopt)
  })
}
