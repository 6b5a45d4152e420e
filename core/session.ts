import type { Session } from '../config/session'
import { member, signedIn } from './member'
import type { DictionaryList } from './pickers'
import { localStorageUtils } from './storage'

/** The signed-in user's side of every configured screen, as it stands now. */
export function currentSession(): Session {
  const user = signedIn()
  const dictionary = localStorageUtils.getParam<DictionaryList[]>('GetDictionary', 'json')
  return {
    member: user,
    orgID: localStorageUtils.getParam('CURRENT_OrgID') ?? user.CurrentOrgID,
    rights: { ...member.GetAuth(), nomaldefault: 1 },
    dictionary: Array.isArray(dictionary) ? dictionary : [],
  }
}
