import type { CodeList, Kept } from './kept'
import { table } from './table'

export const WeekNo: CodeList = { 1: '周一', 2: '周二', 3: '周三', 4: '周四', 5: '周五', 6: '周六', 7: '周日' }
export const Schedule: CodeList = { 0: '上午', 1: '下午', 2: '晚班' }
export const StopWorkType: CodeList = { 0: '单位歇业', 1: '员工休假' }

export const shift = { ScheduleNo: 0, StartTime: '08:30:00', EndTime: '12:00:00' }
export type Shift = typeof shift & Kept & { ScheduleName: string }
export type Hours = Pick<Shift, 'StartTime' | 'EndTime'>

/** A user's duty in one shift of one weekday. */
export const dutyRow = { UserID: 0, WeekNo: 1, WeekScheduleNo: 0 }

/** A closure of the organisation, or the leave of one employee. */
export const leave = {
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

export const tables = {
  shifts: table('JobSchedulingUnit', shift, { adds: { ScheduleName: '' } }),
  duties: table('JobSchedulingStuff', dutyRow, {
    verbs: ['List', 'New', 'Delete'],
    takes: { List: ['WorkDay'] },
    adds: { WorkMsg: '' },
  }),
  leaves: table('StopWork', leave, { takes: { List: ['DefaultFlag', 'StartToEndDate'] }, lists: { User: '' } }),
}

/** A user's week: for each weekday what he does in each shift, in the order of the shifts. Leave shows as a free cell. */
export function dutyWeek(
  weekdays: readonly { id: number | string; name: string }[],
  shifts: readonly { ScheduleNo: number | string }[],
  duties: readonly { WeekNo: number | string; WeekScheduleNo: number | string; WorkMsg: string }[],
): { name: string; shifts: string[] }[] {
  const work = new Map(duties.map(({ WeekNo, WeekScheduleNo, WorkMsg }) => [`${WeekNo} ${WeekScheduleNo}`, WorkMsg]))
  return weekdays.map(({ id, name }) => ({
    name,
    shifts: shifts.map(({ ScheduleNo }) => {
      const message = work.get(`${id} ${ScheduleNo}`) ?? ''
      return message === '休假' ? '' : message
    }),
  }))
}
