import { allRows } from '../../core/all-rows'
import { signedIn } from '../../core/user'
import type { Page } from '../../core/page'
import { isOn } from '../../lib/values'
import { orderOf } from '../../records/catalogue'

/** Whether the organisation uses a duty roster. */
export async function readRoster(request: Page['request']): Promise<0 | 1> {
  return isOn((await request('OrgInfo', { ID: signedIn().CurrentOrgID }, { quiet: 'refused' })).data.DutyFunction) ? 1 : 0
}

/** The organisation's shifts in the order of the day. */
export async function readShifts(request: Page['request']) {
  const found = await allRows(request, 'JobSchedulingUnitList', { ...orderOf('JobSchedulingUnitList'), OrgID: signedIn().CurrentOrgID })
  return found.sort((a, b) => a.ScheduleNo - b.ScheduleNo)
}
