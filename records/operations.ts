import type { memberFields } from './cards'
import type { CaseTemplate, TemplateGroup } from './case-template'
import type { ItemOffer } from './fee-items'
import type { FigureColumn } from './figures'
import type { patient } from './patient'
import type { RightRecord } from './right-groups'
import type { Person } from './related-figures'
import type { Rights } from './rights'
import type { Today } from './statistics'
import type { ProductMoved } from './stock'
import type { GoodsSold, ProductIssued } from './stock-issue'
import type { Video } from './video'

/** For operations whose parameters aren't described yet. The demonstration clinic refuses them. */
const anything: readonly string[] = []
const undescribed = { reads: anything } as const

/** The period of statistics and its grouping. `DefaultFlag` 1: today. */
const inTime = ['DefaultFlag', 'TimeStaticsChoice', 'StartEndDate'] as const

/** The parameters of an operation. Operations that `reads` describes can be repeated automatically, others are sent once. */
export interface Described {
  reads?: readonly string[]
  changes?: readonly string[]
  /** If readings don't use GET, or changes don't use POST. */
  by?: 'get' | 'post'
  /** The table of the listed records. Their fields are parameters, too. */
  of?: keyof ServerTables
}

/** The operations of the clinic's server and the control centre, except for those that each table has. */
export const operations = {
  // Control centre
  centerlogin: { changes: anything },
  'salecustomer/list': undescribed,
  'salecustomer/info': undescribed,
  'salecustomer/insert': { changes: anything },
  appSetupInfo: undescribed,
  GetTempOssToken: { changes: anything },

  // Sign-in, registration and account
  Login: { changes: ['LoginName', 'PasswordSalt'] },
  LoginScan: { changes: ['Code', 'Type'] },
  GetMessageCheck: { changes: ['Mobile'], by: 'get' },
  Regist_App1: { changes: ['Mobile', 'CheckCode'] },
  Regist_App2: { changes: ['LoginName', 'UserName', 'PasswordSalt', 'LoginNote', 'Mobile', 'CheckToken', 'OrgID'] },
  ModifyPwdMsgCheck: { changes: ['Mobile'], by: 'get' },
  ModifyPwd: { changes: ['UserIdOrMobile', 'CheckCode', 'PasswordSalt'] },
  BindingPhone: { changes: ['Mobile', 'CheckCode', 'LoginName', 'PasswordSalt'] },
  RefrashCheckImage: { changes: anything, by: 'get' },

  // Dictionary, rights, trees and app settings
  GetDictionary: { reads: ['Type'] },
  GetDictionaryVertion: { reads: [] },
  GetAuth: { reads: [] },
  GetAuthLAll: { reads: [] },
  GetTreeList: { reads: ['TreeType'] },
  AppSetupInfo: { reads: [] },
  AppSetupUpdate: { changes: ['AppName', 'PersonalizedSystemName'] },
  delOssFile: { changes: ['file'] },

  // Home tab and statistics
  HomePageStatics: { reads: [] },
  PatientStatics: { reads: ['PatientStaticsChoice', ...inTime] },
  ServiceRecordStatics: { reads: ['RecordStaticsChoice', ...inTime] },
  CustomerStatics: { reads: ['CustomerStaticsChoice', ...inTime] },
  PredateStatics: { reads: ['PredateStaticsChoice', ...inTime] },
  OutmadeStatics: undescribed,
  InStorageStatics: { reads: ['DefaultFlag', 'ProductTypeID', 'ProductID', 'Createtime', 'InStatus'] },
  InStorageStatics1: { reads: ['ProductTypeID', 'ProductID', 'CreateUser', 'Createtime'] },
  FeeDetailStatics: { reads: ['FeeType', 'PayTime'] },
  OutStorateDetailStatics: { reads: ['ProductTypeID', 'ProductID', 'OutputType', 'OutputStatus', 'OutputTime'] },
  ItemFeeStatics: { reads: ['ItemFeeStaticsChoice', ...inTime] },
  OverallFeeStatics: { reads: ['OverallFeeStaticsChoice', ...inTime] },
  /** Returns the employees; with `UserID`, the figures of one of them. */
  NursePerformanceStatics: { reads: ['UserID', ...inTime] },
  AchievementStatics: { reads: ['AchievementStaticsChoice', 'UserID', ...inTime] },
  /** Returns a figure's groups; with `StaticsKeyID`, the guests in one of them. */
  RelatedFeeStatics: { reads: ['RelatedFeeStaticsChoice', 'StaticsKeyID', ...inTime] },

  // Guests and their visits
  PatientListByOpenID: { reads: ['OpenIDList'], by: 'post' },
  PatientMerge: { changes: ['newpatientid', 'oldpatientid'] },
  RelatePatientList: { reads: ['CreateTime', 'RelateHeadUserFlag'], of: 'patients' },
  PatientALLRecordsInfoList: { reads: [], of: 'visits' },
  DocumentCodeRecycleList: undescribed,
  DocumentCodeRecycleInfo: undescribed,
  DocumentCodeRecycleNew: { changes: anything },
  DocumentCodeRecycleUpdate: { changes: anything },
  DocumentCodeRecycleDelete: { changes: anything },
  OrgPatientDocCodeSet: { changes: anything, by: 'get' },
  WXServiceGetAT: { changes: anything },
  RegisterCall: { changes: ['RegisterRecordID', 'RegisterDoctorID'] },
  RegisterStatusList: { reads: ['tag'] },
  ThesaurusSampleList: { reads: [] },
  ThesaurusSampleInfo: { reads: [] },
  ThesaurusSampleNew: { changes: ['DepartmentID', 'NameOrDetail', 'SampleDetail'] },
  ThesaurusSampleUpdate: { changes: ['SampleDetail1', 'SampleDetail2'] },
  ThesaurusSampleDelete: { changes: [] },
  SampleToServiceRecord: { changes: ['ServerRecordID', 'ChildFlag', 'TopRight', 'TopLeft', 'BottomRight', 'BottomLeft', 'ThesaurusSample1', 'ThesaurusSample2'] },

  // Charges, members and cards
  FeeList1: { reads: ['ispatientstatistics', 'RelatedFeeStaticsChoice', 'DoctorID', 'PayStartEndTime', 'minmoney', 'maxmoney'] },
  FeeListOfLeftMoney: { reads: ['LeftMoneyFlag', 'CustomerID', 'PayTypeTag'], of: 'fees' },
  FeeItemList: { reads: ['FeeID'] },
  CustomerPatientList: { reads: [], of: 'patients' },
  CustomerValidate: { changes: ['ID', 'ValidCode'] },
  CustomerBindNew: { changes: ['PatientID', 'CustomerID', 'BindDirection'] },
  CustomerMessage: {
    changes: [
      'MessageDetail', 'MessageSendTime', 'QueryType', 'CustomSource', 'PrepayType', 'MinPoints', 'MaxPoints', 'MinMoney', 'MaxMoney', 'PreferTypeID',
    ],
    by: 'get',
  },
  PreferUseLi: undescribed,

  // Stock
  ProductQRCodeList: { reads: ['QRCodeKK'] },
  OutStorageCancel: { changes: ['ToVoidNote'] },

  // Staff, roles and rights
  UserListOfOperation: undescribed,
  UserOperationList: { reads: ['UserID', 'OrgID', 'OperationID', 'OperationCode', 'AppFlag'] },
  UserOperationUpdate: { changes: ['UserID', 'OrgID', 'DetailListAdd', 'DetailListDec'] },
  UserRoleList: { reads: ['UserID', 'OrgID', 'RoleID'] },
  UserRoleNew: { changes: anything },
  UserRoleUpdate: { changes: ['UserID', 'OrgID', 'DetailList'] },
  UserRoleDelete: { changes: anything },
  RoleOperationList: { reads: ['RoleID'] },
  RoleOperationNew: { changes: anything },
  RoleOperationUpdate: { changes: ['RoleID', 'DetailList'] },
  RoleOperationDelete: { changes: anything },
  OperationList: undescribed,
} as const

