// The clinic counts in whole cents, and by itself: it would agree with every fault of the app's own arithmetic.

export const cents = (money: number): number => Math.round(money * 100)

export const sum = <Row>(rows: readonly Row[], amount: (row: Row) => number): number =>
  rows.reduce((total, row) => total + cents(amount(row)), 0) / 100

export const plus = (...amounts: readonly number[]): number => sum(amounts, (money) => money)

/** A share of an amount, rounded at the cent unless told. Rates have four decimals at most. */
export const share = (money: number, rate: number, round = Math.round): number => round((cents(money) * Math.round(rate * 10_000)) / 10_000) / 100

interface Line { UnitPrice: number; Num: number; PreferentialYesOrNo: number }

/** What a line of a fee sheet costs. The discount is for lines that take one. */
export const linePrice = ({ UnitPrice, Num, PreferentialYesOrNo }: Line, discount: number): number =>
  share((cents(UnitPrice) * Num) / 100, PreferentialYesOrNo ? discount : 1)
