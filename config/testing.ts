/*
 * Builds a session with fixed values for tests, so that results don't depend on the day they run.
 */
import type { Session } from './session'

/** A nurse of organisation 7 without special rights, on 10 February 2024. */
export function session(own: Partial<Session> = {}): Session {
  // `own` comes last and replaces whole entries: passing `rights` drops the default right.
  return {
    member: { UserID: 5, UserName: '李护士', OrgID: 7, OrgName: '总院', CurrentOrgID: 7, CurrentOrgName: '总院' },
    orgID: '7',
    rights: { nomaldefault: 1 },
    dictionary: [
      { type: 'registstatus', info: [{ id: 1, name: '正常' }, { id: 9, name: '停用' }] },
      { type: 'paytype', info: [{ id: 2, name: '微信' }, { id: 0, name: '现金' }] },
    ],
    today: new Date(2024, 1, 10),
    ...own,
  }
}
