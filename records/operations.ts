import type { OperationName } from '../core/catalogue'
import { appointment } from './appointment'
import { card, cardType, member, prepaySale, prepayType } from './cards'
import { carePlan, careTask } from './care-plan'
import type { CaseTemplate, TemplateGroup } from './case-template'
import {
  accountEntry, accountType, statisticsKey, sterilisationMethod, sterilisationObject, sterilisationRecord, sterilisationTask, taskExecutor, taskObject,
} from './clinic-work'
import { archiveFile, consent, consentTemplate } from './documents'
import { dutyRow, leave, shift } from './duty'
import { fee, feeItem, feePayment } from './fee'
import type { Offer } from './fee-items'
import { followUp } from './follow-up'
import { labOrder, labOrderItem } from './lab'
import { message, messageTemplate } from './messages'
import { businessSetting, messageAccount, organisation, printSetup, workstation } from './organisation'
import { dentureLab, manufacturer, platform, supplier } from './partners'
import { patient, patientTip } from './patient'
import { caseFlow, phrase } from './phrases'
import { registration } from './registration'
import { department, performance, service, serviceType } from './services'
import { issue, issueLine, product, productType, purchase, purchaseLine, receipt, stock } from './stock'
import { role, user, userDepartment } from './user'
import { visit, visitDetail } from './visit'

/**
 * What each operation is about, by the start of its name: `PatientList`, `PatientInfo`, `PatientNew`, … deal with a
 * `patient`. A list whose name ends in another way stands here by its whole name.
 */
export const records = {
  Org: organisation,
  Setting: businessSetting,
  PrintSetup: printSetup,
  MessageSetting: messageAccount,
  Workstation: workstation,
  User: user,
  UserDepartment: userDepartment,
  Role: role,
  JobSchedulingUnit: shift,
  JobSchedulingStuff: dutyRow,
  StopWork: leave,

  Patient: patient,
  RelatePatient: patient,
  CustomerPatient: patient,
  PatientTips: patientTip,
  PatientALLRecordsInfo: visit,
  Predatep: appointment,
  RegisterRecord: registration,
  ServiceRecord: visit,
  ServiceRecordDetail: visitDetail,
  ServiceRecordImage: archiveFile,
  ReturnRecord: followUp,
  HealthPlan: carePlan,
  HealthPlanInform: careTask,
  Outmade: labOrder,
  OutmadeDetail: labOrderItem,
  treatementagreetemple: consentTemplate,
  patientagreefortreatement: consent,

  Department: department,
  ServiceType: serviceType,
  Service: service,
  Performance: performance,
  Fee: fee,
  FeeListOfLeftMoney: fee,
  FeeDetail: feeItem,
  FeePay: feePayment,
  Customer: member,
  PrepayType: prepayType,
  PrepaySale: prepaySale,
  Prefertype: cardType,
  Prefer: card,

  ProductType: productType,
  Product: product,
  Stock: stock,
  InStorage: receipt,
  OutStorage: issue,
  OutStorageDetail: issueLine,
  Purchase: purchase,
  PurchaseDetail: purchaseLine,

  CaseFlow: caseFlow,
  Thesaurus: phrase,
  MessageRecord: message,
  MessageTaple: messageTemplate,
  FinishedFactory: dentureLab,
  Provider: supplier,
  Manufactor: manufacturer,
  CoPlatform: platform,

  SterilizeMethod: sterilisationMethod,
  SterilizeObject: sterilisationObject,
  SterilizeManage: sterilisationTask,
  SterilizeManageObject: taskObject,
  SterilizeExcutor: taskExecutor,
  SterlizeRecord: sterilisationRecord,
  KeepAccountsType: accountType,
  KeepAccounts: accountEntry,
  StaticsKeys: statisticsKey,
}

