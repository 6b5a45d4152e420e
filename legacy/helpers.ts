import dayjs from 'dayjs'
import { GetDateStr } from '../lib/dates'
import { copy } from '../lib/plain-data'
import { looseEq } from '../lib/values'
import { formatPrice } from '../lib/money'
import type { PickerItem } from '../lib/pickers'
import { CompareDate, formatTime } from './dates'

/** "2020-5-7 8:3:9" */
export const dateToStr = (time: number): string => dayjs(time).format('YYYY-M-D H:m:s')

const months = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二'].map((name) => `${name}月`)

/** Converts "五月 7, 2020" to "2020-05-07". */
export function fmtcndate(text: string): string {
  const [month = '', day = '', year = ''] = text.split(/,? /)
  return [year, String(months.indexOf(month) + 1).padStart(2, '0'), day.padStart(2, '0')].join('-')
}

export const getAge = (birthday: string): number => new Date().getFullYear() - Number(birthday.slice(0, 4))

/** Pads with leading zeros. */
export const ultZeroize = (value: unknown, length = 2): string => String(value).padStart(length, '0')

/** Appends the padding `length` times, whatever the text's length. */
export const _padEnd = (text: string, length: number, pad: string | number = ' '): string => text + String(pad).repeat(length)

/** The number of months between two dates, ignoring the days. */
export function datemonth(one: string, other: string): number {
  const count = (date: string) => Number(date.slice(0, 4)) * 12 + Number(date.slice(5, 7))
  return Math.abs(count(one) - count(other))
}

/** Adds or subtracts hours. */
export const timecount = (_unit: 'hour', time: string, hours: number, direction: '+' | '-'): string =>
  formatTime(dayjs(time).add(direction === '+' ? hours : -hours, 'hour').toDate())

export const isDuringDate = (begin: string, end: string, time: string): boolean => CompareDate(begin, time, '<=') && CompareDate(time, end, '<=')

export const diffDate = (start: string, end: string, unit: 'days' | 'hours' | 'minutes' | 'seconds' | 'weeks' | 'years'): number => dayjs(end).diff(start, unit)

export const getNextDate = (date: string, days: number): string => GetDateStr(days, date)

/** The number of days in a year. */
export const myDate = (year = new Date().getFullYear()): number | string =>
  (year < 1970 ? '年份有误' : dayjs(`${year + 1}-01-01`).diff(`${year}-01-01`, 'day'))

/** "9,876.50" */
export const NumFormat = (value: number): string =>
  formatPrice(value || 0).toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 })

/** Joins both lists and keeps the first item for each value of the field. */
export const arrMerge = <Item>(newList: readonly Item[], oldList: readonly Item[], field: keyof Item): Item[] =>
  [...newList, ...oldList].filter((item, at, all) => all.findIndex((other) => looseEq(other[field], item[field])) === at)

/** Removes the first equal item from the list. */
export function removeByValue(list: unknown[], value: unknown): void {
  const at = list.findIndex((one) => looseEq(one, value))
  if (at >= 0) list.splice(at, 1)
}

export const b64DecodeUnicode = (text: string): string =>
  new TextDecoder().decode(Uint8Array.from(atob(text), (char) => char.charCodeAt(0)))

/** The parent of the item with this value and text. */
export function getParentTree_value(list: readonly PickerItem[], value: unknown, text: string): Pick<PickerItem, 'text' | 'value'> | undefined {
  const parent = list.find(({ children = [] }) => children.some((child) => looseEq(child.value, value) && child.text === text))
  return parent && { text: parent.text, value: parent.value }
}

/** Splits a path's last name into its parts. False if the path has no folder. */
export function getFilename(path: string): { fullpath: string; suffix: string; filename: string } | false {
  const fullpath = path.split('/').at(-1)!
  return path.includes('/') && { fullpath, suffix: fullpath.split('.').at(-1)!, filename: fullpath.split('.')[0]! }
}

/** The addresses of a picture given as name, "|" and address. */
export function get_thumImg(file: string): { filepath_thumb: string; filepath_org: string } {
  const filepath_org = file.slice(file.indexOf('|') + 1)
  return { filepath_thumb: filepath_org.replace(/\.[^.]*$/, '_s.jpg'), filepath_org }
}

interface Connection { type?: string; effectiveType?: string }

/** Describes the connection. The network's generation is estimated from its speed, if the browser reports it. */
export function getNetWorkState({ onLine, connection = {} } = navigator as Navigator & { connection?: Connection }): string | undefined {
  const { type = 'unknown', effectiveType = '4g' } = connection
  if (!onLine) return '未连接网络'
  if (type === 'cellular') return `${effectiveType.slice(-2).toUpperCase()}蜂窝网络`
  return { unknown: '未知', none: '未连接网络', ethernet: '有线网络', wifi: 'WiFi网络' }[type]
}

/** The values of the ticked elements of a class. */
export const getCheckBoxRes = (className: string): string[] =>
  [...document.querySelectorAll<HTMLInputElement>(`.${CSS.escape(className)}:checked`)].map(({ value }) => value)

/** Groups by key. Integer keys come first in ascending order, others in order of appearance. */
function byKey<Item>(list: readonly Item[], keyOf: (item: Item) => string): [string, Item[]][] {
  const groups: Record<string, Item[]> = Object.create(null)
  for (const item of list) (groups[keyOf(item)] ??= []).push(item)
  return Object.entries(groups)
}

export function groupBy<Item>(list: readonly Item[], field: keyof Item, nameKey: string, childrenKey: string): Record<string, unknown>[] {
  return byKey(list, (item) => String(item[field] ?? '')).map(([value, items]) => ({ [nameKey]: value, [childrenKey]: items }))
}

/**
 * Groups by several fields. Each group contains their values as texts under `names`, and copies of its items. Values that
 * contain " - " are split incorrectly.
 */
export function groupByor<Item>(list: readonly Item[], fields: readonly (keyof Item)[], names: readonly string[], childrenKey: string): Record<string, unknown>[] {
  return byKey(list, (item) => fields.map((field) => item[field] ?? '').join(' - ')).map(([key, items]) => {
    const values = key.split(' - ')
    const pairs = names.slice(0, values.length).map((name, i) => [name, values[i]])
    return { ...Object.fromEntries(pairs), [childrenKey]: copy(items) }
  })
}
