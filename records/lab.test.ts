/*
 * Checks the rules for lab orders: the actions on offer, the employee who is recorded for a state
 * or payment, the limits of the amount, and the count of teeth. The cases build their records from
 * `labOrder` or small objects and pass today's date in, so the results don't depend on the clock.
 */
import { describe, expect, it, test } from 'vitest'
import { paymentFault, labOrder, labOrderOffers, nextAction, paymentSetter, stateSetter, unitsByTechnician } from './lab'

/**
 * User 5 registered the order, which matters for `remove`.
 */
const kept = { ID: 1, OrgID: 1, CreateUser: 5, Createtime: '2026-03-01 09:00:00' }
const today = '2026-03-31'
const viewer = (UserID: number, OutmadeFee = 1) => ({ user: { UserID }, rights: { OutmadeFee } })

// Each case has the fields that differ from a blank order, the viewer, the permitted actions and
// the next one. With 2 `CancelPayDays`, a change one day ago is still open and one two days ago
// isn't. `setState` counts from `Updatetime` and `pay` from `PayTime`, so an order paid yesterday
// can offer `pay` alone. A returned order has no such limit for its state.
test.each<[string, Partial<typeof labOrder>, ReturnType<typeof viewer>, string, string | undefined]>([
  ['new, for its technician', { DoctorID: 2 }, viewer(2), 'change remove setState pay', 'state'],
  ['new, for the user who registered it', {}, viewer(5), 'change remove setState pay', 'state'],
  ['new, for others', { DoctorID: 2 }, viewer(3), 'change setState pay', 'state'],
  ['new, for a user who may not pay it', { DoctorID: 2 }, viewer(3, 0), 'change setState', 'state'],
  ['at the lab', { DoctorID: 2, OutmadeState: 1 }, viewer(2), 'change setState pay', 'state'],
  ['fitted a day ago', { OutmadeState: 5, Updatetime: '2026-03-30 23:59:00' }, viewer(2), 'setState pay', 'payment'],
  ['fitted two days ago', { OutmadeState: 5, Updatetime: '2026-03-29 00:00:00' }, viewer(2), 'pay', 'payment'],
  ['fitted, for a user who may not pay it', { OutmadeState: 5, Updatetime: '2026-03-29 00:00:00' }, viewer(2, 0), '', undefined],
  ['paid a day ago', { OutmadeState: 5, IsPayToManufactor: 1, PayTime: '2026-03-30', Updatetime: '2026-03-01' }, viewer(2), 'pay', undefined],
  ['paid two days ago', { OutmadeState: 5, IsPayToManufactor: 1, PayTime: '2026-03-29', Updatetime: '2026-03-01' }, viewer(2), '', undefined],
  ['returned long ago', { OutmadeState: 6, Updatetime: '2026-01-01' }, viewer(2), 'setState pay', undefined],
])('a lab order (%s) offers $3', (_case, order, who, expected, next) => {
  const offers = labOrderOffers({ ...labOrder, ...kept, ...order }, who, { CancelPayDays: 2, today })
  expect(Object.entries(offers).filter(([, may]) => may).map(([name]) => name).join(' ')).toBe(expected)
  expect(nextAction({ ...labOrder, ...kept, ...order }, offers, true)).toBe(next)
  // An order without items needs its first item before anything else, as long as it can be
  // changed.
  expect(nextAction({ ...labOrder, ...kept, ...order }, offers, false)).toBe(offers.change ? 'item' : next)
})

describe('the employee for a state or payment', () => {
  const me = { UserID: 2, UserName: '林晓雯' }
  const sent = { OutmadeState: 1, StateUser: 5, StateUser_Name: '王丽娜' }
  const bill = { IsPayToManufactor: 1, OutmadeMoney: 600, PayTime: '2026-03-30', PayPerson: 5, PayPerson_Name: '王丽娜' }

  it('stays the same when a colleague adds a note', () => {
    // The form may send the state as text; "1" and 1 count as the same, so the colleague doesn't
    // replace user 5.
    expect(stateSetter(sent, { ...sent, OutmadeState: '1', OutmadeStateNote: '加急' }, me)).toEqual({ StateUser: 5, StateUser_Name: '王丽娜' })
    // The stored payment may include a time, which is cut off before the comparison with the day
    // in the form.
    const dated = { ...bill, PayTime: '2026-03-30 00:00:00' }
    for (const stored of [bill, dated]) {
      expect(paymentSetter(stored, { ...bill, OutmadeMoney: '600', PayNote: '现金' }, me)).toEqual({ PayPerson: 5, PayPerson_Name: '王丽娜' })
    }
  })
  it('is the user who changes it', () => {
    expect(stateSetter(sent, { ...sent, OutmadeState: '2' }, me)).toEqual({ StateUser: 2, StateUser_Name: '林晓雯' })
    for (const change of [{ OutmadeMoney: '650' }, { PayTime: '2026-03-31' }]) {
      expect(paymentSetter(bill, { ...bill, ...change }, me)).toEqual({ PayPerson: 2, PayPerson_Name: '林晓雯' })
    }
    // Nothing has changed here, but no employee is stored yet, so the current user is entered.
    expect(stateSetter({ OutmadeState: 0 }, { OutmadeState: 0 }, me)).toMatchObject({ StateUser: 2 })
  })
})

it("a new state doesn't keep the time of the earlier one", () => {
  const me = { UserID: 2, UserName: '林晓雯' }
  const tried = { OutmadeState: 3, StateTime: '2026-03-30 09:00:00' }
  // The entered time equals the stored one and so belongs to state 3; it is cleared for state 4.
  expect(stateSetter(tried, { ...tried, OutmadeState: 4 }, me)).toMatchObject({ StateTime: '' })
  // A time that the user has entered anew is left alone: the result has no `StateTime` that would
  // overwrite it.
  expect(stateSetter(tried, { OutmadeState: 4, StateTime: '2026-03-31 09:00:00' }, me)).not.toHaveProperty('StateTime')
  expect(stateSetter(tried, tried, me)).not.toHaveProperty('StateTime')
})

// An unpaid order may have no amount or 0, a paid one needs more than 0. Both end at 9999999 and
// allow two decimals. The pattern /整数，/ matches only the message for unpaid orders, because the
// other has （不含0） before the comma.
test.each([
  ['', 0, undefined], ['0', 0, undefined], ['12.5', 0, undefined], ['10000000', 0, /整数，/], ['1.234', 0, /整数，/],
  ['', 1, /不含0/], ['0.00', 1, /不含0/], ['10000000', 1, /不含0/], ['9999999', 1, undefined],
])('the message for the amount "%s" (paid: %i) is %s', (OutmadeMoney, IsPayToManufactor, fault) => {
  const message = paymentFault({ OutmadeMoney, IsPayToManufactor })
  if (fault) expect(message).toMatch(fault)
  else expect(message).toBeUndefined()
})

it('teeth are counted by technician, without technicians who have none', () => {
  const row = (DoctorID: number, ToothNum?: number) => ({ DoctorID, DoctorName: `D${DoctorID}`, ToothMadeDetail: '单冠', ToothNum })
  const groups = unitsByTechnician([row(2, 0), row(3, 2), row(2, 4), row(3, 1), row(3), row(5, 0)])
  // D3 comes first because the first row of D2 has no teeth and is skipped. Its total is 2 + 1 = 3
  // from two rows; the row without a number counts as 0 and isn't kept in `data`.
  expect(groups.map(({ DoctorName, total, data }) => [DoctorName, total, data.length])).toEqual([['D3', 3, 2], ['D2', 4, 1]])
})
