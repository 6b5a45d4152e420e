const pad = (number: number) => String(number).padStart(2, '0')

/** Times travel as local texts. Each clinic begins with thousands of them, so they are put together by hand. */
export const day = (date: Date) => `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`
export const dateTime = (date: Date) => `${day(date)} ${pad(date.getHours())}:${pad(date.getMinutes())}:${pad(date.getSeconds())}`
