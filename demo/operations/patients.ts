/*
 * Adds to the general guest operations the numbering of files, a check for duplicates, merging,
 * and the lists built in patient-lists. A new guest first passes the optional duplicate check,
 * then gets a file number, and is then saved by the general operation. Numbering changes the
 * organisation's counter, so it runs only once the guest is really to be created.
 */
import { followersOf } from '../chat'
import { day } from '../clock'
import { entity, list } from '../entity'
import { inWords } from '../names'
import { Refusal, type Call, type Operations } from '../operation'
import { Table } from '../table'
import { allVisits, patientRules, relatedToday } from './patient-lists'

const general = entity('patients', patientRules)

/** The next free file number in the organisation's format. */
function nextDocumentCode(call: Call): string {
  const { clinic, orgID, params } = call
  const org = clinic.organisations.find(orgID)
  // With type 3 the number is taken from the request, and the counter isn't touched.
  if (!org || org.DocumentCodeType === 3) return params.DocumentCode ?? ''
  const next = Number(org.CurrentDocumentCode) + 1
  org.CurrentDocumentCode = String(next)
  const date = day(clinic.now()).replaceAll('-', '')
  // DocumentCodeType is the index into this list. With the counter moving from 41 to 42, type 0
  // gives the full date and 0042, type 1 gives year and month and 0042, and type 2 with
  // DocumentCodeNum 6 gives 000042.
  const form = [date + String(next).padStart(4, '0'), date.slice(0, 6) + String(next).padStart(4, '0'), String(next).padStart(org.DocumentCodeNum, '0')]
  const code = org.ExDocumentCode + form[org.DocumentCodeType]
  // The counter has already been advanced, so each repeated call tries the following number until
  // one is free.
  return clinic.patients.rows.some(({ DocumentCode }) => DocumentCode === code) ? nextDocumentCode(call) : code
}

export const operations: Operations = {
  ...general,
  RelatePatientList: relatedToday,
  PatientListByOpenID: ({ clinic, params }) => ({ data: { items: followersOf(clinic, params.OpenIDList) } }),
  PatientALLRecordsInfoList: allVisits,

  PatientNew(call) {
    const { clinic, params } = call
    const same = clinic.patients.rows.filter(({ PatientName, Mobile }) => PatientName === params.PatientName || Mobile === params.Mobile)
    // One shared field, name or mobile, is enough for a match. Nothing has been saved at this
    // point, so the same request without the flag can still create the guest.
    if (params.IsCheckRepeat === '1' && same.length) {
      return { code: '108', msg: '已存在相关客人', data: list({ ...call, params: {} }, same).data }
    }
    return general.PatientNew!({ ...call, params: { ...params, DocumentCode: nextDocumentCode(call) } })
  },

  /** Merges two records of one guest. All related records are moved to the one that stays. */
  PatientMerge({ clinic, params }) {
    const kept = clinic.patients.find(params.newpatientid)
    const gone = clinic.patients.find(params.oldpatientid)
    if (!kept || !gone) throw new Refusal('客人不存在或已被删除！')
    // Without this the guest would be removed at the end, along with the record meant to stay.
    if (kept === gone) throw new Refusal('不能与自己合并！')
    // Goes through all tables of the clinic, so a new table with a PatientID field is included
    // without a change here.
    for (const table of Object.values(clinic)) {
      if (!(table instanceof Table)) continue
      for (const row of table.rows) if ('PatientID' in row && row.PatientID === gone.ID) row.PatientID = kept.ID
    }
    // The account of the remaining record wins, and the other one's is used only if there is none.
    kept.CustomerID ||= gone.CustomerID
    clinic.patients.remove(gone.ID)
    return { msg: '合并成功!' }
  },

  ...entity('patientTips', {
    listed: (row, { clinic }) => ({ ...inWords(clinic, row, 'OrgID'), CreateUser: row.CreateUser_Name }),
  }),
}
