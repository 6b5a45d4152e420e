/*
 * Turns the server's statistics on takings into labelled amounts, each with the list and
 * parameters that show the records behind it. `chargesIn` covers a whole period, with totals first
 * and then kinds or payment methods, and `takingsByPeriod` gives one net row per day, month or
 * year with a grand total. Both take the codes of `takingsOf`, which also index `totals` and
 * select the list in `behind`. Nothing is kept between calls.
 */
import { accSub, add_sum, formatPrice } from '../lib/money'
import { monthRange } from './figures'

/** `OverallFeeStaticsChoice` */
export const takingsOf = { sheets: 0, prepaid: 1, cards: 2, waysOfPaying: 3 } as const

/**
 * These keys are read directly from `TotalRecords`. A key spelled differently from the reply would
 * count as 0, and its total would disappear.
 */
type TotalName =
  | 'TotalPayMoney' | 'TotalLeftMoney' | 'TotalReturnMoney'
  | 'TotalPrepayMoney' | 'TotaPrepaylReturnMoney' | 'TotalCustomerReturnMoney'
  | 'TotalPreferMoney' | 'TotalPreferReturnMoney'

/** The takings of one payment method, or of one kind of recharge or card. The server may leave out the ID 0. */
interface TypeRecord {
  StaticsType?: string
  PayType?: number
  PayTypeName?: string
  Money?: number
  PrepayTypeID?: number
  PrepayTypeID_Name?: string
  PreferTypeID?: number
  PreferTypeID_Name?: string
  PrepayMoney?: number
}

/**
 * The kind of takings decides which code counts: `PayIO` for sheets, `PrepayIO` for prepayments
 * and `IsReturnFlag` for cards.
 */
interface PeriodRecord { PayIO?: number; PrepayIO?: number; Money?: number; IsReturnFlag?: number }

export interface ChargeFigures {
  TotalRecords?: Partial<Record<TotalName, number>>
  TypeRecords?: TypeRecord[]
  PayTypeRecords?: TypeRecord[]
  /** The figures by day, month or year. */
  StaticsRecords?: Record<string, PeriodRecord[]>
}

/** A figure and the parameters of the list behind it. */
interface Charge {
  label: string
  money: number
  behind: ChargeRows
}
/**
 * A list operation with the parameters that narrow it to the records making up one figure.
 */
export interface ChargeRows {
  list: 'FeeStatics_List' | 'PrepayStatics_List' | 'PreferStatics_List'
  fliter: Record<string, unknown>
  /** The figure that a list of sheets belongs to. */
  setion?: 'total' | 'PayType'
  /** The text in the list's heading. */
  name?: string
}

type Type = 0 | 1 | 2
/**
 * `asked` holds the parameters that limit the list to the records of this total.
 */
const sum = (label: string, field: TotalName, asked: object) => ({ label, field, asked })

/**
 * The position of each group must equal its code in `takingsOf`: sheets 0, prepaid 1, cards 2.
 */
const totals = [
  [
    sum('收费', 'TotalPayMoney', { StaticsType: 'TotalMoney' }),
    sum('欠款', 'TotalLeftMoney', { StaticsType: 'TotalLeftMoney' }),
    sum('退费', 'TotalReturnMoney', { StaticsType: 'TotalReturnMoney' }),
  ],
  [
    sum('预付费收费', 'TotalPrepayMoney', { PrepayIO: 0 }),
    sum('预付费退费', 'TotaPrepaylReturnMoney', { PrepayIO: 1 }),
    sum('会员退费', 'TotalCustomerReturnMoney', { PrepayIO: 2 }),
  ],
  [
    sum('优惠卡销售', 'TotalPreferMoney', { Flag: 0 }),
    sum('优惠卡退费', 'TotalPreferReturnMoney', { Flag: 1 }),
  ],
] as const

/** The list of a type's records within a period. */
function behind(type: Type, asked: object, period: string): Pick<ChargeRows, 'list' | 'fliter'> {
  // Each list takes the period under a different parameter name, so the name has to change
  // together with the list.
  if (type === takingsOf.sheets) return { list: 'FeeStatics_List', fliter: { ...asked, PayStartEndTime: period } }
  if (type === takingsOf.prepaid) return { list: 'PrepayStatics_List', fliter: { ...asked, Createtime: period } }
  // The refund total of cards is the one with `Flag: 1`. It is limited by the time of return
  // alone, without the time of creation.
  const isReturned = 'Flag' in asked && asked.Flag === 1
  return { list: 'PreferStatics_List', fliter: { ...asked, ...(!isReturned && { Createtime: period }), ReturnTime: period } }
}

/**
 * Totals of zero or without a value are dropped, so a period without refunds has no refund line.
 */
const totalsOf = (type: Type, { TotalRecords = {} }: ChargeFigures, period: string): Charge[] =>
  totals[type].map(({ label, field, asked }) => ({
    label: `${label}合计`,
    money: formatPrice(TotalRecords[field] ?? 0, 3),
    behind: { ...behind(type, asked, period), name: `${label}合计`, ...(type === takingsOf.sheets && { setion: 'total' as const }) },
  })).filter(({ money }) => money)

