import type { FormItem } from '../../config/form-types'
import { soldAt } from '../../config/otherlogics/sale-fields'
import type { Step } from '../../config/types'
import type { PickerListName } from '../../core/dictionary-lists'
import { samePerson, type Roles } from '../../records/people'
import type { visit } from '../../records/visit'

/** A visit with the names of its employees. */
export type VisitNote = { ID: number } & Partial<typeof visit> & { [Name in
  'DoctorID_Name' | 'DepartmentID_Name' | 'AidNurse1ID_Name' | 'AidNurse2ID_Name' | 'Negotiator_Name' | 'Referral_Name']?: string }

/** The employees of a visit in the fields of a fee sheet. */
export function visitStaff(note: VisitNote, FeeSheetType: number) {
  const { DoctorID_Name, DepartmentID_Name } = note
  return {
    DoctorID: note.DoctorID,
    DoctorID_Name: FeeSheetType === 1 || !DoctorID_Name || !DepartmentID_Name ? DoctorID_Name : `${DoctorID_Name}-${DepartmentID_Name}`,
    Nurse1ID: note.AidNurse1ID,
    Nurse1ID_Name: note.AidNurse1ID_Name,
    Nurse2ID: note.AidNurse2ID,
    NegotiatorID: note.NegotiatorID,
    NegotiatorID_Name: note.Negotiator_Name,
    ReferralID: note.ReferralID,
  }
}

interface Head {
  FeeSheetType: number
  PatientID?: number
  /** The employees of the charged visit. The form only shows them, and the time is the visit's. */
  staff?: ReturnType<typeof visitStaff>
  /** An existing sheet. Employees can be removed, and the creator stays the same. */
  isStored?: boolean
}

/** The form for a sheet's employees and time. */
export function headStep({ FeeSheetType, PatientID = 0, staff, isStored = false }: Head): Step {
  const kind = FeeSheetType
  const isSale = kind === 1 && !PatientID
  // Sheets without a visit offer all roles.
  const isOpen = kind === 1 || kind === 2
  const [technician, assistant] = isSale ? ['销售人员一', '销售人员二'] as const : ['技师', '辅助人员'] as const

  const person = (label: string, field: string, list: PickerListName): FormItem => ({
    label, field_value: field, field_text: `${field}_Name`, showtype: 'datapicker', dic_type: 'CustomDic', dic_name: isOpen ? 'GetUserList' : list,
  })
  /** Defaults only apply to new sheets. */
  const startsAt = (preset: Pick<FormItem, 'defaultvalue' | 'auth'>) => (isStored ? {} : preset)
  const haveNulldata = isStored ? 'asZero' : true
  const parts: Roles = isSale
    ? [[technician, 'DoctorID'], [assistant, 'Nurse1ID'], ['销售人员三', 'Nurse2ID']]
    : [[technician, 'DoctorID'], [isStored ? assistant : '辅助人员1', 'Nurse1ID'], ['洽谈师', 'NegotiatorID']]

  const items: FormItem[] = [
    { label: '收费类别', field_value: 'FeeSheetType', field_text: 'FeeSheetType_Name', showtype: 'justshow', isSubmit: kind > 0 || !isStored },
    { ...person(technician, 'DoctorID', 'GetUserOperation_Doctor'), checktype: ['require', 'noZero'], ...startsAt({ defaultvalue: 'userAuth', auth: 'Doctor' }) },
    { ...person(assistant, 'Nurse1ID', 'GetUserOperation_Nurse'), haveNulldata },
    ...(isOpen ? [] : [{ ...person('洽谈师', 'NegotiatorID', 'GetUserOperation_Talk'), haveNulldata } as const]),
    { label: '登记人', field_value: 'CreateUser', field_text: 'CreateUser_Name', showtype: 'justshow', isSubmit: !isStored, ...startsAt({ defaultvalue: 'Member' }) },
    { ...soldAt('登记时间'), ...startsAt({ defaultvalue: 'currentTimes' }) },
    { label: '备注', field_value: 'RegNote', showtype: 'textedit', group_no: 1 },
  ]
  const isShown = ({ field_value, field_text = '' }: FormItem) =>
    !staff || field_value === 'FeeSheetType' || field_value === 'RegNote' || Boolean(staff[field_text as keyof typeof staff])

  return {
    title: isStored ? '收费详情' : '收费登记',
    info_edit: true,
    getinfoApiname: 'FeeInfo',
    updateApiname: isStored ? 'FeeUpdate' : 'FeeNew',
    fault: (data) => samePerson(parts, data),
    form_item: items.filter(isShown),
  }
}
