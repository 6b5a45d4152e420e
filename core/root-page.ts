import { letGo } from '../platform/back-key'
import { toast } from '../platform/dialogs'
import { useWindow } from '../platform/page-window'

/** How long a hint stays on the screen. */
const hintTime = 2000

/** A page with nothing below it: the first back press shows a hint, a second one while it shows leaves the app. */
export function useRootPage(hint = '再按一次返回键退出应用'): void {
  useWindow().onBack(() => {
    toast(hint)
    letGo(hintTime)
  })
}
