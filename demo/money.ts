// Independent of the app's own calculations, so that their faults don't go unnoticed. Calculates in whole cents.

export const cents = (money: number): number => Math.round(money * 100)

export const sum = <Row>(rows: readonly Row[], amount: (row: Row) => number): number =>
  rows.reduce((total, row) => total + cents(amount(row)), 0) / 100

export const plus = (...amounts: readonly number[]): number => sum(amounts, (money) => money)

/** A share of an amount, by default rounded to the cent. Rates have at most four decimals. */
export const share = (money: number, rate: number, round = Math.round): number => round((cents(money) * Math.round(rate * 10_000)) / 10_000) / 100

interface Line { UnitPrice: number; Num: number; PreferentialYesOrNo: number }

/** The price of a sheet's item. Only some items have a discount. */
export const linePrice = ({ UnitPrice, Num, PreferentialYesOrNo }: Line, discount: number): number =>
  share((cents(UnitPrice) * Num) / 100, PreferentialYesOrNo ? discount : 1)
