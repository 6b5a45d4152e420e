/*
 * Adds the ranges and keywords by which statistics are grouped, then one earning for each visit
 * with an assistant. The second part reads visits and performances, so both must be in the clinic
 * before this runs.
 */
import type { Clinic } from '../clinic'

/** The ranges and keywords of the clinic's statistics. */
export function seedStatistics(clinic: Clinic): void {
  // Keywords have no range, so both limits fall back to 0.
  const add = (StaticsKeysType: number, keys: readonly (readonly [name: string, from?: number, to?: number])[]) =>
    keys.forEach(([StaticsKeysName, MinValue = 0, MaxValue = 0]) => clinic.statisticsKeys.add({ StaticsKeysType, StaticsKeysName, MinValue, MaxValue }))
  add(2, [['儿童', 0, 12], ['少年', 13, 17], ['青年', 18, 39], ['中年', 40, 59], ['老年', 60, 100]])
  // The index is the type: 0, 1 and 3. The `undefined` keeps the place of type 2, which the ages
  // above have taken.
  for (const [type, words] of [['龋', '牙髓炎', '牙周炎'], ['根管', '种植', '正畸'], undefined, ['洁牙', '充填', '根管治疗']].entries()) {
    if (words) add(type, words.map((word) => [word]))
  }
  // Ranges for spending, recharges and arrears.
  add(4, [['', 0, 499], ['', 500, 1999], ['', 2000, 9999], ['', 10000, 9999999]])
  add(5, [['', 0, 999], ['', 1000, 4999], ['', 5000, 9999999]])
  add(6, [['', 1, 99], ['', 100, 499], ['', 500, 9999999]])

  // Earnings of the assistants in all visits.
  for (const { ID: ServerRecordID, AidNurse1ID: UserID, DoctorID, Createtime } of clinic.visits.rows.filter(({ AidNurse1ID }) => AidNurse1ID)) {
    // Visits alternate between two performances: an even number takes the first row, an odd one
    // the second, so at least two must exist.
    const { ID: PerformanceID, PerformanceValue } = clinic.performances.rows[ServerRecordID % 2]!
    clinic.assistantPerformances.add({ ServerRecordID, UserID, DoctorID, PerformanceID, PerformanceValue, PointsFee: PerformanceValue, CreateUser: UserID, Createtime })
  }
}
