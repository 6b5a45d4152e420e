import type { Params } from '../core/catalogue'
import { initials } from '../core/initials'
import { patientID, type PatientRow } from './patient'

/** What a list is searched by, and the texts that say so. */
export interface Conditions {
  fliters: Params
  texts: string[]
}

/** Choices that stand for all are no conditions. */
export const withoutAll = (fliters: Params): Params =>
  Object.fromEntries(Object.entries(fliters).filter(([, value]) => value !== -1))

/** What the guest centre lists: who was registered today, who answers to a keyword, or who meets conditions. */
export type PatientQuery = { keyword: string } | Conditions | undefined

/** A keyword finds guests of every organisation where these share them; the other lists are the organisation's own. */
export function patientListParams(
  query: PatientQuery,
  { today, OrgID, isShared }: { today: string; OrgID: number; isShared: boolean },
): Params {
  if (!query) return { Createtime: `${today} - ${today}`, OrgID }
  if ('keyword' in query) return { KeyWord: query.keyword, ...(!isShared && { OrgID }) }
  return { ...withoutAll(query.fliters), OrgID }
}

/** Those who answer to a keyword, as far as their rows tell: each once, in the order given. */
export function answeringTo(keyword: string, patients: readonly PatientRow[]): PatientRow[] {
  const wanted = keyword.toLowerCase()
  const found = patients.filter(({ PatientName, Mobile, DocumentCode }) =>
    [PatientName, initials(PatientName), Mobile, DocumentCode].some((text) => text?.toLowerCase().includes(wanted)))
  return found.filter((patient, at) => found.findIndex((first) => patientID(first) === patientID(patient)) === at)
}

/** What a keyword that found nobody says of a new guest. Small letters are the initials of a name, few digits the end of a number. */
export function namedBy(keyword = ''): { PatientName?: string; Mobile?: string } {
  const typed = keyword.trim()
  if (/^\d[\d -]{5,}\d$/.test(typed)) return { Mobile: typed.replace(/[ -]/g, '') }
  return /^[a-z\d]*$/.test(typed) ? {} : { PatientName: typed }
}

/** A day's visits or appointments until the user searches: his own if he treats guests, otherwise everybody's. */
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
    texts: [`【${today} 至 ${today}】`, doctor ? doctor.UserName ?? '' : '所有技师'],
  }
}

/** The detailed search as it is filled in. A period's two days and a choice's text stand under names of their own. */
export type SearchForm = Readonly<Record<string, unknown>>

/** The conditions that were filled in, or what the user has to put right first. */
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
    texts: conditions.length ? conditions.map(([, , text]) => text) : ['所有条件'],
  }
}

function periodFault(from: string, to: string, name: string, short: string): string | undefined {
  if (Boolean(from) !== Boolean(to)) return `${name}：请输入完整`
  if (from > to) return `${short}起始时间不可大于终止时间 !`
}
