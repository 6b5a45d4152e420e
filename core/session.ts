import type { Rights } from '../records/rights'
import { member, signedIn, type Member } from './member'
import type { Asker, DictionaryList } from './pickers'
import { localStorageUtils } from './storage'

/** Who looks at a screen, what he may do, where he works, and the clinic's codes. */
export interface Session extends Asker {
  member: Member
  rights: Rights
  dictionary: readonly DictionaryList[]
}

function readDictionary(): DictionaryList[] {
  const stored = localStorageUtils.getParam<DictionaryList[]>('GetDictionary', 'json')
  return Array.isArray(stored) ? stored : []
}

/** The signed-in user's side of every configured screen, as it stands now. */
export function currentSession(): Session {
  const user = signedIn()
  let dictionary: DictionaryList[] | undefined
  return {
    member: user,
    orgID: Number(localStorageUtils.getParam('CURRENT_OrgID') ?? user.CurrentOrgID),
    rights: { ...member.GetAuth(), nomaldefault: 1 },
    /** Read when it is first asked for: it is long, and most pages do without it. */
    get dictionary() {
      return (dictionary ??= readDictionary())
    },
  }
}