/** What operations take beside the fields of their record. Lists also take a page, an order and a `KeyWord`. */
export const parameters = {
  Login: ['LoginName', 'PasswordSalt'],
  LoginScan: ['Code', 'Type'],
  GetMessageCheck: ['Mobile'],
  ModifyPwdMsgCheck: ['Mobile'],
  ModifyPwd: ['UserIdOrMobile', 'CheckCode', 'PasswordSalt'],
  Regist_App1: ['Mobile', 'CheckCode'],
  Regist_App2: ['LoginName', 'UserName', 'PasswordSalt', 'LoginNote', 'Mobile', 'CheckToken', 'OrgID'],
  BindingPhone: ['Mobile', 'CheckCode', 'LoginName', 'PasswordSalt'],

  GetDictionary: ['Type'],
  GetTreeList: ['TreeType'],
  GetAuthLAll: [],
  HomePageStatics: [],
  AppSetupInfo: [],
  AppSetupUpdate: ['AppName', 'PersonalizedSystemName'],
  MessageSettingUpdate: ['msgSign'],
  OrgList: ['UserID'],

  UserList: ['NameMobile'],
  UserNew: ['HasMobile'],
  UserRoleList: ['UserID', 'OrgID', 'RoleID'],
  UserRoleUpdate: ['UserID', 'OrgID', 'DetailList'],
  UserOperationList: ['UserID', 'OrgID', 'OperationID', 'OperationCode', 'AppFlag'],
  UserOperationUpdate: ['UserID', 'OrgID', 'DetailListAdd', 'DetailListDec'],
  RoleOperationList: ['RoleID'],
  RoleOperationUpdate: ['RoleID', 'DetailList'],
  JobSchedulingStuffList: ['WorkDay'],
  StopWorkList: ['DefaultFlag', 'StartToEndDate'],

  PatientList: [
    'BirthdayFlag', 'QueryFlag', 'NameWords', 'AddressWords', 'NoteQuery', 'BirthdayWords', 'PatientSourceFlag', 'CardTypeFlag', 'SexFlag', 'AgeStartEnd',
  ],
  PatientMerge: ['newpatientid', 'oldpatientid'],
  PredatepList: ['TimeCheckFlag'],
  RegisterRecordList: ['defaultregisterdate'],
  RegisterCall: ['RegisterRecordID', 'RegisterDoctorID'],
  RegisterStatusList: ['tag'],
  PredatepNew: ['PatientName'],
  PatientNew: ['IsCheckRepeat'],
  RelatePatientList: ['CreateTime', 'RelateHeadUserFlag'],
  ServiceRecordDetailNew: ['CopyToDiagnoseFlag', 'CopyToPlanFlag', 'CopyToTreatmentFlag'],
  ServiceRecordDetailUpdate: ['CopyToDiagnoseFlag', 'CopyToPlanFlag', 'CopyToTreatmentFlag'],
  ThesaurusSampleNew: ['DepartmentID', 'NameOrDetail', 'SampleDetail'],
  ThesaurusSampleUpdate: ['SampleDetail1', 'SampleDetail2'],
  SampleToServiceRecord: ['ServerRecordID', 'ChildFlag', 'TopRight', 'TopLeft', 'BottomRight', 'BottomLeft', 'ThesaurusSample1', 'ThesaurusSample2'],
  ServiceList: ['DepartmentID'],
  CustomerNew: ['PatientID', 'Sex'],
  CustomerBindNew: ['PatientID', 'CustomerID', 'BindDirection'],
  CustomerValidate: ['ID', 'ValidCode'],
  CustomerList: ['QueryType', 'MinPoints', 'MaxPoints', 'MinMoney', 'MaxMoney', 'PreferTypeID'],
  CustomerMessage: [
    'MessageDetail', 'MessageSendTime', 'QueryType', 'CustomSource', 'PrepayType', 'MinPoints', 'MaxPoints', 'MinMoney', 'MaxMoney', 'PreferTypeID',
  ],
  PrepaySaleNew: ['Discount'],
  PreferList: ['CanUseFlag'],

  FeeList: ['DefaultFlag0', 'DefaultFlag2', 'StartEndPayTime', 'CheckerChoice', 'CustomerID', 'CustomerFlag', 'UsePointsFlag', 'PrepayFlag'],
  FeeListOfLeftMoney: ['LeftMoneyFlag', 'CustomerID'],
  FeeUpdate: ['PayDirection', 'PayTypeJSON', 'FeeDiscountFlag'],
  FeeDetailList: ['StartEndPayTime', 'PayTime', 'DoctorID', 'PayIO', 'StaticsFlag'],
  FeeDetailNew: ['ItemJSON'],
  FeeItemList: ['FeeID'],

  ProductQRCodeList: ['QRCodeKK'],
  StockInfo: ['QRCodeKK'],
  OutStorageNew: ['OutStorageDetail'],
  OutStorageUpdate: ['OutStorageDetail'],
  SterilizeManageNew: ['SterlizeObject', 'SterlizeExcutor'],
  SterilizeManageUpdate: ['SterlizeObject', 'SterlizeExcutor'],
  delOssFile: ['file'],
} as const satisfies Partial<Record<OperationName, readonly string[]>>

