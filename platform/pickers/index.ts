import dayjs from 'dayjs'
import type { PickerItem } from '../../lib/pickers'
import { words } from '../../lib/text'
import { toast } from '../dialogs'
import { early, present } from '../overlay'
import { pickItems } from './items'

export { pickItems, type WheelLook } from './items'

const DayPicker = early(() => import('./DayPicker.vue'))
const ClockPicker = early(() => import('./ClockPicker.vue'))

/** Asks for a day as "YYYY-MM-DD". Without a value it opens at the year of `start` or at the current month. */
export function pickDate(options: { title?: string; value?: string; start?: string; min?: string | Date; max?: string | Date } = {}): Promise<string | undefined> {
  return present(DayPicker, options)
}

/** Asks for a day within the next year. */
export function pickCalendarDay(options: { title: string; value?: string }): Promise<string | undefined> {
  return pickDate({ ...options, min: new Date(), max: dayjs().add(1, 'year').toDate() })
}

/** Asks for a time as "HH:mm:00". */
function pickTime(options: { title?: string; value?: string } = {}): Promise<string | undefined> {
  return present(ClockPicker, options)
}

/** Asks for a day, a time or both. Starts at `start` if there is no value. */
export async function pickMoment(datetype: 'date' | 'time' | 'datetime' = 'date', value = '', { min, start }: { min?: string | Date; start?: string } = {}): Promise<string | undefined> {
  const day = datetype === 'time' ? '' : await pickDate({ value: value || undefined, min, start })
  if (day === undefined) return
  const time = datetype === 'date' ? '' : await pickTime({ value: /\d\d:\d\d/.exec(value || start || '')?.[0] })
  if (time === undefined) toast('您没有选择时间')
  else return words(day, time)
}

/** Asks for a month as "YYYY-MM". */
export async function pickMonth({ title, value }: { title?: string; value?: string } = {}): Promise<string | undefined> {
  const thisYear = dayjs().year()
  const years = Array.from({ length: 31 }, (_, at) => thisYear - 29 + at)
  const months = (year: number) => Array.from({ length: 12 }, (_, at) => ({ text: `${at + 1}月`, value: `${year}-${String(at + 1).padStart(2, '0')}` }))
  const chosen = await pickItems<PickerItem>(years.map((year) => ({ text: `${year}年`, children: months(year) })), { layer: 2, title, chosen: value ?? dayjs().format('YYYY-MM') })
  return chosen?.[1]?.value as string | undefined
}