/** Lists of one organisation's records. They need its `OrgID`. */
export const ofOrganisation: readonly string[] = [
  'AidPersonPerformanceList', 'JobSchedulingStuffList', 'JobSchedulingUnitList', 'MessageRecordList', 'MessageSettingInfo', 'PatientTipsList', 'PrintSetupInfo', 'RegisterStatusList',
  'PatientStatics', 'PredateStatics', 'ServiceRecordStatics', 'WorkstationList',
]

/** Fields with numbers in replies that belong to no record: IDs of trees, counts and sums. */
export const numbersInReplies = [
  // Lists and versions
  'records', 'total', 'apiver', 'dictionaryVersion', 'ServerMode', 'id', 'fid', 'value', 'ParentID', 'parentId', 'PareantID', 'CurrentOrgID', 'IsUseWeChat',
  'ServeOrProduct', 'Price', 'FeeDetailID', 'PrepayTypeID', 'ServiceRecordID',
  // Figures of a day
  'TotalMoney', 'TotalMyFeeNum', 'TotalPatientNum', 'TotalMyPatientNum', 'TotalPredateNum', 'TotalMyPredateNum', 'TotalWarningNum', 'TotaMyOutStorageNum',
  'TotalBirthdayNum', 'TotalHealthPlanNum',
  // Guests and members
  'StaticsKeyID', 'MinValue', 'MaxValue', 'Num', 'MoneyTotal', 'PrepayMoneyTotal', 'PayMoney1', 'TotalCustomers', 'TotalBalance', 'TotalSendMoney',
  // Sheets, recharges and cards
  'Money', 'TotalFee', 'TotalPayMoney', 'TotalLeftMoney', 'TotalReturnMoney', 'TotalPrepayMoney', 'TotaPrepaylReturnMoney', 'TotalCustomerReturnMoney',
  'TotalPreferMoney', 'allReturnMoney', 'TotalPreferReturnMoney', 'IsReturnFlag', 'TotalFeeMoney', 'TotaPreferPay', 'paytype', 'PrepayMoneySaleCommission', 'PreferSaleCommission',
  // Employees and goods
  'IdField', 'TotaPaylMoney', 'TotalCommission', 'TotalPrepayCommission', 'TotalPreferCommission', 'TotalMoneyCommission', 'TotalNum', 'TotalPrice',
  'CommissionForDoctor', 'CommissionForNurse', 'CommissionForReferral', 'CommissionForNegotiator',
  'AllTotalMoney', 'inTotalMoney', 'outTotalMoney', 'totaloutmademoney', 'Count',
  // All statistics
  'type', 'val', 'colTotal', 'cols',
] as const

