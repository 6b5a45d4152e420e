import type { Rights } from '../records/rights'
import { member, signedIn, type Member } from './member'
import type { Asker, DictionaryList } from '../lib/pickers'
import { localStorageUtils } from './storage'

/** The user of a screen, with rights, organisation and the clinic's codes. */
export interface Session extends Asker {
  member: Member
  rights: Rights
  dictionary: readonly DictionaryList[]
}

function readDictionary(): DictionaryList[] {
  const stored = localStorageUtils.getParam<DictionaryList[]>('GetDictionary', 'json')
  return Array.isArray(stored) ? stored : []
}

/** The current session of the signed-in user. */
export function currentSession(): Session {
  const user = signedIn()
  let dictionary: DictionaryList[] | undefined
  return {
    member: user,
    orgID: Number(localStorageUtils.getParam('CURRENT_OrgID') ?? user.CurrentOrgID),
    rights: { ...member.GetAuth(), nomaldefault: 1 },
    /** Loaded on first use, because it is large and rarely needed. */
    get dictionary() {
      return (dictionary ??= readDictionary())
    },
  }
}