/** Members that the server adds to a record when it is read. */
export interface Added {
  Setting: { QueryOtherOrgPtnFlag: number }
  Patient: { PatientID: number; CustomerMobile: string; TotalPayMoney: number; LeftMoney: number; FirstDoctorName: string; RecommendUserName: string; RecommendPlatformName: string }
  Predatep: { PredateDurationName: string; /** What the guest owes. */ LeftMoney: number }
  ServiceRecord: { /** What the guest owes. */ LeftMoney: number; Negotiator_Name: string }
  PatientALLRecordsInfo: { Referral_Name: string; Negotiator_Name: string }
  MessageRecord: { SendPerson: string; PatientNameObj: string }
  JobSchedulingUnit: { ScheduleName: string }
  Fee: {
    CustomerID: number
    /** What the guest owes on all his sheets; in lists. */
    PatientLeftMoney: number
    /** What his balance and points pay of a sheet at the cashier's, and the sum of it. */
    PayTypeRows: { PayType: number; Money: number; Points: number }[]
    TotalFeeForPrepayPoints: number
  }
  Customer: { ScoreRatioFlag: number; ScoreRatio: number }
  JobSchedulingStuff: { WorkMsg: string }
  /** The way of paying comes as its name. */
  PrepaySale: { PayType: string; PayTypeID: number }
  Prefer: { PayTypeName: string; PreferName: string }
  RegisterRecord: { DepartmentName: string; RegisterDoctorName: string; PayType_Name: string }
  OutStorageDetail: { ProductName: string; style: string; SaleUnit: string }
  PurchaseDetail: { style: string; saleunit: string }
}

/** Members that lists give in another form than the record: a name in place of a number. */
export interface Listed {
  Predatep: { OrgID: string; DepartmentID: string; PredateType: string }
  PatientTips: { OrgID: string; CreateUser: string }
  ReturnRecord: { OrgID: string; FeedbackState: string }
  Prefer: { OrgID: string; OrgID_ID: number }
  User: { Status: string; DepartmentID: string }
  StopWork: { User: string }
  InStorage: { CreateUser: string }
}

/** Members of another record that stand beside a reference to it. */
export const carried = {
  PatientID: ['PatientName', 'Sex', 'Mobile', 'Birthday', 'DocumentCode'],
  CustomerID: ['CustomerName', 'CustomerCode', 'Mobile'],
  ProductID: ['ProductName', 'ProductTypeID', 'Style', 'SaleUnit', 'SalePricePerSaleUnit', 'IsUsing'],
} as const

export interface Referred {
  PatientID: Pick<typeof patient, (typeof carried.PatientID)[number]> & { Sex_Name: string }
  CustomerID: Pick<typeof member, (typeof carried.CustomerID)[number]>
  ProductID: Pick<typeof product, (typeof carried.ProductID)[number]>
}

/** What the operations answer that neither list nor read a record. */
export interface Answers {
  AppSetupInfo: { PersonalizedSystemName: string; IsUseWeChat: number; WeChatOpenID: string; Register: number }
  Regist_App1: { CheckToken: string }
  GetTreeList: { items?: { ID: number; ParentID: number; Name: string }[] }
  /** The staff who hold a right. */
  UserOperationList: { items?: { ID: number; name: string }[] }
  ProductQRCodeList: { items?: { ID: number; ProductID: number; ProductID_Name: string }[] }
  /** What a sheet can be charged with, by groups. */
  FeeItemList: { items?: Offer }
  ThesaurusSampleList: { items?: TemplateGroup[] }
  ThesaurusSampleInfo: CaseTemplate
}