/** The numbers in a reply. A digit distinguishes two of the same name. */
export type Counted = { [Name in (typeof numbersInReplies)[number] as Name | `${Name}1`]?: number }

/** The data of replies that aren't lists of a table's records. */
export interface Answers {
  /** Guests by their account at the messaging platform. */
  PatientListByOpenID: { items?: Record<string, Pick<typeof patient, 'PatientName' | 'Sex' | 'FileDirectory' | 'PhotoThumbnailFile'> & { ID: number }> }
  GetAuth: Rights[]
  HomePageStatics: { items: Today }
  PatientStatics: FigureColumn[]
  ServiceRecordStatics: FigureColumn[]
  CustomerStatics: FigureColumn[]
  PredateStatics: FigureColumn[]
  /** The guests' expenses. */
  FeeList1: { items?: Person[] }
  AppSetupInfo: { PersonalizedSystemName: string; IsUseWeChat: number; WeChatOpenID: string; Register: number }
  Regist_App1: { CheckToken: string }
  GetTreeList: { items?: { ID: number; ParentID: number; Name: string }[] }
  GetAuthLAll: { items?: RightRecord[] }
  /** The employees with a right, or the rights of an employee, in `value`. */
  UserOperationList: { items?: { ID: number; name: string; value: number }[] }
  ProductQRCodeList: { items?: { ID: number; ProductID: number; ProductID_Name: string }[] }
  InStorageStatics: { items?: ProductMoved[] }
  OutStorateDetailStatics: { items?: ProductIssued[] }
  FeeDetailStatics: { items?: GoodsSold[] }
  InStorageStatics1: { items?: Pick<ProductMoved, 'ProductTypeID' | 'ProductTypeName' | 'TotalPrice'>[] }
  /** The items that can be charged, by group. */
  FeeItemList: { items?: ItemOffer }
  ThesaurusSampleList: { items?: TemplateGroup[] }
  ThesaurusSampleInfo: CaseTemplate
  /** Videos by category. */
  VideoList: { items?: Record<string, Video[]> }
}

/** Fields of another record that are returned with a reference to it. */
export const carried = {
  PatientID: ['PatientName', 'Sex', 'Mobile', 'Birthday', 'DocumentCode'],
  CustomerID: ['CustomerName', 'CustomerCode', 'Mobile'],
} as const

/** Other names for the text of a code, in place of `DepartmentID_Name`. */
export const textNames = {
  FirstDoctor: 'FirstDoctorName',
  RecommendUser: 'RecommendUserName',
  RecommendPlatform: 'RecommendPlatformName',
  NegotiatorID: 'Negotiator_Name',
  RegisterDoctorID: 'RegisterDoctorName',
  DepartmentID: 'DepartmentName',
  ServiceTypeID: 'ServiceTypeName',
  FeeType: 'FeeTypeName',
  ProductTypeID: 'ProductTypeName',
  PreferTypeID: 'PreferTypeName',
  PayType: 'PayTypeName',
  PayTypeSales: 'PayType_Name',
} as const

export interface Referred {
  PatientID: Pick<typeof patient, (typeof carried.PatientID)[number]> & { Sex_Name: string }
  CustomerID: Pick<typeof memberFields, (typeof carried.CustomerID)[number]>
}
