import dayjs from 'dayjs'
import { messageTime } from '../records/chat'
import { weekday } from '../records/day-span'

const as = (form: string) => (time: string) => dayjs(time).format(form)

/** Date formats of older pages. */
export const dateFilters: Readonly<Record<string, (time: string) => string>> = {
  date: as('YYYY-MM-DD'),
  dateTime: as('YYYY-MM-DD HH:mm:ss'),
  dateTime_minute: as('YYYY-MM-DD HH:mm'),
  date_CH: as('YYYY年M月D日'),
  date_CH_minute: as('YYYY年M月D日 HH:mm'),
  /** Ten days earlier. */
  date_Calendar: (time) => messageTime(dayjs(time).subtract(10, 'day').format()),
  date_Week: (time) => weekday(time).replace('周', '星期'),
}

/** Registers each filter with the page's template engine. Empty values stay empty. */
export function _dateformatFun(register: (name: string, filter: (time: string) => string) => void): void {
  for (const [name, filter] of Object.entries(dateFilters)) register(name, (time) => time && filter(time))
}
