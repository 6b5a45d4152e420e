import { ifPossible, type Ask } from '../core/ask'
import { signedIn } from '../core/user'
import type { AskOptions } from '../core/page'
import { get_currentDate } from '../lib/dates'
import type { Undoing } from '../records/organisation'

/** The period during which records can be undone. None if it can't be read, which only `told` shows. */
export async function readUndoing(request: Ask<AskOptions>, { told = false } = {}): Promise<Undoing> {
  const organisation = await ifPossible(request('OrgInfo', { ID: signedIn().CurrentOrgID }, { quiet: !told }))
  return { CancelPayDays: organisation?.data.CancelPayDays ?? 0, today: get_currentDate() }
}
