import dayjs from 'dayjs'

/** Times travel as local texts. */
export const dateTime = (date: Date) => dayjs(date).format('YYYY-MM-DD HH:mm:ss')
export const day = (date: Date) => dayjs(date).format('YYYY-MM-DD')
