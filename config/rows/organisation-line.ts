import type { Session } from '../../core/session'
import { isOurs } from '../../records/organisation'
import { line, small } from '../row-text'
import type { RowLine } from '../row-types'

/** The name of the organisation, for records of other ones. */
export function elsewhere(row: { OrgID?: number | string; OrgID_Name?: unknown }, session: Session): RowLine | false {
  const name = row.OrgID_Name || row.OrgID
  return Boolean(name) && !isOurs(row, session) && line(small(`(${name})`, 'blue'))
}
