import { ifPossible } from '../../core/ask'
import { signedIn } from '../../core/user'
import { usePage, type Page } from '../../core/page'
import { confirm, toast } from '../../platform/dialogs'
import { present } from '../../platform/overlay'
import type { AnswerOf } from '../../records/catalogue/shapes'
import type { MemberRow } from '../../records/cards'

/** The member whose account a guest uses. Undefined if there is none or it can't be read. */
export async function readMember(request: Page['request'], CustomerID: number): Promise<AnswerOf<'CustomerInfo'> | undefined> {
  if (!(CustomerID > 0)) return
  return (await ifPossible(request('CustomerInfo', { ID: CustomerID }, { quiet: true })))?.data
}

/**
 * Links a guest to a member's account. The member has to confirm it if the organisation requires that. Returns true if it is
 * linked. `check` runs after the question.
 */
export function useMemberLink() {
  const { request } = usePage()
  const typed = { code: '' }
  return async (PatientID: number, member: MemberRow, check?: () => Promise<unknown>): Promise<boolean> => {
    if (!(await confirm('是否确定绑定?'))) return false
    await check?.()
    const { data: organisation } = await request('OrgInfo', { ID: signedIn().CurrentOrgID }, { isShowWaiting: true })
    const { ID } = await request('CustomerBindNew', { PatientID, CustomerID: member.ID, BindDirection: 1 }, { isShowWaiting: true })
    const needsCode = Boolean(organisation.SendValidMessageForCustomerBindPatient)
    if (needsCode && !(await present(() => import('./MemberCode.vue'), { link: ID, guest: PatientID, member, typed }))) return false
    toast('绑定成功')
    return true
  }
}
