/*
 * Writes the picked user's ID under the filter's parameter and the name beside it.
 */
import { pickUser } from '../../pick'
import type { FilterKind } from '../kind'

/** Selects an employee. */
export default {
  async tap({ FieldName = '' }, { write }) {
    const user = await pickUser()
    if (user) write({ [FieldName]: user.ID, [`${FieldName}_text`]: user.UserName })
  },
} satisfies FilterKind
