/*
 * Manages shifts, weekly duties and leaves, and tells whether someone is away. A leave with
 * `StopWorkType` 0 closes a whole organisation, any other concerns one employee. `isAway` joins
 * date and shift number into one text, so a leave can begin or end in the middle of a day; both
 * the check of bookings and the list of duties rely on it.
 */
import dayjs from 'dayjs'
import { dayOf } from '../../lib/dates'
import { Schedule } from '../../records/duty'
import { day } from '../clock'
import { entity } from '../entity'
import type { Clinic } from '../clinic'
import { Refusal, type Call, type Operations } from '../operation'
import { span } from '../query'

/** Whether the clinic is closed or the employee on leave in this shift. */
const isAway = ({ leaves }: Clinic, OrgID: number, UserID: number, day: string, ScheduleNo: number) => leaves.rows.some((leave) =>
  (leave.StopWorkType === 0 ? leave.OrgID === OrgID : leave.UserID === UserID)
  && `${leave.StartDate} ${leave.FromScheduleNoOfStartDate}` <= `${day} ${ScheduleNo}`
  && `${leave.EndDate} ${leave.ToScheduleNoOfEndDate}` >= `${day} ${ScheduleNo}`)

/** Refuses bookings while the clinic is closed or the technician on leave. */
export function checkPresence({ clinic, orgID }: Call, UserID: number, time: string): void {
  // Takes the time of day from behind the date. It is compared as text, so hours need a leading
  // zero.
  const begun = clinic.shifts.rows.filter(({ OrgID, StartTime }) => OrgID === orgID && StartTime <= time.slice(11))
  // The highest shift number that has begun: with shift 1 from 08:00 and shift 2 from 14:00, 15:30
  // gives 2. The 0 covers times before the first shift and organisations without shifts.
  const ScheduleNo = Math.max(0, ...begun.map((shift) => shift.ScheduleNo))
  // User 0 limits this question to closures, provided no leave is stored for user 0. It comes
  // first because the next check is also true during a closure and would give the wrong message.
  if (isAway(clinic, orgID, 0, dayOf(time), ScheduleNo)) throw new Refusal('该时间单位歇业，不能预约！')
  if (isAway(clinic, orgID, UserID, dayOf(time), ScheduleNo)) throw new Refusal('该技师此时休假，不能预约！')
}

/** 1: Monday, 7: Sunday. */
const weekday = (date: string) => dayjs(date).day() || 7

export const operations: Operations = {
  ...entity('shifts', {
    ownOrganisation: true,
    view: ({ ScheduleNo }) => ({ ScheduleName: Schedule[ScheduleNo] }),
    check(fields, { clinic, orgID }, before) {
      const { ScheduleNo, StartTime = '', EndTime = '', OrgID = orgID } = { ...before, ...fields }
      if (EndTime < StartTime) throw new Refusal('下班时间不得早于上班时间!')
      // `other !== before` lets a shift be saved again under its own number.
      const taken = clinic.shifts.rows.some((other) => other !== before && other.OrgID === OrgID && other.ScheduleNo === ScheduleNo)
      if (taken) throw new Refusal('该班次已存在！')
    },
  }),

  ...entity('duties', {
    ownOrganisation: true,
    filters: { WorkDay: (row, asked) => row.WeekNo === weekday(asked) },
    // By default of this week.
    view({ OrgID, UserID, WeekNo, WeekScheduleNo }, { clinic, params: { WorkDay } }) {
      const today = day(clinic.now())
      // Counts from today's weekday: on a Wednesday, which is 3, a duty with `WeekNo` 5 falls two
      // days later and one with 1 two days earlier.
      const date = WorkDay || day(dayjs(today).add(WeekNo - weekday(today), 'day').toDate())
      return { WorkMsg: isAway(clinic, OrgID, UserID, date, WeekScheduleNo) ? '休假' : '上班' }
    },
  }),

  ...entity('leaves', {
    ownOrganisation: true,
    filters: {
      StartToEndDate(leave, asked) {
        const [from, to] = span(asked)
        // Two periods overlap if each begins before the other ends. A shared first or last day is
        // enough.
        return leave.StartDate <= to && leave.EndDate >= from
      },
      // The next month.
      DefaultFlag({ StartDate, EndDate }, asked, { clinic }) {
        const today = clinic.now()
        // Values other than '1' don't filter. A leave that has already begun counts until its last
        // day.
        return asked !== '1' || (EndDate >= day(today) && StartDate <= day(dayjs(today).add(1, 'month').toDate()))
      },
    },
    listed: ({ UserID_Name }) => ({ User: UserID_Name }),
    mayChange: ({ AgreePersong, CreateUser, UserID }, { rights, user }) => Boolean(rights.StopWorkEdit) || [AgreePersong, CreateUser, UserID].includes(user.ID),
    check(fields, _call, before) {
      // If just one date is sent, it is compared with the stored other one. Leaves of a single day
      // are valid.
      const { StartDate = '', EndDate = '' } = { ...before, ...fields }
      if (EndDate < StartDate) throw new Refusal('结束日期不得早于开始日期!')
    },
  }),
}
