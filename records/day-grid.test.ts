/*
 * Checks the day view's geometry: the lanes of simultaneous appointments, the grouping into
 * columns, the grid lines and the displayed hours. Appointments are written as short time ranges,
 * which `booked` expands into records and `lanes` turns back into readable positions after the
 * layout.
 */
import { expect, test } from 'vitest'
import { byDay, byTechnician, dayExtent, dayLines, layOut } from './day-grid'

/**
 * The range also becomes the name, so that results can be matched with their input.
 */
const booked = (times: string, day = '2026-03-04', DoctorID = 2, DoctorID_Name = '林晓雯') => {
  const [from, to] = times.split('-')
  return { name: times, DoctorID, DoctorID_Name, PredateStartTime: `${day} ${from}:00`, PredateEndTime: `${day} ${to}:00` }
}

/** Each appointment's lane, and the number of lanes if it covers several. */
function lanes(times: string[], touching = false) {
  const [column] = layOut([{ key: '', title: '', appointments: times.map((one) => booked(one)) }], { touching })
  // `09:00-10:00 0+2` means lane 0 and a width of two lanes. Places come in order of start, not of
  // input.
  return column!.places.map(({ appointment, lane, span }) => `${appointment.name} ${lane}${span > 1 ? `+${span}` : ''}`)
}

// In the case of three at once, the one at 10:00 reuses lane 0 and extends over lane 1, but stops
// at lane 2, which is taken until 12:00. An appointment without a length counts as 15 minutes and
// so overlaps the one beside it.
test.each([
  ['one after the other', ['09:00-10:00', '10:00-11:00'], ['09:00-10:00 0', '10:00-11:00 0']],
  ['a later one has the whole width', ['09:00-10:00', '09:30-10:30', '11:00-12:00'], ['09:00-10:00 0', '09:30-10:30 1', '11:00-12:00 0+2']],
  ['a lane is used again', ['09:00-11:00', '10:30-11:30', '09:30-10:00'], ['09:00-11:00 0', '09:30-10:00 1', '10:30-11:30 1']],
  ['three at once, then two', ['09:00-10:00', '09:00-10:00', '09:00-12:00', '10:00-11:00'], ['09:00-10:00 0', '09:00-10:00 1', '09:00-12:00 2', '10:00-11:00 0+2']],
  ['a long one beside many', ['08:00-12:00', '08:00-08:30', '08:30-09:00', '11:59-13:00'], ['08:00-12:00 0', '08:00-08:30 1', '08:30-09:00 1', '11:59-13:00 1']],
  ['without a length', ['09:00-09:00', '09:00-09:30'], ['09:00-09:00 0', '09:00-09:30 1']],
  ['none', [], []],
])('appointments at the same time are side by side: %s', (_, times, expected) => {
  expect(lanes(times)).toEqual(expected)
})

// A gap of 0 minutes now counts as a meeting, so 10:00 moves to lane 1. The one at 12:00 touches
// neither and covers both lanes.
test('consecutive appointments are side by side if `touching` is set', () => {
  expect(lanes(['09:00-10:00', '10:00-11:00', '12:00-12:30'], true)).toEqual(['09:00-10:00 0', '10:00-11:00 1', '12:00-12:30 0+2'])
})

test('columns are technicians with appointments, or days, also empty ones', () => {
  const appointments = [booked('09:00-10:00', '2026-03-05', 10, '何静怡'), booked('09:00-10:00', '2026-03-05'), booked('11:00-12:00', '2026-03-05', 10, '何静怡'), booked('09:00-10:00', '2026-03-05', 0, '')]
  // Technicians appear in the order of their first appointment, and an empty name becomes 无.
  expect(byTechnician(appointments).map(({ title, appointments }) => [title, appointments.length])).toEqual([['何静怡', 2], ['林晓雯', 1], ['无', 1]])
  expect(byDay(appointments, '2026-03-04', '2026-03-06').map(({ title, appointments }) => [title, appointments.length]))
    .toEqual([['2026-03-04 周三', 0], ['2026-03-05 周四', 4], ['2026-03-06 周五', 0]])
})

// Opening is rounded down and closing up to the half hour: 08:10 to 17:50 becomes 08:00 to 18:00,
// which is 40 steps of 15 minutes and 41 lines. With hourly lines from 08:30, the last one lies
// beyond the closing at 18:00. A closing time of 00:00 means the end of the day.
test.each([
  ['08:10:00', '17:50:00', 15, 41, '08:00', '18:00'],
  ['08:00:00', '17:20:00', 30, 20, '08:00', '17:30'],
  ['08:30:00', '18:00:00', 60, 11, '08:30', '18:30'],
  ['00:00:00', '00:00:00', 30, 48, '00:00', '23:30'],
])('work from %s to %s with a line every %i minutes has %i lines', (StartTime, EndTime, interval, count, first, last) => {
  const lines = dayLines({ StartTime, EndTime }, interval)
  expect([lines.length, lines[0], lines.at(-1)]).toEqual([count, first, last])
})

// The third case has its latest end in the appointment that starts first, so the extent must
// consider all ends.
test.each([
  [['09:00-10:00'], 8, 18],
  [['07:00-07:30', '09:00-10:00'], 7, 18],
  [['17:00-19:30', '08:00-21:00'], 8, 21],
  [[], 8, 18],
])("a day with the appointments %j is shown from %i to %i o'clock", (times, from, to) => {
  // These are 20 lines of 30 minutes from 08:00. The last line also has its interval below it, so
  // the day ends at 18:00, not 17:30.
  const lines = dayLines({ StartTime: '08:00:00', EndTime: '17:30:00' }, 30)
  expect(dayExtent(layOut(byTechnician(times.map((one) => booked(one)))), lines, 30)).toEqual({ from: from * 60, to: to * 60 })
})
