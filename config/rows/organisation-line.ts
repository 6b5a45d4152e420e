import type { Session } from '../../core/session'
import { isOurs } from '../../records/organisation'
import { line, small } from '../row-text'
import type { ListContext } from '../list-types'
import type { Row, RowLine } from '../row-types'

/** Returns the message for records of other organisations, which are listed but can't be opened. */
export const onlyOurs = (refusal: string) => (row: Row, { session }: ListContext): string | false => !isOurs(row, session) && refusal

/** The name of the organisation, for records of other ones. */
export function elsewhere(row: { OrgID?: number; OrgID_Name?: unknown }, session: Session): RowLine | false {
  const name = row.OrgID_Name || row.OrgID
  return Boolean(name) && !isOurs(row, session) && line(small(`(${name})`, 'blue'))
}
