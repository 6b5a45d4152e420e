import { ifPossible } from '../core/ask'
import type { Page } from '../core/page'
import { today } from '../core/today'
import { signedIn } from '../core/user'
import type { Undoing } from '../records/organisation'

/** The period during which records can be undone. If it can't be read, the user is told, and nothing can be undone. */
export async function readUndoing(request: Page['request']): Promise<Undoing> {
  const organisation = await ifPossible(request('OrgInfo', { ID: signedIn().CurrentOrgID }))
  return { CancelPayDays: organisation?.data.CancelPayDays ?? 0, today: today.value }
}
