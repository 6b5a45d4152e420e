import type { Member } from '../core/member'
import type { Asker, CodeList } from '../core/pickers'
import type { Rights } from '../records/rights'

/** Who looks at a screen, what he may do, where he works, and the clinic's codes. */
export interface Session extends Asker {
  member: Member
  rights: Rights
  dictionary: readonly CodeList[]
}
