import { letGo } from '../platform/back-key'
import { toast } from '../platform/dialogs'
import { useWindow } from '../platform/page-window'

/** The duration of a hint in milliseconds. */
const hintTime = 2000

/** For pages without one below: the first back press shows a hint, a second one during the hint closes the app. */
export function useRootPage(hint = '再按一次返回键退出应用'): void {
  useWindow().onBack(() => {
    toast(hint)
    letGo(hintTime)
  })
}
