import { watchPostEffect } from 'vue'
import { useWindow, type Extras } from '../platform/page-window'

/** Focuses a page's first field after the page has slid in. An earlier focus would shift the page. */
export function onceShown(focus: () => void): void {
  const { state } = useWindow()
  watchPostEffect(() => {
    if (state.value === 'shown') focus()
  })
}

/** The pages that focus a field when they open, and the conditions for it. */
const always = () => true
export const typedFirst: Record<string, (extras: Extras) => unknown> = {
  'app/common/comm_cancel': always,
  'app/common/comm_selectdata': always,
  'app/common/modify_edit': ({ CaseFlowArr }) => !CaseFlowArr || !String(CaseFlowArr),
  'app/common/PatientAdd': always,
  'app/commless/modify_edit': always,
  'app/defaultlogics/otherPay': always,
  'app/otherlogics/cancel': always,
}
