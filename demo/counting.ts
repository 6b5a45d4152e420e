/*
 * Counts the clinic's records for its statistics and finds the records behind each count.
 * `countings` describes, for each kind of record, which parameter selects the count, which field
 * holds the time and which headings a record falls under. `counts` builds the columns of a table
 * from this, and `countFilters` builds list filters from the same entries, so that a list agrees
 * with the figure it was opened from. A record without any heading is in neither.
 */
import dayjs from 'dayjs'
import { CustomSource } from '../records/cards'
import { PredateStatus } from '../records/appointment'
import type { FigureColumn } from '../records/figures'
import { PatientSource } from '../records/patient'
import { Sex } from '../records/user'
import { RecordType } from '../records/visit'
import type { Clinic } from './clinic'
import type { Call, Operation } from './operation'
import { matches } from './query'
import type { Row } from './table'

/** A value by which records are counted. Empty for records without one. */
type Heading = readonly [val: number | '', realName: string]
type Counted = 'patients' | 'visits' | 'members' | 'appointments'
type Counting<Name extends Counted> = {
  /** The parameter that selects the kind of count. */
  choice: string
  time: keyof Clinic[Name]['blank'] | 'Createtime'
  /** The values of a record for each kind of count: none, one or several. */
  by: readonly ((row: Clinic[Name]['rows'][number], clinic: Clinic) => readonly Heading[])[]
}

/**
 * A value without a name still gets a heading, such as '未填', so its record is counted. This
 * differs from `keys`, which may return nothing and so exclude the record.
 */
const heading = (value: number, name: string | undefined, none = '未填'): Heading[] => [name ? [value, name] : ['', none]]
const code = (value: number, names: Readonly<Record<number, string>>) => heading(value, names[value])
const technician = ({ DoctorID }: { DoctorID: number }, { users }: Clinic) => heading(DoctorID, users.find(DoctorID)?.UserName, '无技师')

/** The ranges and keywords that the clinic has defined. */
const keys = ({ statisticsKeys }: Clinic, type: number, fits: (key: Clinic['statisticsKeys']['rows'][number]) => boolean): Heading[] =>
  statisticsKeys.rows.filter((key) => key.StaticsKeysType === type && fits(key)).map(({ ID, StaticsKeysName }) => [ID, StaticsKeysName])

/** Visits with a keyword in one part of their record. */
const keyword = (type: number, part: number) => ({ ID }: { ID: number }, clinic: Clinic) => {
  // A visit can have several details of the same part. One that contains the keyword is enough,
  // and a visit with several keywords gets several headings.
  const details = clinic.visitDetails.rows.filter(({ ServerRecordID, DetailType }) => ServerRecordID === ID && DetailType === part)
  return keys(clinic, type, ({ StaticsKeysName }) => details.some(({ ServiceDetail }) => ServiceDetail.includes(StaticsKeysName)))
}

/**
 * The position in `by` is the number that the app sends as its choice, so the order must not
 * change.
 */
const countings: { readonly [Name in Counted]: Counting<Name> } = {
  patients: {
    choice: 'PatientStaticsChoice', time: 'Createtime', by: [
      (row) => code(row.Sex, Sex),
      ({ PatientSource: source }) => code(source, PatientSource),
      ({ Birthday, RegAge }, clinic) => {
        // The birthday goes first, as full years on the clinic's current day. The age from the
        // registration is used only without one.
        const age = Birthday ? dayjs(clinic.now()).diff(Birthday, 'year') : RegAge
        // Both limits belong to the range: with ranges 20 to 30 and 30 to 40, a guest aged 30
        // counts in both.
        return age ? keys(clinic, 2, ({ MinValue, MaxValue }) => age >= MinValue && age <= MaxValue) : []
      },
    ],
  },
  visits: {
    choice: 'RecordStaticsChoice', time: 'RecordTime', by: [
      (row) => code(row.RecordType, RecordType),
      technician,
      ({ DepartmentID }, { departments }) => heading(DepartmentID, departments.find(DepartmentID)?.DepartmentName, '无大类'),
      keyword(0, 10), keyword(1, 11), keyword(3, 12),
    ],
  },
  members: {
    choice: 'CustomerStaticsChoice', time: 'Createtime', by: [
      ({ PrepayType, PrepayMoneyTotal }, { prepayTypes }) => heading(PrepayType, prepayTypes.find(PrepayType)?.PrepayTypeName ?? (PrepayMoneyTotal ? '自定义' : ''), '未充值'),
      (row) => code(row.CustomSource, CustomSource),
    ],
  },
  appointments: {
    choice: 'PredateStaticsChoice', time: 'PredateStartTime', by: [
      ({ PredateType }) => code(PredateType, RecordType),
      technician,
      ({ PredateState }) => code(PredateState, PredateStatus),
    ],
  },
}

