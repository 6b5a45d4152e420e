// Tests live on one ordinary day, and time goes on from there. DAY='2027-12-31 23:30' npm test: on another.
process.env.TZ = 'Asia/Shanghai'

/** How far that is from the machine's own clock. */
export const ahead = Date.parse(process.env.DAY ?? '2027-05-12 10:00') - Date.now()

/** Phones run it by itself: it knows nothing of this file. */
export function turnClock(ahead) {
  const now = Date.now
  Date.now = () => now() + ahead
  globalThis.Date = new Proxy(Date, {
    construct: (date, given, made) => Reflect.construct(date, given.length ? given : [date.now()], made),
  })
}

turnClock(ahead)
