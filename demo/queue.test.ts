/*
 * Checks the queue of a doctor and the fee of a registration, against the records that the
 * requests change.
 */
import { expect, test } from 'vitest'
import { signInTo, testClinic } from './testing'

test("a call completes the guest who has arrived, and passes over one who hasn't", () => {
  const clinic = testClinic()
  const { ask, send } = signInTo(clinic, 'reception')
  const RegisterDoctorID = 13
  const register = (PatientID: number) => clinic.registrations.find(ask('RegisterRecordNew', { PatientID, RegisterDoctorID, RegisterTimeType: 2 }).ID)!
  const [late, here] = [register(8), register(9)]
  expect(here.RegisterNo).toBe(late.RegisterNo + 1)
  expect(ask('RegisterRecordInfo', { ID: late.ID }).data).toMatchObject({ RegisterTimeType_Name: '晚班', CallFlag_Name: '排号中' })

  const call = () => ask('RegisterCall', { RegisterDoctorID })
  call()
  // `CallFlag` goes from 0, waiting, to 1, called. The next call turns it into 3 if the guest
  // hasn't arrived, or from 2, arrived, into 4.
  expect([late.CallFlag, here.CallFlag]).toEqual([1, 0])
  call()
  expect([late.CallFlag, here.CallFlag]).toEqual([3, 1])
  ask('RegisterRecordUpdate', { ID: here.ID, CallFlag: 2 })
  call()
  expect(here.CallFlag).toBe(4)
  // Nobody is waiting any more, so the call is refused until `late` is put back to 0.
  expect(send('RegisterCall', { RegisterDoctorID }).code).toBe('002')
  ask('RegisterRecordUpdate', { ID: late.ID, CallFlag: 0 })
  call()
  expect(late.CallFlag).toBe(1)
})

test('a cancelled registration takes back its own fee, not the one of another branch at the same second', () => {
  const clinic = testClinic()
  // Branch 2 registers first, so its fee comes first in the table and would be taken by a search
  // for the guest and time alone.
  const [elsewhere, here] = [2, 1].map((OrgID) => signInTo(clinic, 'admin', OrgID).ask)
  const asked = { PatientID: 8, RegisterDoctorID: 2, RegisterFee: 10 }
  elsewhere!('RegisterRecordNew', asked)
  here!('RegisterRecordDelete', { ID: here!('RegisterRecordNew', asked).ID })
  expect(clinic.fees.rows.at(-1)).toMatchObject({ OrgID: 2, FeeSheetType: 3, PayMoney: 10 })
})
