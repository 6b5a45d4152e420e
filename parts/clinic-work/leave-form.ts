import { watch } from 'vue'
import { isOn, looseEq } from '../../core/lists'
import { signedIn } from '../../core/member'
import type { usePage } from '../../core/page'
import type { Form } from '../../ui/form'

/** Shifts show where the clinic works by a roster. */
export async function readRoster({ request }: Pick<ReturnType<typeof usePage>, 'request'>): Promise<0 | 1> {
  return isOn((await request('OrgInfo', { ID: signedIn().CurrentOrgID })).data.DutyFunction) ? 1 : 0
}

/** Leave and closures have reasons of their own, and a closure has no employee. */
export function followKind({ data }: Pick<Form, 'data'>, employee: { UserID: unknown; UserID_Name: string }): void {
  watch(() => data.StopWorkType, (kind, before) => {
    if (before === undefined || before === '' || looseEq(kind, before)) return
    Object.assign(data, { StopWorkNote: '', ...(looseEq(kind, 0) && { ...employee, Salary: 0 }) })
  })
}
