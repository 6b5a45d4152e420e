import type { ConditionText } from '../lib/condition-text'
import { initials } from '../lib/initials'
import { checkField } from '../lib/verify'
import type { Params } from './catalogue'
import { patientID, type PatientRow } from './patient'

/** The search parameters of a list and their texts. */
export interface Conditions {
  fliters: Params
  texts: ConditionText[]
  /** What the user entered, for changing it. */
  entered?: Record<string, unknown>
}

/** Removes the choices for "all". */
export const withoutAll = (fliters: Params): Params =>
  Object.fromEntries(Object.entries(fliters).filter(([, value]) => value !== -1))

/** The guests to list: today's new ones, those matching a keyword, or those matching conditions. */
export type PatientQuery = { keyword: string } | Conditions | undefined

/** The list's parameters. Keywords search all organisations if they share guests; the other lists only the current one. */
export function patientListParams(
  query: PatientQuery,
  { today, OrgID, isShared }: { today: string; OrgID: number; isShared?: boolean },
): Params {
  if (!query) return { Createtime: `${today} - ${today}`, OrgID }
  if ('keyword' in query) return { KeyWord: query.keyword, ...(!isShared && { OrgID }) }
  return { ...withoutAll(query.fliters), OrgID }
}

/** Filters guests by keyword, as far as the rows allow. Keeps the order and removes duplicates. */
export function answeringTo(keyword: string, patients: readonly PatientRow[]): PatientRow[] {
  const wanted = keyword.toLowerCase()
  const found = patients.filter(({ PatientName, Mobile, DocumentCode }) =>
    [PatientName, initials(PatientName), Mobile, DocumentCode].some((text) => text?.toLowerCase().includes(wanted)))
  return found.filter((patient, at) => found.findIndex((first) => patientID(first) === patientID(patient)) === at)
}

/** Derives a new guest's name or phone number from a keyword without results. Initials and other numbers are ignored. */
export function namedBy(keyword = ''): { PatientName?: string; Mobile?: string } {
  const typed = keyword.trim()
  const number = typed.replace(/\+86|[ -]/g, '')
  if (checkField('phoneList', { value: [number] })) return { Mobile: number }
  return /^([a-z]*|[\w -]*\d[\w -]*)$/.test(typed) ? {} : { PatientName: typed }
}

/** The initial conditions for a day's visits or appointments: the user's own if they treat guests, otherwise all. */
export function dayConditions(
  of: 'RecordTime' | 'PredateStartTime',
  today: string,
  doctor?: { UserID: number; UserName?: string },
): Conditions {
  return {
    fliters: {
      ...(of === 'PredateStartTime' && { TimeCheckFlag: 1 }),
      [of]: `${today} - ${today}`,
      DoctorID: doctor?.UserID ?? -1,
    },
    texts: [`【${today} 至 ${today}】`, doctor ? doctor.UserName ?? '' : { all: '所有技师' }],
  }
}

/** The values of the detailed search. Names and days of ranges have fields of their own. */
export type SearchForm = Readonly<Record<string, unknown>>

/** The entered conditions, or a message about an invalid one. */
export function searchConditions(form: SearchForm): Conditions | string {
  const read = (name: string) => String(form[name] ?? '')
  const [registered, registeredTo] = [read('Createtime_begin'), read('Createtime_end')]
  const [born, bornTo] = [read('Birthday_begin'), read('Birthday_end')]
  const [youngest, oldest] = [read('Age_min'), read('Age_max')].map((age) => age && String(Number(age)))

  const fault =
    periodFault(registered, registeredTo, '登记时间', '登记') ||
    periodFault(born, bornTo, '出生日期', '出生') ||
    (Boolean(youngest) !== Boolean(oldest) && '请选择年龄段 !') ||
    (Number(oldest) < Number(youngest) && '年龄段最小值不能大于最大值 !')
  if (fault) return fault

  const typed = (name: string) => [name, read(name), read(name)] as const
  const chosen = (name: string) => [name, read(name), read(`${name}_text`)] as const
  const conditions = [
    typed('NameWords'),
    ['Createtime', registered && `${registered} - ${registeredTo}`, `登记: ${registered}至${registeredTo}`] as const,
    typed('AddressWords'),
    typed('NoteQuery'),
    ['BirthdayWords', born && `${born} - ${bornTo}`, `出生日期: ${born} 至 ${bornTo}`] as const,
    chosen('PatientSourceFlag'),
    chosen('CardTypeFlag'),
    typed('OriginalHistory'),
    typed('FamilyHistory'),
    typed('AllergyDrugs'),
    ['AgeStartEnd', youngest && `${youngest}-${oldest}`, `${youngest}岁-${oldest}岁`] as const,
    chosen('SexFlag'),
  ].filter(([, value]) => value && value !== '-1')
  return {
    fliters: { ...Object.fromEntries(conditions), QueryFlag: 1 },
    texts: conditions.length ? conditions.map(([, , text]) => text) : [{ all: '所有条件' }],
  }
}

function periodFault(from: string, to: string, name: string, short: string): string | undefined {
  if (Boolean(from) !== Boolean(to)) return `${name}：请输入完整`
  if (from > to) return `${short}起始时间不可大于终止时间 !`
}
