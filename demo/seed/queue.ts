/*
 * Registers six guests for today and passes each registration to chargeRegistration.
 */
import { callState } from '../../records/registration'
import type { Clinic } from '../clinic'
import { day } from '../clock'
import { chargeRegistration } from '../registration-fee'

const { waiting, arrived, passed, done } = callState

/** Today's registrations: guest, technician and state. */
const queue = [[1, 2, done], [2, 3, passed], [14, 2, arrived], [15, 3, waiting], [16, 2, waiting], [17, 2, waiting]] as const

/**
 * Needs the price list, as the service is found by name. The position gives the register number,
 * and the fifth guest, patient 16, is the one with an appointment; for the others the spread adds
 * nothing.
 */
export function seedQueue(clinic: Clinic): void {
  queue.forEach(([PatientID, RegisterDoctorID, CallFlag], at) => chargeRegistration(clinic, clinic.registrations.add({
    RegisterNo: at + 1, PatientID, RegisterDoctorID, CallFlag, DepartmentID: 1, RecordType: 1, RegisterFee: 10, CreateUser: 5,
    ServiceID: clinic.services.rows.find(({ ServiceName }) => ServiceName === '普通号')!.ID,
    ...(at === 4 && { IsPredated: 1, PredateTime: `${day(clinic.now())} 10:30-11:00` }),
  })))
}
