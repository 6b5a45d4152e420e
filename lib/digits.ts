/** Converts full-width digits from Chinese keyboards to plain ones: "１２。５" becomes "12.5". */
export const plainDigits = (text: string): string =>
  text.replace(/[。．]/g, '.').replace(/[０-９－]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