/** The amount paid by one method. */
function paidWith(type: Type, PayType = 0, name = '', money: number | undefined, period: string): Charge {
  // `PayType` falls back to 0 when the server leaves it out, so the list is still asked for that
  // method.
  const asked = { PayType, ...(type === takingsOf.sheets && { StaticsType: 'PayType' }) }
  return {
    label: `${name}合计`,
    money: formatPrice(money ?? 0, 3),
    behind: { ...behind(type, asked, period), name: `${name}支付`, ...(type === takingsOf.sheets && { setion: 'PayType' as const }) },
  }
}

function ofType(type: Type, row: TypeRecord, period: string): Charge {
  if (type === takingsOf.sheets) return paidWith(type, row.PayType, row.PayTypeName, row.Money, period)
  // Sheets have returned above, so only prepayments and cards remain.
  const [field, name] = type === takingsOf.prepaid ? ['PrepayTypeID', row.PrepayTypeID_Name] as const : ['PreferTypeID', row.PreferTypeID_Name] as const
  // Such a row describes a payment method, although its ID and name are in the fields of the kind.
  // The ID is therefore sent as `PayType`.
  if (row.StaticsType === 'PayType') return paidWith(type, row[field], name, row.PrepayMoney, period)
  return { label: `${name ?? ''}合计`, money: formatPrice(row.PrepayMoney ?? 0, 3), behind: { ...behind(type, { [field]: row[field] ?? 0 }, period), name } }
}

/**
 * The number is the code in `takingsOf`. It selects the totals and the list for the group.
 */
const groups = { Service: [0, '【档案收费】'], Prepay: [1, '【预付费充值】'], Prefer: [2, '【优惠卡销售】'] } as const
/**
 * `Object.hasOwn` keeps inherited names such as `toString` from passing as groups. A missing name
 * becomes an empty text and fails.
 */
const isGroup = (name = ''): name is keyof typeof groups => Object.hasOwn(groups, name)

/** The takings of a period: the totals, then the kinds. For payment methods there is a group per kind of takings. */
export function chargesIn(figures: ChargeFigures, type: number, period: string): { title?: string; charges: Charge[] }[] {
  if (type !== takingsOf.waysOfPaying) {
    // Only the totals lose their zero amounts. Rows by kind stay even at 0.
    const charges = [...totalsOf(type as Type, figures, period), ...(figures.TypeRecords ?? []).map((row) => ofType(type as Type, row, period))]
    return charges.length ? [{ charges }] : []
  }
  const records = figures.PayTypeRecords ?? []
  // Groups follow the first appearance of their `StaticsType` in the reply. Unknown types are
  // skipped, and a group without payment records doesn't appear, even if it has totals.
  return [...new Set(records.map(({ StaticsType }) => StaticsType))].filter(isGroup).map((name) => {
    const [kind, title] = groups[name]
    // `label` comes after the spread so that it replaces the 合计 label with the bare name of the
    // method.
    const ways = records.filter(({ StaticsType }) => StaticsType === name).map(({ PayType, PayTypeName, Money }) => ({ ...paidWith(kind, PayType, PayTypeName, Money, period), label: PayTypeName ?? '' }))
    return { title, charges: [...totalsOf(kind, figures, period), ...ways] }
  })
}

/** The takings of a day, month or year. */
interface Takings { period: string; money: number | string; note: string; behind: ChargeRows }

export function takingsByPeriod({ StaticsRecords = {} }: ChargeFigures, type: number, groupedBy: number): { rows: Takings[]; total: number } {
  const rows = Object.entries(StaticsRecords).map(([period, records]) => {
    const range = monthRange(period)
    const { money, isReduced } = netOf(records, type)
    // `groupedBy` is an index here: 1 gives `Day`, 2 `Month` and 3 `Year`. The other lists receive
    // the number itself.
    const asked = type === takingsOf.sheets ? { StaticsType: ['', 'Day', 'Month', 'Year'][groupedBy] } : { TimeStaticsChoice: groupedBy }
    // Cards bypass `behind`, which would add `ReturnTime` to the creation time.
    const list = type === takingsOf.cards ? { list: 'PreferStatics_List' as const, fliter: { ...asked, Createtime: range } } : behind(type as Type, asked, range)
    return { period, money, note: isReduced ? '有退费' : '', behind: { ...list, ...(type === takingsOf.sheets && { setion: 'total' as const }) } }
  })
  // `money` may be a string, which a plain `+` would append instead of adding.
  return { rows, total: rows.reduce((sum, { money }) => add_sum(sum, money), 0) }
}

function netOf(records: readonly PeriodRecord[], type: number): Pick<Takings, 'money'> & { isReduced: boolean } {
  // Cards use the first record alone, and its flag decides about the note. A period without
  // records gives 0.
  if (type === takingsOf.cards) return { money: records[0]?.Money ?? 0, isReduced: Boolean((records[0]?.IsReturnFlag ?? 0)) }
  // If a code occurs more than once, the last record counts. A missing one counts as 0.
  const of = (code: number) => records.findLast(({ PayIO, PrepayIO }) => (type === takingsOf.sheets ? PayIO : PrepayIO) === code)?.Money ?? 0
  // Prepayments have two kinds of refund, codes 1 and 2, as in `totals`.
  const returned = type === takingsOf.sheets ? of(1) : add_sum(of(1), of(2))
  return { money: accSub(of(0), returned), isReduced: of(1) !== 0 }
}
