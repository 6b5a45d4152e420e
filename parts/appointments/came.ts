import { readAnew } from '../../core/fresh'
import type { Page } from '../../core/page'
import { holds } from '../../lib/values'
import { stop } from '../../platform/dialogs'
import { waitFor } from '../../platform/overlay'
import { predateState } from '../../records/appointment'
import type { DayPatient } from '../../records/patient'

/** Records that a guest has come to today's appointment, unless a colleague has changed it since. `also`: further parameters. */
export async function markAsCame(request: Page['request'], { PredateID: ID, PredateStartTime, PredateState }: DayPatient, also = {}) {
  const { data } = await waitFor(request('PredatepInfo', { ID }))
  if (!holds(data, { PredateStartTime, PredateState })) {
    readAnew()
    stop('该预约刚刚有变化，请核对后重试')
  }
  return request('PredatepUpdate', { ID, ...also, PredateState: predateState.came }, { isShowWaiting: true })
}
