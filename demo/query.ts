/** The parameters of a list, as texts. */
export type Asked = Record<string, string>

const dateRange = /^(\d{4}(?:-\d{2}){0,2}[\d: ]*) (?:-|至) (\d{4}(?:-\d{2}){0,2}[\d: ]*)$/

/** Whether a filter isn't set. -1 stands for all. */
export function isOpen(value: string | undefined): boolean {
  return value === undefined || value.trim() === '' || value === '-1'
}

/** Whether a field has the value or is within the range ("2026-03-01 - 2026-03-31", inclusive). Months and years have the form 2026-03-00. */
export function matches(field: unknown, asked: string): boolean {
  const text = String(field ?? '')
  const range = dateRange.exec(asked.replaceAll('-00', ''))
  if (!range) return text === asked
  const [, from = '', to = ''] = range
  return text.slice(0, from.length) >= from && text !== '' && text.slice(0, to.length) <= to
}

/** The first and last day of "2026-03-01 - 2026-03-31" or of a single day. */
export function span(asked: string): readonly [from: string, to: string] {
  const [from = '', to = from] = asked.split(/ (?:-|至) /)
  return [from, to]
}

/** Sorts by columns in the app's format: "BuiltIn desc,Createtime", with the last direction in `sord`. */
export function sort<Row extends object>(rows: readonly Row[], sidx = '', sord = ''): Row[] {
  const columns = `${sidx} ${sord}`
    .split(',')
    .map((column) => column.trim().split(/\s+/))
    .map(([name = '', direction]) => ({ name: name.toLowerCase().replace(/^fee\./, ''), sign: direction?.toLowerCase() === 'desc' ? -1 : 1 }))
    .filter(({ name }) => name && name !== 'asc' && name !== 'desc')
  const keys = new Map(Object.keys(rows[0] ?? {}).map((key) => [key.toLowerCase(), key]))
  const value = (row: Row, name: string) => (row as Readonly<Record<string, unknown>>)[keys.get(name) ?? '']
  return rows.toSorted((a, b) => {
    for (const { name, sign } of columns) {
      const order = compare(value(a, name), value(b, name))
      if (order) return order * sign
    }
    // Records of the same second are sorted by ID.
    return columns.length ? compare(value(a, 'id'), value(b, 'id')) * columns.at(-1)!.sign : 0
  })
}

function compare(a: unknown, b: unknown): number {
  if (typeof a === 'number' && typeof b === 'number') return a - b
  const [left, right] = [String(a ?? ''), String(b ?? '')]
  return left < right ? -1 : left > right ? 1 : 0
}

/** A page of at most `most` rows, or all rows if no page is requested. */
export function page<Row>(rows: readonly Row[], number: string | undefined, size: string | undefined, most = Infinity): Row[] {
  const [at, length] = [Number(number), Math.min(Number(size), most)]
  if (!(at > 0 && length > 0)) return [...rows]
  return rows.slice((at - 1) * length, at * length)
}
