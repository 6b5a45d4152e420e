/*
 * Builds the parameters with which a journey can open a page of the app directly. `extrasFor`
 * takes an address and the demo clinic and merges two tables: `ofRecord` leads to the ID of a
 * record, `extrasOf` gives the other values. Functions in both tables run only when their page is
 * asked for, so they see the clinic as it is at that moment, and some add rows to it. Several
 * entries name a fixed ID such as 1 or 2 without checking that the record exists.
 */
import { memberFilters } from '../../config/otherlogics/member-filters'
import type { PageAddress } from '../../core/page-types'
import { sheetState } from '../../records/fee'
import type { Stamps } from '../../records/fields'
import { rightRecords } from '../../records/right-groups'
import type { Clinic, TableName } from '../../demo/clinic'

/**
 * The types below sort the addresses by what their extras demand. A page is in `Needing` if an
 * object without properties wouldn't satisfy its extras; the `never` of the others vanishes from
 * the union. It is in `OfRecord` if `{ fliter: { ID } }` alone is enough. `ofRecord` must then
 * list each `OfRecord` page, and `extrasOf` each remaining one that isn't `General`. For example,
 * extras of `{ fliter: { ID: number }, sheet: object }` need an entry in `extrasOf`, because the
 * ID alone leaves `sheet` out.
 */
type ExtrasOf<Address extends PageAddress> = AppPages[Address]['extras']
/** Pages that need parameters. */
type Needing = { [Address in PageAddress]: Record<string, never> extends ExtrasOf<Address> ? never : Address }[PageAddress]
/** Pages for a single record. */
type OfRecord = { [Address in Needing]: { fliter: { ID: number } } extends ExtrasOf<Address> ? Address : never }[Needing]
/** Pages for the screens in config/. */
type General = { [Address in Needing]: ExtrasOf<Address> extends { screen: string } | { screen?: undefined } ? Address : never }[Needing]

/** The first record of a table, or a new one. `of`: the fields that connect it with its owner. */
export function first(clinic: Clinic, name: TableName, of: object = {}) {
  // The tables have different row types, so a field name from `of` can't index them all. With this
  // cast a misspelt field passes the compiler, matches no row and leads to a new record.
  const rows = clinic[name].rows as readonly (Stamps & Record<string, unknown>)[]
  // A row must match each field of `of` strictly, so 1 doesn't match '1'. With an empty `of` the
  // test holds for the first row there is. If nothing matches, a record is added for patient 1,
  // unless `of` names another: `{ PatientID: 3 }` searches for patient 3 and otherwise adds a
  // record with `PatientID` 3.
  return rows.find((row) => Object.entries(of).every(([field, value]) => row[field] === value)) ?? clinic[name].add({ PatientID: 1, ...of } as object)
}

/** Adds a fee sheet with an item. */
function sheet({ fees, feeItems }: Clinic, fields: Partial<Clinic['fees']['rows'][number]>) {
  // Unlike `first`, this adds a sheet on each call and never reuses one, because the pages that
  // use it need a particular state that existing sheets may not have. `fields` comes last so that
  // it overrides the defaults: `{ PayIO: 1 }` keeps the amounts of 100 and adds the flag.
  const made = fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, TotalFee: 100, PayMoney: 100, ...fields })
  // The sheet has to be added first, since the item refers to its ID. One unit at 100 gives 100,
  // which equals the sheet's default total. A caller that overrides `TotalFee` would have to adapt
  // the item too, as it stays at 100.
  feeItems.add({ FeeID: made.ID, FeeItemID: 1, FeeItem: '树脂充填', UnitPrice: 100, Num: 1, TotalFee: 100 })
  return made
}

