import type { Page } from '../../core/page'
import { refreshRights } from '../../core/rights'
import type { RightRecord } from '../../records/right-groups'

/** An employee in one organisation, or a role. */
export interface Holder {
  UserName: string
  Mobile?: string
  OrgID: number
  UserID?: number
  RoleID?: number
}

type Request = Page['request']
interface Held { value: number; name?: string }

const waiting = { isShowWaiting: true } as const

/** The IDs of the granted rights. */
export async function heldRights(request: Request, { RoleID, UserID, OrgID }: Holder): Promise<number[]> {
  const held = RoleID
    ? (await request('RoleOperationList', { RoleID })).rows as Held[] | undefined
    : (await request('UserOperationList', { UserID, OrgID, AppFlag: 1 })).data.items
  return (held ?? []).map(({ value }) => value)
}

/** Grants or revokes one right. The server stores all rights of a role at once, so the current ones are read first. */
export async function grant(request: Request, holder: Holder, { ID }: RightRecord, isGranted: boolean) {
  const { RoleID, UserID, OrgID } = holder
  if (!RoleID) return changed(request('UserOperationUpdate', { UserID, OrgID, [isGranted ? 'DetailListAdd' : 'DetailListDec']: ID }, waiting))
  const others = (await heldRights(request, holder)).filter((held) => held !== ID)
  return changed(request('RoleOperationUpdate', { RoleID, DetailList: [...others, ...(isGranted ? [ID] : [])].join(', ') }, waiting))
}

export interface StaffRole { ID: number; name: string }

/** An employee's roles in one organisation. */
export async function rolesOf(request: Request, { UserID, OrgID }: Pick<Holder, 'UserID' | 'OrgID'>): Promise<StaffRole[]> {
  const { rows } = await request('UserRoleList', { UserID, OrgID })
  return ((rows ?? []) as Held[]).map(({ value, name = '' }) => ({ ID: value, name }))
}

/** Adds and removes roles. Roles that others have added in the meantime stay. */
export async function changeRoles(
  request: Request, { UserID, OrgID }: Pick<Holder, 'UserID' | 'OrgID'>, { given = [], taken = [] }: { given?: readonly number[]; taken?: readonly number[] },
) {
  const stored = (await rolesOf(request, { UserID, OrgID })).map(({ ID }) => ID)
  const roles = new Set([...stored.filter((ID) => !taken.includes(ID)), ...given])
  return changed(request('UserRoleUpdate', { UserID, DetailList: [...roles].join(', '), OrgID }, waiting))
}

/** Refreshes the user's own rights after a change, in case they are affected. */
async function changed<Done>(saving: Promise<Done>): Promise<Done> {
  const done = await saving
  void refreshRights()
  return done
}
