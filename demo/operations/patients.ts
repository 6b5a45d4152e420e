import { day } from '../clock'
import { entity, list } from '../entity'
import { Refusal, type Call, type Operations } from '../operation'

const general = entity('Patient', (clinic) => clinic.patients, {
  search: ['PatientName', 'Mobile', 'DocumentCode'],
  filters: { BirthdayFlag: (patient, _asked, { clinic }) => hasBirthday(patient.Birthday, clinic.now()) },
  view: ({ ID }, { clinic }) => {
    const fees = clinic.fees.rows.filter(({ PatientID, PayFlag }) => PatientID === ID && PayFlag === 3)
    const sum = (field: 'PayMoney' | 'LeftMoney') => Math.round(fees.reduce((total, fee) => total + fee[field] * 100, 0)) / 100
    return { PatientID: ID, EditFlag: 1, TotalPayMoney: sum('PayMoney'), LeftMoney: sum('LeftMoney') }
  },
  check(fields, _call, before) {
    // A masked number comes back from a form whose user may not see it.
    if (before && fields.Mobile?.includes('*')) fields.Mobile = before.Mobile
  },
  usedBy: [['fees', 'PatientID', '该客人已有收费记录，不能删除！'], ['visits', 'PatientID', '该客人已有到店记录，不能删除！']],
})

export function hasBirthday(birthday: string, today: Date): boolean {
  return birthday.slice(5, 10) === day(today).slice(5)
}

/** The next file number of the organisation, in the form that it has chosen. */
function nextDocumentCode({ clinic, orgID, params }: Call): string {
  const org = clinic.organisations.find(orgID)
  if (!org || org.DocumentCodeType === 3) return params.DocumentCode ?? ''
  const next = Number(org.CurrentDocumentCode) + 1
  org.CurrentDocumentCode = String(next)
  const date = day(clinic.now()).replaceAll('-', '')
  const form = [date + String(next).padStart(4, '0'), date.slice(0, 6) + String(next).padStart(4, '0'), String(next).padStart(org.DocumentCodeNum, '0')]
  return org.ExDocumentCode + form[org.DocumentCodeType]
}

export const patients: Operations = {
  ...general,
  PatientNew(call) {
    const { clinic, params } = call
    const same = clinic.patients.rows.filter(({ PatientName, Mobile }) => PatientName === params.PatientName || Mobile === params.Mobile)
    if (params.IsCheckRepeat === '1' && same.length) {
      return { code: '108', msg: '已存在相关客人', data: list({ ...call, params: {} }, same).data }
    }
    const code = nextDocumentCode(call)
    if (clinic.patients.rows.some(({ DocumentCode }) => code && DocumentCode === code)) throw new Refusal('该档案号已被使用！', '120')
    return general.PatientNew!({ ...call, params: { ...params, DocumentCode: code } })
  },

  ...entity('PatientTips', (clinic) => clinic.patientTips, {
    view: ({ OrgID }, { clinic }) => ({ OrgID_Name: clinic.organisations.find(OrgID)?.OrgName }),
  }),
}