/** The record for each of these pages: the first one of a table, or a new one. */
export const ofRecord: { readonly [Address in OfRecord]: TableName | ((clinic: Clinic) => { ID: number }) } = {
  'app/defaultlogics/FeeDetail_info': 'feeItems',
  'app/defaultlogics/FeePayType': (clinic) => sheet(clinic, { PayFlag: sheetState.paying, Checker: 1 }),
  'app/defaultlogics/FeePay_Make': (clinic) => sheet(clinic, { IsPayLeftMoney: 1 }),
  'app/defaultlogics/FeePay_Return': (clinic) => sheet(clinic, { PayIO: 1 }),
  'app/defaultlogics/FeePay_Return_addDetail': (clinic) => sheet(clinic, { PayIO: 1, ReturnMoneySheetID: 1 }),
  'app/defaultlogics/FeePay_over': (clinic) => sheet(clinic, { PayFlag: sheetState.settled }),
  'app/defaultlogics/FeePrefer_info': (clinic) => sheet(clinic, { FeeSheetType: 2, PreferID: 1 }),
  'app/defaultlogics/HealthPlan': 'carePlans',
  'app/defaultlogics/OutmadeDetail_info': 'labOrderItems',
  'app/defaultlogics/Outmade_Info': 'labOrders',
  'app/defaultlogics/PatientInfo': 'patients',
  'app/defaultlogics/Patient_InformedConsentForm': 'consents',
  'app/defaultlogics/Patient_and_Customer': 'patients',
  'app/defaultlogics/Patient_caseInfo': 'patients',
  'app/defaultlogics/PayFee_info': 'fees',
  'app/defaultlogics/ReturnRecordBack_info': 'followUps',
  'app/defaultlogics/ReturnRecord_Info': 'followUps',
  'app/defaultlogics/ServiceRecord_Info': 'visits',
  'app/defaultlogics/bindingMe': 'patients',
  'app/defaultlogics/note_registerInfo': 'patientTips',
  'app/defaultlogics/predatepInfo': 'appointments',
  'app/defaultlogics/predatep_edit': 'appointments',
  'app/defaultlogics/regRecord_info': 'registrations',
  'app/defaultlogics/toothcheck': 'visitDetails',
  'app/otherlogics/Customer_info': 'members',
  'app/otherlogics/Customer_refund': 'members',
  'app/otherlogics/InStorage_info': 'receipts',
  'app/otherlogics/OutStorageDetail_info': 'issueLines',
  'app/otherlogics/OutStorage_Stock': 'issues',
  'app/otherlogics/OutStorage_info': 'issues',
  'app/otherlogics/PreferTypeInfo': 'cardTypes',
  'app/otherlogics/PrepaySale_info': 'prepaySales',
  'app/otherlogics/Purchaseinfo_buy': 'purchases',
  'app/otherlogics/Storage_invalid_waring_info': 'receipts',
  'app/otherlogics/Sterlize_edit': 'sterilisationTasks',
  'app/otherlogics/Sterlize_info': 'sterilisationTasks',
  'app/otherlogics/Stocksetting': 'stocks',
  'app/otherlogics/StopWork_info': 'leaves',
  'app/otherlogics/preferDetail': 'cards',
  'app/otherlogics/preferInfo': 'cards',
  'app/otherlogics/prefer_returnCard': 'cards',
  'app/setting/examineSetting': 'users',
  'app/setting/user_message': 'users',
}

/**
 * Four statistics pages share this range, one of them under the name `StartEndDate`. It is fixed
 * instead of counted from today, so the parameters are the same on every run.
 */
const period = '2020-01-01 - 2050-12-31'
/**
 * Patient 1 in the form that pages expect from a patient selection, with `PatientID` beside the
 * fields of the row. The row is looked up on each call, so changes made to the clinic beforehand
 * are included. If patient 1 is missing, spreading undefined adds nothing and `{ PatientID: 1 }`
 * remains.
 */
const guest = ({ patients }: Clinic) => ({ PatientID: 1, ...patients.find(1)! })

