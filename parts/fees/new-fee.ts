import type { Params } from '../../core/catalogue'
import { looseEq } from '../../core/lists'
import { usePage } from '../../core/page'
import type { FeeSheet } from '../../records/fee'
import { useSaves } from '../../ui/documents'

/** What tells a new sheet from the guest's others. */
const tells = ['FeeSheetType', 'ServerRecordID', 'PreferID', 'DoctorID', 'Createtime', 'PayIO', 'LeftMoneySheetID', 'ReturnMoneySheetID'] as const

/** Makes a guest's fee sheet, once. One whose number never arrived is looked for among those that nothing was charged on yet. */
export function useNewFee() {
  const { request } = usePage()
  let sent: Params = {}
  let made: FeeSheet | undefined

  const { saving, save } = useSaves(async () => {
    const { data } = await request('FeeList', { DefaultFlag0: 1, PatientID: sent.PatientID, page: 1, rows: 10 })
    const isNew = ({ PayFlag, TotalFee }: FeeSheet) => !PayFlag && (sent.IsPayLeftMoney || !Number(TotalFee))
    made = data.items?.find((sheet) => isNew(sheet) && tells.every((name) => sent[name] === undefined || looseEq(sheet[name], sent[name])))
  })

  return {
    saving,
    /** Answers the sheet's ID. */
    async make(params: Params, PatientID: unknown): Promise<number> {
      sent = { ...params, PatientID }
      const reply = await save('FeeNew', params, () => Boolean(made))
      return Number(reply?.ID ?? made!.ID)
    },
  }
}
