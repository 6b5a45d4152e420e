export type DisplayFilter =
  | 'getdate'
  | 'getdateTime'
  | 'getTime'
  | 'ellipsis'
  | 'ellipsis_small'

export type DisplayFilters = Record<DisplayFilter, (value: unknown) => string>

const text = (value: unknown) => String(value ?? '')

/** Shortens a name. What is said of it behind, as 【停用】, stays. */
const cut = (length: number) => (value: unknown) => {
  const [, name = '', sign = ''] = /^(.+?)(【[^】]*】)?$/s.exec(text(value)) ?? []
  return (name.length > length ? `${name.slice(0, length)}…` : name) + sign
}

const part = (from: number, to: number) => (value: unknown) => text(value).slice(from, to)

/** How rows show a field. The older list pages cut texts at other lengths. */
export function displayFilters({ ellipsis = 12 } = {}): DisplayFilters {
  return {
    getdate: part(0, 10),
    getdateTime: part(0, 16),
    getTime: part(11, 16),
    ellipsis: cut(ellipsis),
    ellipsis_small: cut(7),
  }
}
