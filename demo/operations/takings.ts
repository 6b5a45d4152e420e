/*
 * Works out what an organisation has taken in through charges, recharges and cards. `movements`
 * turns the three sources into lists of one shape, with refunds as negative amounts, so that the
 * same helpers can add up and group them. `OverallFeeStatics` then returns either the sums by
 * period for one list, or the totals of all three with a breakdown. `total` keeps the sign of
 * refunds, while `returned` reports them as positive amounts.
 */
import { paytype } from '../../records/fee'
import { movementKind } from '../../records/prepaid'
import { owed, takings } from '../books'
import { chargedSheets } from '../charged-items'
import { plus, sum } from '../money'
import type { Answer, Call, Operations } from '../operation'
import { matches } from '../query'
import { today } from '../statistics'
import { byPayType } from './fee-lists'
import { brought, isOfRecharge } from './prepaid'

/** A payment, or a refund with a negative amount. */
interface Movement {
  time: string
  money: number
  /** The code of `PayIO`, `PrepayIO` or `Flag`. */
  kind: number
  /**
   * 0 for charges, whose payment methods `byPayType` takes from the sheets instead.
   */
  PayType: number
  /** The type of recharge or card. Refunds from a balance have none. */
  type?: number
}

function movements(call: Call) {
  const { clinic, orgID, params } = call
  const asked = params.StartEndDate ?? today(call)
  const here = (row: { OrgID: number }) => row.OrgID === orgID
  const within = (time: string) => matches(time, asked)
  const sheets = chargedSheets(call)
  // Not limited by time yet: a card sold in January and returned in March counts in March with its
  // return alone, so the time is checked per movement below.
  const cards = clinic.cards.rows.filter(here)
  const prepaid = clinic.prepaySales.rows.filter((row) => here(row) && within(row.Createtime))
  return {
    sheets,
    /** By `OverallFeeStaticsChoice`. */
    all: [
      sheets.map((sheet): Movement => ({ time: sheet.PayTime, money: takings([sheet]), kind: sheet.PayIO, PayType: 0 })),
      prepaid.map((row): Movement => ({ time: row.Createtime, money: brought(clinic, row).paid, kind: row.PrepayIO, PayType: row.PayType, type: isOfRecharge(clinic, row) ? row.PrepayTypeID : undefined })),
      [
        ...cards.map((row): Movement => ({ time: row.Createtime, money: row.PayMoney, kind: 0, PayType: row.PayType, type: row.PreferTypeID })),
        ...cards.filter(({ Flag }) => Flag).map((row): Movement => ({ time: row.ReturnTime, money: -row.ReturnMoney, kind: 1, PayType: row.PayType, type: row.PreferTypeID })),
      ].filter(({ time }) => within(time)),
    ] as const,
  }
}

/**
 * With a payment of 300 and a refund of -100, the total without a kind is 200, and that of kind 0
 * is 300.
 */
const total = (rows: readonly Movement[], kind?: number) => sum(rows.filter((row) => kind === undefined || row.kind === kind), ({ money }) => money)
/**
 * Negating a total of 0 gives -0, whereas 0 + -0 is 0.
 */
const returned = (rows: readonly Movement[], kind: number) => plus(0, -total(rows, kind))

/** The takings by day, month or year. */
function byPeriod(rows: readonly Movement[], type: number, groupedBy: number): Answer {
  // `groupedBy` is 1 for days, 2 for months and 3 for years: with 2, 2026-03-01 08:30:00 becomes
  // 2026-03. The texts have equal lengths, so sorting them puts them in order of time.
  const periods = [...new Set(rows.map(({ time }) => time.slice(0, [0, 10, 7, 4][groupedBy])))].sort()
  return { StaticsRecords: Object.fromEntries(periods.map((period) => {
    const some = rows.filter(({ time }) => time.startsWith(period))
    // Cards get one net amount with a flag for returns. Charges get a row for each of two kinds
    // and recharges for each of three, even if the amount is 0.
    if (type === 2) return [period, [{ Money: total(some), IsReturnFlag: some.some(({ kind }) => kind) ? 1 : 0 }]]
    return [period, (type ? [0, 1, 2] : [0, 1]).map((kind) => ({ [type ? 'PrepayIO' : 'PayIO']: kind, Money: kind ? returned(some, kind) : total(some, 0) }))]
  })) }
}

/** One row per payment method. */
const ways = (rows: readonly Movement[]) => Object.entries(paytype).flatMap(([code, PayTypeName]) => {
  // A method without movements gets no row, but one whose payments and refunds cancel out stays
  // with 0.
  const paid = rows.filter(({ PayType }) => PayType === Number(code))
  return paid.length ? { PayType: Number(code), PayTypeName, Money: total(paid) } : []
})

/** One row per payment method, and one per type of recharge or card. */
function kinds(rows: readonly Movement[], field: 'PrepayTypeID' | 'PreferTypeID', nameOf: (type: number) => string | undefined) {
  const row = (StaticsType: string, id: number, name: string, PrepayMoney: number) => ({ StaticsType, [field]: id, [`${field}_Name`]: name, PrepayMoney })
  // Movements without a type appear only in the rows by payment method.
  const types = [...new Set(rows.flatMap(({ type }) => type ?? []))].sort()
  return [
    ...ways(rows).map(({ PayType, PayTypeName, Money }) => row('PayType', PayType, PayTypeName, Money)),
    ...types.map((id) => row(field.slice(0, -2), id, nameOf(id) ?? '自定义', total(rows.filter(({ type }) => type === id)))),
  ]
}

export const operations: Operations = {
  /** By default today's takings by payment method. */
  OverallFeeStatics(call) {
    const { clinic, params } = call
    // 0, 1 and 2 are positions in `all`. 3 is the summary by payment method, which has no list
    // there and therefore ignores a chosen period.
    const type = params.DefaultFlag ? 3 : Number(params.OverallFeeStaticsChoice ?? 0)
    const groupedBy = Number(params.TimeStaticsChoice ?? 0)
    const { sheets, all } = movements(call)
    if (groupedBy && type < 3) return byPeriod(all[type as 0 | 1 | 2], type, groupedBy)

    const [charges, prepaid, cards] = all
    // Renamed to the field that `ways` uses, so that the rows can be joined in `PayTypeRecords`.
    const service = byPayType(sheets, clinic).map(({ TotalMoney: Money, ...way }) => ({ ...way, Money }))
    return {
      TotalRecords: {
        TotalPayMoney: total(charges, 0),
        TotalLeftMoney: sum(sheets, (sheet) => owed(clinic, sheet)),
        TotalReturnMoney: returned(charges, 1),
        TotalPrepayMoney: total(prepaid, movementKind.recharge),
        TotaPrepaylReturnMoney: returned(prepaid, movementKind.cancellation),
        TotalCustomerReturnMoney: returned(prepaid, movementKind.refund),
        TotalPreferMoney: total(cards, 0),
        TotalPreferReturnMoney: returned(cards, 1),
      },
      TypeRecords: [
        service,
        kinds(prepaid, 'PrepayTypeID', (id) => clinic.prepayTypes.find(id)?.PrepayTypeName),
        kinds(cards, 'PreferTypeID', (id) => clinic.cardTypes.find(id)?.PreferName),
      ][type],
      PayTypeRecords: type === 3
        ? Object.entries({ Service: service, Prepay: ways(prepaid), Prefer: ways(cards) }).flatMap(([StaticsType, rows]) => rows.map((row) => ({ StaticsType, ...row })))
        : undefined,
    }
  },
}