/** The parameters of the other pages. */
const extrasOf: { readonly [Address in Exclude<Needing, OfRecord | General>]: (clinic: Clinic) => ExtrasOf<Address> }
  & { readonly [Address in PageAddress]?: (clinic: Clinic) => Partial<ExtrasOf<Address>> } = {
    'app/chat/chatting': () => ({ visitorid: 'wx-zhang', name: '张伟' }),
    'app/commless/comm_check': () => ({ Action: 'objects' }),
    'app/commless/modify_edit': () => ({ ParamName: 'Note', ParamValue: '怕冷', label: '备注' }),
    'app/common/comm_filters': () => ({ fliterOption: { itemlist: memberFilters } }),
    'app/common/comm_cancel': () => ({ document: 'InStorage', ID: 1 }),
    'app/defaultlogics/FeePay_Statistics': (clinic) => ({ fliter: { PatientID: 1 }, PatientselectInfo: guest(clinic) }),
    'app/defaultlogics/FeePrefer_check': (clinic) => ({ defaults: { FeeSheetType: 2 }, PatientNote: guest(clinic) }),
    'app/defaultlogics/HealthPlan_Info': () => ({ fliter: { HealthPlanID: 1 } }),
    'app/defaultlogics/HealthPlancarry_Info': () => ({ fliter: { HealthPlanID: 1, HealthPlanInformID: 1 } }),
    'app/defaultlogics/HealthPlantask_add': () => ({ fliter: { HealthPlanID: 1, HealthPlanInformID: 1 } }),
    'app/defaultlogics/ImageAndDoc': ({ archiveFiles }) => ({ PatientID: archiveFiles.rows[0]!.PatientID }),
    'app/defaultlogics/ImageAndDocInfo': ({ archiveFiles: { rows: [file] } }) => ({ Action: 'info', fliter: { PatientID: file!.PatientID, FileID: file!.ID } }),
    'app/defaultlogics/OutmadeInfo_Set': () => ({ fliter: { ID: 1 }, step: 'OutmadePay_edit' }),
    'app/defaultlogics/Outmade_image': () => ({ Action: 'info', fliter: { FileID: 1 } }),
    'app/defaultlogics/PatientBind_Customer': (clinic) => ({ fliter: { ID: 1 }, PatientObj: guest(clinic) }),
    'app/defaultlogics/Patient_all_infoList': (clinic) => ({ fliter: { ID: 1 }, PatientNote: guest(clinic) }),
    'app/defaultlogics/PayFee_add': (clinic) => ({ defaults: { FeeSheetType: 0 }, PatientNote: guest(clinic) }),
    'app/defaultlogics/PayFee_edit': (clinic) => ({ fliter: { ID: 1 }, sheet: clinic.fees.find(1)! }),
    'app/defaultlogics/ReturnRecord_add': () => ({ fliter: { PatientID: 1 } }),
    'app/defaultlogics/ServiceCase_mould_fill': ({ templateRows }) => ({ Action: 'edit', ID: templateRows.rows.find(({ Type }) => Type)!.ID }),
    'app/defaultlogics/ServiceList_check': () => ({ fliter: { PatientID: 1 }, RecordTime: -1 }),
    'app/defaultlogics/ServiceRecord_add': () => ({ fliter: { PatientID: 1 } }),
    'app/defaultlogics/comm_serviceselect': () => ({ fliter: { ID: 1 }, FeeSheetType: 0 }),
    'app/defaultlogics/compages/predate/select_times_range': () => ({ fliter: { DoctorID: 2 } }),
    'app/defaultlogics/note_registerAdd': () => ({ fliter: { PatientID: 1 } }),
    'app/defaultlogics/otherPay': (clinic) => ({ sheet: 1, Action: 'prepaid', most: 100, Money: 0, PayTypeNote: '', CustomerID: 1, guest: guest(clinic) }),
    'app/defaultlogics/regRecordAdd2': (clinic) => ({ PatientselectInfo: guest(clinic), defaults: { RegisterDoctorID: 2, RegisterDoctor_Name: '林晓雯' } }),
    'app/mode-text/form': ({ patients }) => (patients.find(222) ?? patients.add({ ID: 222, PatientName: '宋词' }), {}),
    'app/defaultlogics/toothcheck': () => ({ isedit: true }),
    'app/mainframe/home_page': () => ({ Action: 'workstations' }),
    'app/mainframe/my_list': () => ({ Action: 'Predate' }),
    'app/nologin': () => ({ UserName: '陈思远', alertText: '您没有排班', Action: 'JobSche' }),
    'app/otherlogics/CustomerBind_Patient': ({ members }) => ({ member: members.find(1)! }),
    'app/otherlogics/CustomerFee_List': ({ members }) => ({ member: members.find(1)! }),
    'app/otherlogics/Customer_Patient': ({ members }) => ({ member: members.find(1)! }),
    'app/otherlogics/JobSchedu_set': () => ({ fliter: { UserID: 2, UserID_Name: '林晓雯', WeekNo: 1, WeekNo_Name: '周一' } }),
    'app/otherlogics/MassageType_model': () => ({ fliter: { ID: 1 }, Content: '预约提醒' }),
    'app/otherlogics/MessageSub_model': () => ({ fliter: { ID: 1 }, Content: '预约提醒', ParentID: 1 }),
    'app/otherlogics/Message_phoneList': () => ({ phoneFliter: { fliters: { MobileType: 0 }, flitersMsg_List: ['到店客人'] } }),
    'app/otherlogics/PreferAndPrepayTo': () => ({ pagetype: 'Prefer', fliter: { ID: 1 } }),
    'app/otherlogics/SterlizeRecord': () => ({ SterlizeID: 1 }),
    'app/otherlogics/cancel': ({ prepaySales }) => ({ movement: prepaySales.find(1)! }),
    'app/otherlogics/messageAdd_content': () => ({ fliter: { ID: 1 }, Action: 'type' }),
    'app/otherlogics/message_content': () => ({ fliter: { dataitem: { SendTime: '2026-03-04 10:00:00', Detail: '您好' } } }),
    'app/print/receipt': () => ({ receipt: 'fee', fliter: { ID: 1 } }),
    'app/reglogin/regStep2': () => ({ Mobile: '13900000088', CheckToken: 'x' }),
    'app/setting/FeeCommission': () => ({ pagetitle: '收费项目提成', paramName: 'ServiceFeeCommission' }),
    'app/setting/Schedule': () => ({ fliter: { OrgID: 1 } }),
    'app/setting/Thesauru': () => ({ fliter: { ID: 1 }, FlowLevel: 0, CaseFlow: '主诉' }),
    'app/setting/UserRoleList': () => ({ fliter: { UserName: '李明轩', UserID: 3, OrgID: 1 }, group: { OperationName: '设置', rights: rightRecords.slice(0, 3) } }),
    'app/setting/examine': () => ({ fliter: { ID: 7 }, isEdit: true }),
    'app/statistics/AchievementStatics_detail': () => ({ staff: { UserID: 2, children1: [{ IdField: 'DoctorID' }], children2: [{}], children3: [{}] }, type: 0, typeName: '', period }),
    'app/statistics/ItemFeeStatics_detail': () => ({ item: { FeeType: 1, children: [{ FeeItemID: 1 }] }, period, titlenav: ['按项目统计'] }),
    'app/statistics/NursePerformanceStatics_detail': () => ({ assistant: { UserID: 4, children: [{ PerformanceID: 1 }] }, period }),
    'app/statistics/RelatedFee_info': ({ statisticsKeys }) => ({
      fliter: { RelatedFeeStaticsChoice: 4, StaticsKeyID: statisticsKeys.rows.find(({ StaticsKeysType }) => StaticsKeysType === 6)!.ID, StartEndDate: period },
      titlenav: ['客人欠款统计'],
    }),
    'app/statistics/comm_filters': () => ({ fliterOption: { title: '查询', itemlist: memberFilters } }),
    'app/video/PlusVideoPlayer': () => ({ videoData: { label: 'clip.mp4', FileShowUrl: '/oss/videotmp/anhe/1.mp4' } }),
    'app/weixinQR/weixinQR': (clinic) => ({ patientInfo: guest(clinic) }),
  }

/** The parameters of a page. Pages that need some but aren't described above cause a type error here. */
export function extrasFor(url: string, clinic: Clinic): object {
  // `url` is any string, so the cast makes the lookup possibly undefined. That is the normal case
  // for pages listed only in `extrasOf` and for those without parameters.
  const source = (ofRecord as Partial<Record<string, TableName | ((clinic: Clinic) => { ID: number })>>)[url]
  // A table name gives its first row, or a new one if the table is empty. A function makes its own
  // record, so it must run just once here: a second call would add another sheet. Without a
  // source, `record` stays undefined.
  const record = typeof source === 'string' ? first(clinic, source) : source?.(clinic)
  // Spreading an undefined part adds nothing, so an address in neither table gives `{}`. For
  // `toothcheck`, which is in both, a record with ID 5 gives `{ fliter: { ID: 5 }, isedit: true
  // }`. The merge is shallow and `extrasOf` comes last: a `fliter` there would replace the one
  // with the ID, not extend it. Entries that read a property of a row they searched for, such as
  // `ImageAndDoc`, throw if the clinic has no such row.
  return { ...record && { fliter: { ID: record.ID } }, ...(extrasOf as Partial<Record<string, (clinic: Clinic) => object>>)[url]?.(clinic) }
}
