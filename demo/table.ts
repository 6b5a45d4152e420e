import { asNumber } from '../lib/values'
import type { Stamps } from '../records/fields'
import { dateTime } from './clock'

export type Row<Fields> = Fields & Stamps

/** A table in memory. `blank` contains all fields with the values of an empty form. */
export class Table<Fields extends object> {
  readonly rows: Row<Fields>[] = []
  #lastID = 0

  constructor(
    readonly blank: Fields,
    /** The field whose text stands for the record in references. */
    readonly title: (keyof Fields & string) | undefined,
    private readonly now: () => Date,
  ) {}

  find(id: unknown): Row<Fields> | undefined {
    return this.rows.find((row) => row.ID === Number(id))
  }

  add(fields: Partial<Row<Fields>> = {}): Row<Fields> {
    const ID = fields.ID ?? this.#lastID + 1
    this.#lastID = Math.max(this.#lastID, ID)
    const stamps: Stamps = { OrgID: 1, CreateUser: 0, Createtime: dateTime(this.now()), ID }
    const row = { ...this.blank, ...stamps, ...fields, ID }
    this.rows.push(row)
    return row
  }

  remove(id: unknown): void {
    const at = this.rows.findIndex((row) => row.ID === Number(id))
    if (at >= 0) this.rows.splice(at, 1)
  }

  /** Replaces all rows that match. */
  replace(isOld: (row: Row<Fields>) => boolean, others: readonly Partial<Row<Fields>>[]): void {
    for (const { ID } of this.rows.filter(isOld)) this.remove(ID)
    for (const fields of others) this.add(fields)
  }

  /** Converts the texts of a form to the fields' types. Empty texts reset a field. */
  read(sent: Record<string, string>): Partial<Row<Fields>> {
    const blank = this.blank as Record<string, unknown>
    const fields = Object.entries(sent)
      .filter(([name]) => name in blank || name === 'OrgID' || name === 'CreateUser' || name === 'Createtime')
      .map(([name, text]) => {
        const number = typeof blank[name] === 'number' || name === 'OrgID' || name === 'CreateUser'
        if (!number) return [name, text.trim()]
        return [name, text.trim() === '' ? blank[name] ?? 0 : asNumber(text)]
      })
    return Object.fromEntries(fields) as Partial<Row<Fields>>
  }
}
