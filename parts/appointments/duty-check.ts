import dayjs from 'dayjs'
import { signedIn } from '../../core/user'
import type { Page } from '../../core/page'
import { text, words } from '../../lib/text'
import { alert, stop } from '../../platform/dialogs'
import { Handled } from '../../platform/handled'
import type { RowOf } from '../../records/catalogue/shapes'
import { Predate_Compatible } from '../../records/appointment'
import { isWithinShifts, overlapping, rangeOf, timesOn, type Booking, type TimeRange } from '../../records/booking'
import { oneDay, spanText } from '../../records/day-span'
import { readShifts } from '../clinic-work/shifts'

/** Whether technicians may have overlapping appointments. */
export async function mayOverlap(request: Page['request']): Promise<boolean> {
  const { data } = await request('OrgInfo', { ID: signedIn().CurrentOrgID })
  return data.RepeatPredateFlag === 1
}

/** The technician's appointments on a day, except for the one that is being moved. */
export async function readBooked(request: Page['request'], day: string, DoctorID: number, except?: number): Promise<RowOf<'PredatepList'>[]> {
  const { data } = await request('PredatepList', { PredateStartTime: spanText(oneDay(day)), DoctorID })
  return (data.items ?? []).map(Predate_Compatible).filter(({ ID }) => ID !== except)
}

export const tellTaken = (time: string) => alert('请选择其他时间！', `【${time}】已有预约客人`)

/** Stops if the time is in the past. */
export function checkAhead(day: string, { start }: TimeRange): void {
  if (dayjs(`${day} ${start}`).isBefore(dayjs())) stop('请选择大于当前的时间段')
}

/** Stops if the day or the time is missing. */
export function checkTimes({ PredateDate, PredateTime }: Booking): void {
  if (!PredateDate) stop('请选择日期')
  if (!PredateTime) stop('请选择时间')
}

/**
 * Checks on the server whether the time is available, because others book as well. Otherwise it shows the reason and throws.
 * `except`: the appointment that is being moved.
 */
export async function DoctorJobOKFun(request: Page['request'], { PredateDate, PredateTime, DoctorID }: Booking, except?: number): Promise<void> {
  if (!DoctorID) stop('请选择技师')
  const range = rangeOf(PredateTime)
  const [overlaps, shifts] = await Promise.all([mayOverlap(request), readShifts(request)])
  if (!isWithinShifts(range, shifts)) {
    const hours = shifts.map(({ ScheduleName, StartTime, EndTime }) => words(ScheduleName, text`${StartTime?.slice(0, 5)}-${EndTime?.slice(0, 5)}`))
    await alert(hours.join('\n'), '诊所可预约时间段')
    throw new Handled('outside the shifts')
  }
  if (overlaps || !overlapping(timesOn(PredateDate, range), await readBooked(request, PredateDate, DoctorID, except)).length) return
  await tellTaken(PredateTime)
  throw new Handled('taken')
}
