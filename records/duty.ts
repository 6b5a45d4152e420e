import { dayOf, get_currentDate } from '../lib/dates'
import type { Choice } from '../lib/pickers'
import type { CodeList, Refers, Stamps } from './fields'
import { table } from './table'

export const WeekNo: CodeList = { 1: '周一', 2: '周二', 3: '周三', 4: '周四', 5: '周五', 6: '周六', 7: '周日' }
export const Schedule: CodeList = { 0: '上午', 1: '下午', 2: '晚班' }
export const StopWorkType: CodeList = { 0: '单位歇业', 1: '员工休假' }

export const shift = { ScheduleNo: 0, StartTime: '08:30:00', EndTime: '12:00:00' }
export type Shift = typeof shift & Stamps & { ScheduleName: string }
export type Hours = Pick<Shift, 'StartTime' | 'EndTime'>

/** The end of a shift. Midnight counts as the end of the day. */
export const closingTime = ({ EndTime }: Partial<Hours>): string | undefined => (EndTime?.startsWith('00:00') ? '23:59:59' : EndTime)

/** A user's duty in one shift of one weekday. */
const dutyRow = { UserID: 0, WeekNo: 1, WeekScheduleNo: 0 }

/** A closure of the organisation, or the leave of one employee. */
const leave = {
  StopWorkType: 1,
  UserID: 0,
  /** 1: paid leave. */
  Salary: 0,
  StartDate: '',
  FromScheduleNoOfStartDate: 0,
  EndDate: '',
  ToScheduleNoOfEndDate: 2,
  StopWorkNote: '',
  AgreePersong: 0,
  AgreeTime: '',
  Note: '',
}

export const refers = {
  WeekScheduleNo: Schedule, FromScheduleNoOfStartDate: Schedule, ToScheduleNoOfEndDate: Schedule, AgreePersong: 'users',
} satisfies Refers

export const tables = {
  shifts: table('JobSchedulingUnit', shift, { adds: { ScheduleName: '' } }),
  duties: table('JobSchedulingStuff', dutyRow, {
    verbs: ['List', 'New', 'Delete'],
    takes: { List: ['WorkDay'] },
    adds: { WorkMsg: '' },
  }),
  leaves: table('StopWork', leave, { takes: { List: ['DefaultFlag', 'StartToEndDate'] }, lists: { User: '' } }),
}

type Absence = Pick<typeof leave & Stamps, 'StopWorkType' | 'UserID' | 'StartDate' | 'FromScheduleNoOfStartDate' | 'EndDate' | 'ToScheduleNoOfEndDate'>

/** Whether a closure or leave concerns an employee. */
export const concerns = ({ StopWorkType, UserID }: Absence, employee: number): boolean => StopWorkType === 0 || UserID === employee

/** Whether a time belongs to one of these closures and leaves. They begin and end with a shift. */
export function isAwayAt(away: readonly Absence[], shifts: readonly Partial<Shift>[], day: string, time: string): boolean {
  const shift = shifts.findLast(({ StartTime = '' }) => StartTime.slice(0, 5) <= time)?.ScheduleNo ?? 0
  return away.some(({ StartDate, FromScheduleNoOfStartDate: from = 0, EndDate, ToScheduleNoOfEndDate: to = Infinity }) => {
    const [first, last] = [StartDate, EndDate].map(dayOf)
    return first! <= day && day <= last! && (day > first! || shift >= from) && (day < last! || shift <= to)
  })
}

/** A user's duty per weekday, by its code, and per shift in the order of the day. */
export function dutyWeek(
  weekdays: readonly Choice<number>[],
  shifts: readonly { ScheduleNo: number }[],
  duties: readonly { WeekNo: number; WeekScheduleNo: number; WorkMsg: string }[],
): { id: number; name: string; shifts: string[] }[] {
  const work = new Map(duties.map(({ WeekNo, WeekScheduleNo, WorkMsg }) => [`${WeekNo} ${WeekScheduleNo}`, WorkMsg]))
  return weekdays.toSorted((a, b) => a.value - b.value).map(({ value: id, text: name }) => ({
    id,
    name,
    shifts: shifts.map(({ ScheduleNo }) => work.get(`${id} ${ScheduleNo}`) ?? ''),
  }))
}

/** The fault in a leave or closure whose fields are valid individually. */
export function leaveFault(data: Partial<typeof leave> & { DutyFunction?: number }, { isNew = false } = {}): { fault: string; field: string } | undefined {
  const today = get_currentDate()
  const day = (name: 'StartDate' | 'EndDate' | 'AgreeTime') => dayOf(data[name])
  const [start, end] = [day('StartDate'), day('EndDate')]
  if (isNew && start < today) return { fault: '休假开始日期不可小于当天！', field: 'StartDate' }
  if (end < start) return { fault: '休假结束日期必须晚于开始日期！', field: 'EndDate' }
  const isBackwards = start === end && (data.FromScheduleNoOfStartDate ?? 0) > (data.ToScheduleNoOfEndDate ?? 0)
  if (data.DutyFunction && isBackwards) return { fault: '同一天内开始班次不可晚于截至班次！', field: 'ToScheduleNoOfEndDate' }
  if (day('AgreeTime') < today) return { fault: '批准时间不可小于当天！', field: 'AgreeTime' }
  return undefined
}

/** The employees on duty on a day, with the clinic's note for each shift. */
export function dayRoster(
  shifts: readonly { ScheduleNo: number }[],
  duties: readonly { UserID: number; UserID_Name: string; WeekScheduleNo: number; WorkMsg: string }[],
): { UserID: number; UserName: string; shifts: string[] }[] {
  const staff = new Map<number, { UserID: number; UserName: string; shifts: string[] }>()
  for (const { UserID, UserID_Name: UserName, WeekScheduleNo, WorkMsg } of duties) {
    const one = staff.get(UserID) ?? { UserID, UserName, shifts: shifts.map(() => '') }
    staff.set(UserID, one)
    const at = shifts.findIndex(({ ScheduleNo }) => ScheduleNo === WeekScheduleNo)
    if (at >= 0 && WorkMsg) one.shifts[at] = WorkMsg
  }
  return [...staff.values()]
}

/** Today's shifts that haven't ended. */
export function shiftsLeft<Of extends Hours>(shifts: readonly Of[], time: string): Of[] {
  const first = shifts.findIndex((shift) => !(closingTime(shift)! < time))
  return first < 0 ? [] : shifts.slice(first)
}