/**
 * The same shape without the type of the record. TypeScript can't match a name chosen at run time
 * with its own row type, hence the casts below.
 */
interface Plain { choice: string; time: string; by: readonly ((row: Row<object>, clinic: Clinic) => readonly Heading[])[] }
const timeOf = (row: object, { time }: Plain) => String((row as Record<string, unknown>)[time])

/** Counts records by value, in total or by day, month or year. By default only today's. */
export const counts = (name: Counted): Operation => ({ clinic, params, orgID }) => {
  const counting = countings[name] as unknown as Plain
  // A choice that doesn't exist gives no headings, so all records drop out and the totals are 0.
  const by = counting.by[Number(params[counting.choice] ?? 0)] ?? (() => [])
  const today = dayjs(clinic.now()).format('YYYY-MM-DD')
  const headings = new Map<Heading[0], string>()
  const found = (clinic[name].rows as readonly Row<object>[])
    .filter((row) => row.OrgID === orgID && matches(timeOf(row, counting), params.StartEndDate ?? `${today} - ${today}`))
    .map((row) => ({ time: timeOf(row, counting), under: by(row, clinic) }))
    .filter(({ under }) => under.length)
  // The map keeps one entry per value, in the order of insertion, so sorting first puts the
  // columns in order. The empty value counts as 0 in the sort.
  for (const [val, realName] of found.flatMap(({ under }) => under).toSorted(([a], [b]) => Number(a) - Number(b))) headings.set(val, realName)

  // The length of the time's text to keep: 10 gives '2026-03-04', 7 gives '2026-03' and 4 gives
  // '2026'. With 0 there are only totals.
  const length = [0, 10, 7, 4][Number(params.TimeStaticsChoice ?? 0)]!
  // Only periods with records appear; a day without any is missing, not 0. Sorting these texts
  // also sorts them by time.
  const periods = length ? [...new Set(found.map(({ time }) => time.slice(0, length)))].sort() : []
  const column = (rows: typeof found) =>
    ({ colTotal: String(rows.length), cols: periods.map((period) => String(rows.filter(({ time }) => time.startsWith(period)).length)) })
  // Columns may add up to more than the total: one visit with two keywords gives '1' in both
  // columns, but also '1' in `rowTotal`, which counts records and not headings.
  const data: FigureColumn[] = [
    ...(length ? [{ name: counting.time, realName: '时间', colTotal: '-', cols: periods }] : []),
    ...[...headings].map(([val, realName]) => ({ name: `value${val}`, realName, type: 1, val, ...column(found.filter(({ under }) => under.some(([one]) => one === val))) })),
    { name: 'rowTotal', realName: '合计', ...column(found) },
  ]
  return { data }
}

/** The list filters for the records behind a count. */
export function countFilters(name: Counted, timePart = 'Createtime') {
  const counting = countings[name] as unknown as Plain
  const { choice, by } = counting
  // For parameters that don't select records themselves. `StaticsKey` reads them to know what its
  // own value means.
  const always = () => true
  return {
    TimeStaticsChoice: always,
    [choice]: always,
    /** A value of the count, or the requested days. */
    StaticsKey(row: Row<object>, asked: string, { clinic, params, orgID }: Call) {
      const under = by[Number(params[choice] ?? 0)]?.(row, clinic) ?? []
      // When counted by time, the key holds days, and otherwise a heading's value. Values are
      // compared as texts, because `asked` is one.
      const isMeant = Number(params.TimeStaticsChoice) ? matches(timeOf(row, counting), asked) : under.some(([val]) => String(val) === asked)
      // The organisation and the need for a heading are the same conditions as in `counts`;
      // without them the list could be longer than the figure.
      return row.OrgID === orgID && under.length > 0 && isMeant
    },
    // Counts use their own time field, whatever the list's parameter is called.
    [timePart]: (row: Row<object>, asked: string, { params }: Call) =>
      matches('StaticsKey' in params ? timeOf(row, counting) : (row as unknown as Record<string, unknown>)[timePart], asked),
  }
}
