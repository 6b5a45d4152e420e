import dayjs from 'dayjs'
import { currentTimes, dayOf } from '../lib/dates'
import { stop } from '../platform/dialogs'
import { Handled } from '../platform/handled'
import { closingTime, type shift } from '../records/duty'
import type { Organisation } from '../records/organisation'
import type { User } from '../records/user'
import { allRows } from './all-rows'
import { ask } from './ask'
import { get_centerlogin } from './control-centre'
import type { SendOptions } from './request'
import { changeUser, signedIn } from './user'

/** The current records of the signed-in user and the organisation. */
export interface LoginRecords {
  UserData: User
  OrgData: Organisation
}

/** Reads both records and stores the organisation's name. */
async function login_judge(options?: SendOptions): Promise<LoginRecords> {
  const { UserID, CurrentOrgID } = signedIn()
  const [{ data: UserData }, { data: OrgData }] = await Promise.all([
    ask('UserInfo', { ID: UserID }, options),
    ask('OrgInfo', { ID: CurrentOrgID }, options),
  ])
  // Empty records contain neither status nor duty, so they don't allow access.
  if (!UserData.ID || !OrgData.ID) stop(undefined, options?.quiet)
  if (signedIn().CurrentOrgID !== CurrentOrgID) throw new Handled('the user has changed the organisation')
  const { OrgName } = OrgData
  changeUser({ OrgName, CurrentOrgName: OrgName })
  return { UserData, OrgData }
}

const notReviewed = '由于相关管理人员尚未审核通过和设置相应权限，故现在不能正常使用系统，请联系相关人员进行审核设置，如已通过授权，请重新登录系统，以便正常使用系统！谢谢'
const disabled = '由于您已被设置为停用状态，故不能正常使用系统，如要求正常使用本系统，请联系相关人员进行授权，如已通过授权，请重新登录系统，以便正常使用，谢谢！'

const statusTexts: Record<number, string | undefined> = { 0: notReviewed, 2: notReviewed, 9: disabled }

/** Whether the account is active, and the reason if not. */
export function get_userStatus({ Status }: Pick<User, 'Status'>): { active: boolean; text?: string } {
  return { active: Status === 1, text: statusTexts[Status] }
}

/** The first shift that includes this time, with the organisation's tolerance before and after. */
export function shiftAt(
  moment: string,
  shifts: readonly (typeof shift)[],
  { UseHourBeforeWork, UseHourAfterWork }: Pick<Organisation, 'UseHourBeforeWork' | 'UseHourAfterWork'>,
): typeof shift | undefined {
  const today = dayOf(moment)
  const now = dayjs(moment)
  return [...shifts].sort((a, b) => a.ScheduleNo - b.ScheduleNo).find((one) => {
    const opens = dayjs(`${today} ${one.StartTime}`).subtract(UseHourBeforeWork || 0, 'hour')
    const closes = dayjs(`${today} ${closingTime(one)}`).add(UseHourAfterWork || 0, 'hour')
    return !now.isBefore(opens, 'second') && !now.isAfter(closes, 'second')
  })
}

/** Whether the user may work now. Only restricted if both the user and the organisation use shifts. */
async function JobUser({ UserData, OrgData }: LoginRecords): Promise<boolean> {
  if (UserData.DutySettingFlag !== 1 || OrgData.DutyFunction !== 1) return true
  const OrgID = OrgData.ID
  const shifts = await allRows(ask, 'JobSchedulingUnitList', { OrgID })
  if (!shifts.length) return true
  const now = currentTimes()
  const current = shiftAt(now, shifts, OrgData)
  if (!current) return false
  const asked = { OrgID, UserID: UserData.ID, WeekScheduleNo: current.ScheduleNo, WorkDay: dayOf(now) }
  const { data: duties } = await ask('JobSchedulingStuffList', asked)
  return duties.items?.[0]?.WorkMsg === '上班'
}

/** The checks between sign-in and main frame. */
export const kzlogin = { login_judge, get_userStatus, JobUser, get_centerlogin }
