import { initials } from '../lib/initials'
import { callState, type registration } from './registration'

type Place = Pick<typeof registration, 'CallFlag' | 'RegisterNo'>

const { waiting, called, arrived, passed, done } = callState

/** The tabs of the queue. The number that is being treated is above them. */
export const queueTabs = [
  { name: waiting, title: '待到店', states: [waiting, called] },
  { name: done, title: '已到店', states: [done] },
  { name: passed, title: '已过号', states: [passed] },
] as const satisfies readonly { name: number; title: string; states: readonly number[] }[]
export type QueueTab = (typeof queueTabs)[number]['name']

/** The state of a technician's queue: the current number and the available actions. */
export function callQueue<Numbered extends Place>(numbers: readonly Numbered[]) {
  const inState = (...states: readonly number[]) => numbers.filter(({ CallFlag }) => states.includes(CallFlag))
  const isWaitedFor = inState(waiting, called).length > 0
  const current = inState(called, arrived).at(0)
  return {
    current,
    isCalling: current?.CallFlag === called,
    listed: (tab: QueueTab) =>
      inState(...queueTabs.find(({ name }) => name === tab)!.states).sort((one, other) => one.RegisterNo - other.RegisterNo),
    offers: {
      arrival: inState(called).length > 0,
      call: isWaitedFor || !inState(arrived).length,
      finish: !isWaitedFor && inState(arrived).length > 0,
    },
    /** The reason why no number can be called. */
    callFault: current || inState(waiting).length ? undefined
      : !numbers.length ? '当前无挂号'
        : inState(passed).length ? '存在过号客人，请先恢复排号后再叫号' : '当前无未到店客人',
  }
}

export interface QueueTechnician {
  RegisterDoctorID: number
  RegisterDoctorName: string
}

/** The technicians with a queue, sorted by initials. */
export function queueTechnicians(rows: readonly QueueTechnician[]): QueueTechnician[] {
  const letter = ({ RegisterDoctorName }: QueueTechnician) => initials(RegisterDoctorName).charAt(0)
  return rows
    .filter((row, at) => rows.findIndex(({ RegisterDoctorID }) => RegisterDoctorID === row.RegisterDoctorID) === at && row.RegisterDoctorName)
    .sort((one, other) => (letter(one) < letter(other) ? -1 : letter(one) > letter(other) ? 1 : 0))
}
