import type { DictionaryName } from '../../config/form-types'
import type { OperationName, Params } from '../../core/catalogue'
import { holds } from '../../core/values'
import { usePage } from '../../core/page'
import { dictionaryItems } from '../../core/pickers'
import { currentSession } from '../../core/session'
import { pickItems } from '../../platform/pickers'
import type { PatientNote } from '../../records/patient-record'
import { useSaves } from '../../ui/documents'
import type { Entry } from '../../ui/entries'
import { askBeforeLoss } from '../../ui/leaving'
import { useSharedRecord } from '../../ui/shared-record'

/** What came of a call to a guest is noted in `form`, and what follows from it counts once. */
export function useGuestCall<Noted extends object>(form: Noted, fields: readonly Entry[], { read, beside }: {
  read: () => Promise<Noted>
  beside?: () => Promise<unknown>
}) {
  const { openFor } = usePage()
  const { loader, isChanged, settle, saved } = useSharedRecord(form, fields, { read, beside })
  askBeforeLoss(isChanged)
  const { save } = useSaves(read)

  return {
    loader,

    /** One of the dictionary's codes, with its text. */
    async choose(name: keyof Noted & string, title: string, list: DictionaryName) {
      const [chosen] = await pickItems(dictionaryItems(currentSession().dictionary, list), { title, chosen: form[name] }) ?? []
      if (chosen) Object.assign(form, { [name]: Number(chosen.value), [`${name}_Name`]: chosen.text })
    },

    /** Whoever then books or plans nothing after all comes back here, and ends the call in another way. */
    async save(operation: OperationName, toSend: () => Params, stored: () => object) {
      await settle()
      const sent = toSend()
      await save(operation, sent, () => holds(stored(), sent))
      saved()
    },

    /** True once the guest is booked. */
    book: (guest: PatientNote & { DoctorID: number; DoctorID_Name: string }, PredateStartTime: string) => {
      const { DoctorID, DoctorID_Name } = guest
      return openFor({ url: 'app/defaultlogics/Predatep_add', extras: { PatientNote: guest, DoctorNote: { DoctorID, DoctorID_Name }, PredateStartTime } })
    },
  }
}
