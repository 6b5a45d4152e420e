import { watchPostEffect } from 'vue'
import { useWindow } from '../platform/page-window'

/** For the first field of a page: one that has the focus while its page slides in would pull the page along. */
export function onceShown(focus: () => void): void {
  const { state } = useWindow()
  watchPostEffect(() => {
    if (state.value === 'shown') focus()
  })
}
