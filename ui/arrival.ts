import { watchPostEffect } from 'vue'
import { useWindow, type Extras } from '../platform/page-window'

/** For the first field of a page: one that has the focus while its page slides in would pull the page along. */
export function onceShown(focus: () => void): void {
  const { state } = useWindow()
  watchPostEffect(() => {
    if (state.value === 'shown') focus()
  })
}

/** The pages that give a field the focus once they are there, and when they do. */
const always = () => true
export const typedFirst: Record<string, (extras: Extras) => unknown> = {
  'app/common/comm_cancel': always,
  'app/common/comm_selectdata': always,
  'app/common/modify_edit': ({ CaseFlowArr }) => !CaseFlowArr || !String(CaseFlowArr),
  'app/common/PatientAdd': always,
  'app/commless/modify_edit': always,
  'app/defaultlogics/otherPay': always,
  'app/defaultlogics/PatientCenter': ({ pagesetion }) => pagesetion,
  'app/otherlogics/cancel': always,
}
