const pad = (number: number) => String(number).padStart(2, '0')

/** Formats local times. Written by hand, because every clinic starts with thousands of them. */
export const day = (date: Date) => `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`
export const dateTime = (date: Date) => `${day(date)} ${pad(date.getHours())}:${pad(date.getMinutes())}:${pad(date.getSeconds())}`
