import dayjs from 'dayjs'
import { timeText } from '../records/chat'
import { weekday } from '../records/day-span'

const as = (form: string) => (time: string) => dayjs(time).format(form)

/** How older pages show a moment. */
export const dateFilters: Readonly<Record<string, (time: string) => string>> = {
  date: as('YYYY-MM-DD'),
  dateTime: as('YYYY-MM-DD HH:mm:ss'),
  dateTime_minute: as('YYYY-MM-DD HH:mm'),
  date_CH: as('YYYY年M月D日'),
  date_CH_minute: as('YYYY年M月D日 HH:mm'),
  /** Ten days before. */
  date_Calendar: (time) => timeText(dayjs(time).subtract(10, 'day').format()),
  date_Week: (time) => weekday(time).replace('周', '星期'),
}

/** Hands each filter to whoever draws the page. What is empty stays so. */
export function _dateformatFun(register: (name: string, filter: (time: string) => string) => void): void {
  for (const [name, filter] of Object.entries(dateFilters)) register(name, (time) => time && filter(time))
}
