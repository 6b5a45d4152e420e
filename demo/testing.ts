import type { Step } from '../config/types'
import { catalogue, type OperationName } from '../records/catalogue'
import type { AnswerOf, ParamsOf } from '../records/catalogue/shapes'
import type { Clinic } from './clinic'
import { answer } from './clinic-server'
import { throwComplaints } from './known'
import type { Answer } from './operation'
import { seed } from './seed'

/** A form for a guest, with short texts and a long one. */
export const guestForm = {
  title: '客人',
  info_edit: true,
  getinfoApiname: 'PatientInfo',
  updateApiname: 'PatientUpdate',
  form_item: [
    { label: '姓名', field_value: 'PatientName', showtype: 'inputedit' },
    { label: '地址', field_value: 'Address', showtype: 'inputedit' },
    { label: '来源说明', field_value: 'SourceNote', showtype: 'inputedit' },
    { label: '备注', field_value: 'Note', showtype: 'textedit' },
  ],
} satisfies Step

export const testClinic = (): Clinic => seed(() => new Date('2026-03-04T10:00:00+08:00')).clinic

/** Sends requests to the clinic's server without a network, as a signed-in user. */
export function signInTo(clinic: Clinic, LoginName = 'admin', orgID = 1) {
  let token = ''
  function send<Name extends OperationName>(operation: Name, data?: ParamsOf<Name>): Answer {
    const params = Object.fromEntries(Object.entries(data ?? {}).map(([name, value]) => [name, String(value)]))
    const reply = answer(clinic, { operation, method: catalogue[operation].method, params, headers: token ? { token, currentorgid: String(orgID) } : {}, origin: '' })
    throwComplaints(clinic)
    return reply
  }
  function ask<Name extends OperationName>(operation: Name, data?: ParamsOf<Name>) {
    const reply = send(operation, data)
    if (reply.code !== '001') throw new Error(`${operation}: ${reply.msg}`)
    return reply as Answer & { data: AnswerOf<Name>; ID: number }
  }
  token = (ask('Login', { LoginName, PasswordSalt: '123456' }).data as { Token: string }).Token
  return { send, ask, token }
}

export type SignedIn = ReturnType<typeof signInTo>

/** A reproducible random generator: `roll(6)` returns 0 to 5. */
export function dice(): (sides: number) => number {
  let state = 20260304 * Number(process.env.SEED ?? 1) % 2147483647
  return (sides) => (state = (state * 48271) % 2147483647) % sides
}

/** How often a property is tried with random values. `SEED=12 npx vitest run saves` tries others. */
export const manyDays = { seed: Number(process.env.SEED ?? 1), numRuns: 80 }
