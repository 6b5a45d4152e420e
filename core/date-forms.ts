import dayjs from 'dayjs'
import zhCn from 'dayjs/locale/zh-cn'
import { GetDateStr } from './dates'

/** Year-month-day hour:minute:second without padding. */
export const dateToStr = (milliseconds: number): string => dayjs(milliseconds).format('YYYY-M-D H:m:s')

const months = ['一月', '二月', '三月', '四月', '五月', '六月', '七月', '八月', '九月', '十月', '十一月', '十二月']

/** "三月 5, 2020" as 2020-03-05. */
export function fmtcndate(text: string): string {
  const [month, dayOfMonth, year] = text.split(/,? /)
  return [year, String(months.indexOf(month) + 1).padStart(2, '0'), dayOfMonth.padStart(2, '0')].join('-')
}

/** By the years alone. */
export const getAge = (birthday: string): number => new Date().getFullYear() - Number(birthday.slice(0, 4))

export const getNextDate = (date: string, n: number): string => GetDateStr(n, date)

/** Months between two dates, whichever comes first. */
export function datemonth(a: string, b: string): number {
  const monthsOf = (date: string) => Number(date.slice(0, 4)) * 12 + Number(date.slice(5, 7))
  return Math.abs(monthsOf(a) - monthsOf(b))
}

/** Days of a year, which is the current one unless given. */
export function myDate(year = new Date().getFullYear()): number | string {
  return year < 1970 ? '年份有误' : dayjs(`${year + 1}-01-01`).diff(dayjs(`${year}-01-01`), 'day')
}

/** "2021-05-00 - 2021-07-00" as "2021-05 至 2021-07": the parts that a range of months or years lacks are left out. */
export const timesoltText = (range: string): string =>
  range.split(' - ').map((date) => date.replaceAll('-00', '')).join(' 至 ')

type DateValue = string | number | Date

const form = (pattern: string) => (value: DateValue) => value && dayjs(value).locale(zhCn).format(pattern)

function calendarForm(value: DateValue): string {
  const date = dayjs(value).locale(zhCn)
  const days = date.startOf('day').diff(dayjs().startOf('day'), 'day')
  const near = ['昨天', '今天', '明天'][days + 1]
  if (near) return near + date.format('HH:mm')
  if (Math.abs(days) < 7) return (days < 0 ? '上' : '下') + date.format('dddHH:mm')
  return date.format('YYYY/MM/DD')
}

/** Display forms of a date. An empty value stays as it is. */
export const dateFilters = {
  date: form('YYYY-MM-DD'),
  dateTime: form('YYYY-MM-DD HH:mm:ss'),
  dateTime_minute: form('YYYY-MM-DD HH:mm'),
  date_CH: form('YYYY年M月D日'),
  date_CH_minute: form('YYYY年M月D日 HH:mm'),
  /** The date ten days before, told from today where it is near. */
  date_Calendar: (value: DateValue) => value && calendarForm(dayjs(value).subtract(10, 'day').toDate()),
  date_Week: form('dddd'),
}
