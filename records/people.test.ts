/*
 * Checks that a person who is entered in several roles is reported with the labels of those roles
 * and the last of their fields.
 */
import { expect, test } from 'vitest'
import { samePerson } from './people'

const parts = [['技师', 'DoctorID'], ['辅助人员', 'Nurse1ID'], ['洽谈师', 'NegotiatorID']] as const

// 0 and '' mean an empty role, so two zeros aren't a conflict.
test.each([
  [{ DoctorID: 2, Nurse1ID: 4, NegotiatorID: 0 }, undefined],
  [{ DoctorID: 2, Nurse1ID: 0, NegotiatorID: 0 }, undefined],
  [{ DoctorID: 2, Nurse1ID: '', NegotiatorID: 2 }, { fault: '【技师】【洽谈师】不可为同一人，请修改！', field: 'NegotiatorID' }],
  [{ DoctorID: 2, Nurse1ID: 2, NegotiatorID: 2 }, { fault: '【技师】【辅助人员】【洽谈师】不可为同一人，请修改！', field: 'NegotiatorID' }],
])('the message for the employees %j is %j', (people, fault) => {
  expect(samePerson(parts, people)).toEqual(fault)
})
