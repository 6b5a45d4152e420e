import { clockOf, dayOf, minuteOf } from '../lib/dates'
import { formatPrice } from '../lib/money'
import { queueNumber } from '../records/registration'

export type DisplayFilter =
  | 'getdate'
  | 'getdateTime'
  | 'getTime'
  | 'getType'
  | 'getorder'
  | 'formatPrice'
  | 'name'
  | 'ellipsis'
  | 'ellipsis_small'

export type DisplayFilters = Record<DisplayFilter, (value: unknown) => string>

const text = (value: unknown) => String(value ?? '')

/** Shortens a name but keeps a mark at its end, e.g. 【停用】. */
const cut = (length: number) => (value: unknown) => {
  const [, name = '', sign = ''] = /^(.+?)(【[^】]*】)?$/s.exec(text(value)) ?? []
  return (name.length > length ? `${name.slice(0, length)}…` : name) + sign
}

/** Formats the fields of rows. The older list pages use other lengths and mark shortened names. */
export function displayFilters({ ellipsis = 12, marksNames = false } = {}): DisplayFilters {
  return {
    getdate: dayOf,
    getdateTime: minuteOf,
    getTime: clockOf,
    getType: (value) => text(value).slice(0, 2),
    getorder: (value) => queueNumber(Number(value)),
    formatPrice: (value) => text(formatPrice(text(value) || 0)),
    name: marksNames ? cut(3) : (value) => text(value).slice(0, 3),
    ellipsis: cut(ellipsis),
    ellipsis_small: cut(7),
  }
}
