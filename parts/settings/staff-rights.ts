import type { Ask } from '../../core/ask'
import type { AskOptions } from '../../core/page'
import { refreshRights } from '../../core/rights'
import type { RightRecord } from '../../records/right-groups'

/** Whose rights are on show: a member of staff's in one organisation, or a role's. */
export interface Holder {
  UserName: string
  Mobile?: string
  OrgID: number
  UserID?: number
  RoleID?: number
}

type Request = Ask<AskOptions>
interface Held { value: number; name?: string }

const only = { only: true } as const
const waiting = { only: true, isShowWaiting: true } as const

/** The IDs of the rights held. */
export async function heldRights(request: Request, { RoleID, UserID, OrgID }: Holder): Promise<number[]> {
  const held = RoleID
    ? (await request('RoleOperationList', { RoleID }, only)).rows as Held[] | undefined
    : (await request('UserOperationList', { UserID, OrgID, AppFlag: 1 }, only)).data.items
  return (held ?? []).map(({ value }) => value)
}

/** Gives one right or takes it. The server has a role's rights as a whole: what others have granted meanwhile is among them. */
export async function grant(request: Request, holder: Holder, { ID }: RightRecord, isGranted: boolean) {
  const { RoleID, UserID, OrgID } = holder
  if (!RoleID) return changed(request('UserOperationUpdate', { UserID, OrgID, [isGranted ? 'DetailListAdd' : 'DetailListDec']: ID }, waiting))
  const others = (await heldRights(request, holder)).filter((held) => held !== ID)
  return changed(request('RoleOperationUpdate', { RoleID, DetailList: [...others, ...(isGranted ? [ID] : [])].join(', ') }, waiting))
}

export interface StaffRole { ID: number; name: string }

/** The roles of a member of staff in one organisation. */
export async function rolesOf(request: Request, { UserID, OrgID }: Pick<Holder, 'UserID' | 'OrgID'>): Promise<StaffRole[]> {
  const { rows } = await request('UserRoleList', { UserID, OrgID }, only)
  return ((rows ?? []) as Held[]).map(({ value, name = '' }) => ({ ID: value, name }))
}

/** Gives him some roles and takes others. Those that he got from somebody else meanwhile stay. */
export async function changeRoles(
  request: Request, { UserID, OrgID }: Pick<Holder, 'UserID' | 'OrgID'>, { given = [], taken = [] }: { given?: readonly number[]; taken?: readonly number[] },
) {
  const stored = (await rolesOf(request, { UserID, OrgID })).map(({ ID }) => ID)
  const roles = new Set([...stored.filter((ID) => !taken.includes(ID)), ...given])
  return changed(request('UserRoleUpdate', { UserID, DetailList: [...roles].join(', '), OrgID }, waiting))
}

/** The user may have changed his own rights. */
async function changed<Done>(saving: Promise<Done>): Promise<Done> {
  const done = await saving
  void refreshRights()
  return done
}
