import { looseEq } from '../../core/lists'
import type { Session } from '../../core/session'
import { field, line, small } from '../row-text'
import type { Row, RowLine } from '../row-types'

/** Names the organisation of a record that another one made. Some lists give its name, some its id. */
export function elsewhere(row: Row, { member }: Session, name: 'OrgID' | 'OrgID_Name' = 'OrgID'): RowLine | false {
  const isOurs = looseEq(row.OrgID, member.OrgID) || looseEq(row.OrgID, member.OrgName)
  return !isOurs && Boolean(row[name]) && line(small(`(${field(row, name)})`, 'blue'))
}

/** The same for lists whose rows carry the current organisation. */
export const ofAnotherOrg = (row: Row, name = 'OrgID_Name', id = 'OrgID'): RowLine | false =>
  !looseEq(row[id], row.CURRENT_OrgID) && line(small(`(${field(row, name)})`, 'blue'))
