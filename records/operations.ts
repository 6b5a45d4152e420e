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

/** Nobody has described yet what the operation takes. The demonstration clinic wants it said before it answers. */
const anything: readonly string[] = []
const undescribed = { reads: anything } as const

/** In which time statistics count, and in which steps. `DefaultFlag` 1: today. */
const inTime = ['DefaultFlag', 'TimeStaticsChoice', 'StartEndDate'] as const

/** What is sent to it tells what it does: one that `reads` may be asked again by itself, one that `changes` anything or sends an SMS goes out once. */
export interface Described {
  reads?: readonly string[]
  changes?: readonly string[]
  /** Where readings don't come by GET, or changes by POST. */
  by?: 'get' | 'post'
  /** The table whose records a list shows. It takes their fields, too. */
  of?: keyof ServerTables
}

/** What the clinic's server and the control centre do beside the operations that each table has. */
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
  /** Names the staff; with one of them, his figures. */
  NursePerformanceStatics: { reads: ['UserID', ...inTime] },
  AchievementStatics: { reads: ['AchievementStaticsChoice', 'UserID', ...inTime] },
  /** With a bracket, who stands in it. */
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

/** These answer one organisation's records, and want to hear which. */
export const ofOrganisation: readonly string[] = [
  'AidPersonPerformanceList', 'JobSchedulingStuffList', 'JobSchedulingUnitList', 'MessageRecordList', 'MessageSettingInfo', 'PatientTipsList', 'PrintSetupInfo', 'RegisterStatusList',
  'PatientStatics', 'PredateStatics', 'ServiceRecordStatics', 'WorkstationList',
]

/** Numbers in replies that are no field of a record: IDs of trees, counts and sums. */
export const numbersInReplies = [
  // Of matching rows in all, and of versions
  'records', 'total', 'apiver', 'dictionaryVersion', 'ServerMode', 'id', 'fid', 'value', 'ParentID', 'parentId', 'PareantID', 'CurrentOrgID', 'IsUseWeChat',
  'ServeOrProduct', 'Price', 'FeeDetailID', 'PrepayTypeID', 'ServiceRecordID',
  // Of a day
  'TotalMoney', 'TotalMyFeeNum', 'TotalPatientNum', 'TotalMyPatientNum', 'TotalPredateNum', 'TotalMyPredateNum', 'TotalWarningNum', 'TotaMyOutStorageNum',
  'TotalBirthdayNum', 'TotalHealthPlanNum',
  // Of guests and members
  'StaticsKeyID', 'MinValue', 'MaxValue', 'Num', 'MoneyTotal', 'PrepayMoneyTotal', 'PayMoney1', 'TotalCustomers', 'TotalBalance', 'TotalSendMoney',
  // Of sheets, recharges and cards
  'Money', 'TotalFee', 'TotalPayMoney', 'TotalLeftMoney', 'TotalReturnMoney', 'TotalPrepayMoney', 'TotaPrepaylReturnMoney', 'TotalCustomerReturnMoney',
  'TotalPreferMoney', 'allReturnMoney', 'TotalPreferReturnMoney', 'IsReturnFlag', 'TotalFeeMoney', 'TotaPreferPay', 'paytype', 'PrepayMoneySaleCommission', 'PreferSaleCommission',
  // Of staff and goods
  'IdField', 'TotaPaylMoney', 'TotalCommission', 'TotalPrepayCommission', 'TotalPreferCommission', 'TotalMoneyCommission', 'TotalNum', 'TotalPrice',
  'AllTotalMoney', 'inTotalMoney', 'outTotalMoney', 'totaloutmademoney', 'Count',
  // Of any statistic
  'type', 'val', 'colTotal', 'cols',
] as const

/** As they arrive. A digit tells two of the same kind apart. */
export type Counted = { [Name in (typeof numbersInReplies)[number] as Name | `${Name}1`]?: number }

/** What they answer, where it isn't a list of a table's records. */
export interface Answers {
  /** Guests by their account at the messaging platform. */
  PatientListByOpenID: { items?: Record<string, Pick<typeof patient, 'PatientName' | 'Sex' | 'FileDirectory' | 'PhotoThumbnailFile'> & { ID: number }> }
  GetAuth: Rights[]
  HomePageStatics: { items: Today }
  PatientStatics: FigureColumn[]
  ServiceRecordStatics: FigureColumn[]
  CustomerStatics: FigureColumn[]
  PredateStatics: FigureColumn[]
  /** What guests have spent. */
  FeeList1: { items?: Person[] }
  AppSetupInfo: { PersonalizedSystemName: string; IsUseWeChat: number; WeChatOpenID: string; Register: number }
  Regist_App1: { CheckToken: string }
  GetTreeList: { items?: { ID: number; ParentID: number; Name: string }[] }
  GetAuthLAll: { items?: RightRecord[] }
  /** The staff who hold a right, or the rights that one of them holds: their `value`. */
  UserOperationList: { items?: { ID: number; name: string; value: number }[] }
  ProductQRCodeList: { items?: { ID: number; ProductID: number; ProductID_Name: string }[] }
  InStorageStatics: { items?: ProductMoved[] }
  OutStorateDetailStatics: { items?: ProductIssued[] }
  FeeDetailStatics: { items?: GoodsSold[] }
  InStorageStatics1: { items?: Pick<ProductMoved, 'ProductTypeID' | 'ProductTypeName' | 'TotalPrice'>[] }
  /** What a sheet can be charged with, by groups. */
  FeeItemList: { items?: ItemOffer }
  ThesaurusSampleList: { items?: TemplateGroup[] }
  ThesaurusSampleInfo: CaseTemplate
  /** By their class. */
  VideoList: { items?: Record<string, Video[]> }
}

/** Members of another record that stand beside a reference to it. */
export const carried = {
  PatientID: ['PatientName', 'Sex', 'Mobile', 'Birthday', 'DocumentCode'],
  CustomerID: ['CustomerName', 'CustomerCode', 'Mobile'],
} as const

/** What some tables call the text of a code, in place of `DepartmentID_Name`: it stands among what they add. */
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
