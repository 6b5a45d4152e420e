/** A number as a Chinese keyboard may write it, in plain digits: "１２。５" is 12.5. */
export const plainDigits = (text: string): string =>
  text.replace(/[。．]/g, '.').replace(/[０-９－]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
