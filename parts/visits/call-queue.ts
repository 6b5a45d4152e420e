import { computed, shallowRef, watch } from 'vue'
import { signedIn } from '../../core/user'
import { usePage } from '../../core/page'
import { stop, toast } from '../../platform/dialogs'
import type { RowOf } from '../../records/catalogue/shapes'
import { callQueue, type QueueTab } from '../../records/call-queue'
import { callState } from '../../records/registration'
import { useLoader } from '../../ui'
import { useCountdown } from '../../ui/countdown'
import { useSaves } from '../../ui/documents'

export type QueueNumber = RowOf<'RegisterRecordList'>

/**
 * The queue of one technician with its actions. `findTechnician` returns the technician before each request; undefined means
 * none. `onArrival` is called when a guest has arrived.
 */
export function useCallQueue(findTechnician: () => Promise<number | '' | undefined>, onArrival: (PatientID: number) => unknown = () => {}) {
  const { request } = usePage()
  const { CurrentOrgID: OrgID } = signedIn()

  const numbers = shallowRef<readonly QueueNumber[]>([])
  const queue = computed(() => callQueue(numbers.value))
  const tab = shallowRef<QueueTab>(callState.waiting)
  /** The waiting time after a call, which gives the guest time to come. */
  const countdown = useCountdown()
  let RegisterDoctorID: number | '' | undefined

  const loader = useLoader(async () => {
    const technician = await findTechnician()
    const asked = { RegisterDoctorID: technician, OrgID, sidx: 'RegisterNo', sord: '', page: '', rows: '' }
    numbers.value = technician === undefined ? [] : (await request('RegisterRecordList', asked)).data.items ?? []
    RegisterDoctorID = technician
  }, { always: true })
  watch(tab, () => void loader.load())

  const { save, makeSure } = useSaves(loader.load)
  /** Called at the tap. */
  const sameTurn = () => makeSure(() => [queue.value.current?.ID, queue.value.current?.CallFlag], '当前号刚刚有变化，请确认后再操作')

  /** Completes the current number and calls the next one. */
  async function advance(message: string, check?: () => Promise<unknown>) {
    const { ID } = queue.value.current ?? {}
    await save('RegisterCall', { RegisterRecordID: ID ?? '', OrgID, RegisterDoctorID }, () => queue.value.current?.ID !== ID, check)
    toast(message)
    await loader.load()
  }

  return {
    numbers,
    queue,
    tab,
    loader,
    /** The seconds until the next number can be called. */
    seconds: countdown.seconds,

    async call() {
      await sameTurn()()
      const { callFault } = queue.value
      if (callFault) stop(callFault)
      countdown.start(20)
      await advance('叫新号成功')
    },

    finish: () => advance('成功', sameTurn()),

    async confirmArrival() {
      const { ID, PatientID, IsPredated } = queue.value.current!
      const { arrived: CallFlag } = callState
      const hasArrived = () => numbers.value.some((one) => one.ID === ID && one.CallFlag === CallFlag)
      await save('RegisterRecordUpdate', { ID, OrgID, RegisterDoctorID, PatientID, CallFlag, IsPredated }, hasArrived, sameTurn())
      toast('到店成功')
      await loader.load().finally(() => onArrival(PatientID))
    },
  }
}

export type CallQueue = ReturnType<typeof useCallQueue>
