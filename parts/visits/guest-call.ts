import type { DictionaryName } from '../../config/form-types'
import type { Subject } from '../../core/own-storage'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { holds } from '../../lib/values'
import { dictionaryItems } from '../../lib/pickers'
import { confirm, stop } from '../../platform/dialogs'
import { pickItems } from '../../platform/pickers'
import type { OperationName, Params } from '../../records/catalogue'
import type { PatientNote } from '../../records/patient-record'
import { useSaves } from '../../ui/documents'
import type { Entry } from '../../ui/entries'
import { askBeforeLoss } from '../../ui/leaving'
import { useSharedRecord } from '../../ui/shared-record'

/** The result of a call to a guest, entered in `form`. Its follow-up actions are only carried out once. */
export function useGuestCall<Noted extends { FeedbackHandle: number }>(form: Noted, fields: readonly Entry[], { about, read, beside }: {
  about: Subject
  read: () => Promise<Noted>
  beside?: () => Promise<unknown>
}) {
  const { openFor, close } = usePage()
  const { loader, isChanged, merge, saved } = useSharedRecord(form, fields, { about, read, beside })
  /** The saved result requires an appointment or another call that doesn't exist yet. */
  let isUnfinished = false
  const mayLeave = () => confirm('后续的预约或回访还没有登记，确定要离开吗？', '操作提示', ['继续处理', '离开'], 'no')
  askBeforeLoss(isChanged, async () => {
    if (isChanged() || !isUnfinished || await mayLeave()) close()
  })
  const { save } = useSaves(read)

  return {
    loader,

    /** Selects a code from the dictionary. */
    async choose(name: keyof Noted & string, title: string, list: DictionaryName) {
      const [chosen] = await pickItems(dictionaryItems(currentSession().dictionary, list), { title, chosen: form[name] }) ?? []
      if (chosen) Object.assign(form, { [name]: chosen.value, [`${name}_Name`]: chosen.text })
    },

    /**
     * Saves the result with its follow-up action. If the user returns without the required appointment, they can select another
     * result.
     */
    async save(operation: OperationName, next: number | undefined, toSend: () => Params, stored: () => object) {
      const before = form.FeedbackHandle
      form.FeedbackHandle = next ?? before
      try {
        await merge()
        if (form.FeedbackHandle !== (next ?? before)) stop('已保留对方的处理结果')
        const sent = toSend()
        await save(operation, sent, () => holds(stored(), sent))
      } catch (error) {
        form.FeedbackHandle = before
        throw error
      }
      saved()
      isUnfinished = false
    },

    /** Opens the page for the follow-up action. */
    async follow<Done>(next: Promise<Done>): Promise<Done> {
      const done = await next
      isUnfinished = !done
      return done
    },

    /** Returns true if an appointment was made. */
    book(guest: PatientNote & { DoctorID: number; DoctorID_Name: string }, PredateStartTime: string) {
      const { DoctorID, DoctorID_Name } = guest
      return this.follow(openFor({ url: 'app/defaultlogics/Predatep_add', extras: { PatientNote: guest, DoctorNote: { DoctorID, DoctorID_Name }, PredateStartTime } }))
    },
  }
}
