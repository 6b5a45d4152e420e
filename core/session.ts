import type { Asker, DictionaryList } from '../lib/pickers'
import type { Rights } from '../records/rights'
import { signedIn, storedRights, type SignedInUser } from './user'
import { localStorageUtils } from './storage'

/** The user of a screen, with rights, organisation and the clinic's codes. */
export interface Session extends Asker {
  user: SignedInUser
  rights: Rights
  dictionary: readonly DictionaryList[]
}

function readDictionary(): DictionaryList[] {
  const stored = localStorageUtils.getParam<DictionaryList[]>('GetDictionary', 'json')
  return Array.isArray(stored) ? stored : []
}

export function currentSession(): Session {
  const user = signedIn()
  let dictionary: DictionaryList[] | undefined
  return {
    user,
    orgID: Number(localStorageUtils.getParam('CURRENT_OrgID') ?? user.CurrentOrgID),
    rights: { ...storedRights(), nomaldefault: 1 },
    /** Loaded on first use, because it is large and rarely needed. */
    get dictionary() {
      return (dictionary ??= readDictionary())
    },
  }
}
