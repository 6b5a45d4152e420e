import dayjs from 'dayjs'
import { Schedule } from '../../records/duty'
import { day } from '../clock'
import { entity } from '../entity'
import { Refusal, type Operations } from '../operation'
import { span } from '../query'

/** Monday is 1, Sunday 7. */
const weekday = (date: string) => dayjs(date).day() || 7

export const operations: Operations = {
  ...entity('shifts', {
    ownOrganisation: true,
    view: ({ ScheduleNo }) => ({ ScheduleName: Schedule[ScheduleNo] }),
    check(fields, { clinic, orgID }, before) {
      const { ScheduleNo, StartTime = '', EndTime = '', OrgID = orgID } = { ...before, ...fields }
      if (EndTime < StartTime) throw new Refusal('下班时间不得早于上班时间!')
      const taken = clinic.shifts.rows.some((other) => other !== before && other.OrgID === OrgID && other.ScheduleNo === ScheduleNo)
      if (taken) throw new Refusal('该班次已存在！')
    },
  }),

  ...entity('duties', {
    ownOrganisation: true,
    filters: { WorkDay: (row, asked) => row.WeekNo === weekday(asked) },
    view({ UserID, WeekScheduleNo }, { clinic, params: { WorkDay } }) {
      const shift = `${WorkDay} ${WeekScheduleNo}`
      const away = !!WorkDay && clinic.leaves.rows.some((leave) =>
        (leave.StopWorkType === 0 || leave.UserID === UserID)
        && `${leave.StartDate} ${leave.FromScheduleNoOfStartDate}` <= shift
        && `${leave.EndDate} ${leave.ToScheduleNoOfEndDate}` >= shift)
      return { WorkMsg: away ? '休假' : '上班' }
    },
  }),

  ...entity('leaves', {
    ownOrganisation: true,
    filters: {
      StartToEndDate(leave, asked) {
        const [from, to] = span(asked)
        return leave.StartDate <= to && leave.EndDate >= from
      },
      // The month that lies ahead.
      DefaultFlag({ StartDate, EndDate }, asked, { clinic }) {
        const today = clinic.now()
        return asked !== '1' || (EndDate >= day(today) && StartDate <= day(dayjs(today).add(1, 'month').toDate()))
      },
    },
    listed: ({ UserID_Name }) => ({ User: UserID_Name }),
    check(fields, _call, before) {
      const { StartDate = '', EndDate = '' } = { ...before, ...fields }
      if (EndDate < StartDate) throw new Refusal('结束日期不得早于开始日期!')
    },
  }),
}
