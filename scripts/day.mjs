// The clock of all tests: one ordinary day, from which time goes on. DAY='2027-12-31 23:30' sets another.
process.env.TZ = 'Asia/Shanghai'

/** The distance to the machine's own clock, in milliseconds. */
export const ahead = Date.parse(process.env.DAY ?? '2027-05-12 10:00') - Date.now()
if (Number.isNaN(ahead)) throw new Error(`DAY='${process.env.DAY}' is no day: '2027-12-31 23:30' is one.`)

/** Also runs on the phones, which receive only this function's text. */
export function turnClock(ahead) {
  const now = Date.now
  Date.now = () => now() + ahead
  globalThis.Date = new Proxy(Date, {
    construct: (date, given, made) => Reflect.construct(date, given.length ? given : [date.now()], made),
  })
}

turnClock(ahead)
