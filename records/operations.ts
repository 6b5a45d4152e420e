import type { member } from './cards'
import type { CaseTemplate, TemplateGroup } from './case-template'
import type { Offer } from './fee-items'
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
const undescribed = { get: anything } as const

/** In which time statistics count, and in which steps. `DefaultFlag` 1: today. */
const inTime = ['DefaultFlag', 'TimeStaticsChoice', 'StartEndDate'] as const

/**
 * What the clinic's server and the control centre do beside the operations that each table has: the method, and what
 * is sent. Lists `of` a table show its records and take its fields, too.
 */
export const operations = {
  // Control centre
  centerlogin: { post: anything },
  'salecustomer/list': undescribed,
  'salecustomer/info': undescribed,
  'salecustomer/insert': { post: anything },
  appSetupInfo: undescribed,
  GetTempOssToken: { post: anything },

  // Sign-in, registration and account
  Login: { post: ['LoginName', 'PasswordSalt'] },
  LoginScan: { post: ['Code', 'Type'] },
  GetMessageCheck: { get: ['Mobile'] },
  Regist_App1: { post: ['Mobile', 'CheckCode'] },
  Regist_App2: { post: ['LoginName', 'UserName', 'PasswordSalt', 'LoginNote', 'Mobile', 'CheckToken', 'OrgID'] },
  ModifyPwdMsgCheck: { get: ['Mobile'] },
  ModifyPwd: { post: ['UserIdOrMobile', 'CheckCode', 'PasswordSalt'] },
  BindingPhone: { post: ['Mobile', 'CheckCode', 'LoginName', 'PasswordSalt'] },
  RefrashCheckImage: undescribed,

  // Dictionary, rights, trees and app settings
  GetDictionary: { get: ['Type'] },
  GetDictionaryVertion: { get: [] },
  GetAuth: { get: [] },
  GetAuthLAll: { get: [] },
  GetTreeList: { get: ['TreeType'] },
  AppSetupInfo: { get: [] },
  AppSetupUpdate: { post: ['AppName', 'PersonalizedSystemName'] },
  delOssFile: { post: ['file'] },

  // Home tab and statistics
  HomePageStatics: { get: [] },
  PatientStatics: { get: ['PatientStaticsChoice', ...inTime] },
  ServiceRecordStatics: { get: ['RecordStaticsChoice', ...inTime] },
  CustomerStatics: { get: ['CustomerStaticsChoice', ...inTime] },
  PredateStatics: { get: ['PredateStaticsChoice', ...inTime] },
  OutmadeStatics: undescribed,
  InStorageStatics: { get: ['DefaultFlag', 'ProductTypeID', 'ProductID', 'Createtime', 'InStatus'] },
  InStorageStatics1: { get: ['ProductTypeID', 'ProductID', 'CreateUser', 'Createtime'] },
  FeeDetailStatics: { get: ['FeeType', 'PayTime'] },
  OutStorateDetailStatics: { get: ['ProductTypeID', 'ProductID', 'OutputType', 'OutputStatus', 'OutputTime'] },
  ItemFeeStatics: { get: ['ItemFeeStaticsChoice', ...inTime] },
  OverallFeeStatics: { get: ['OverallFeeStaticsChoice', ...inTime] },
  /** Names the staff; with one of them, his figures. */
  NursePerformanceStatics: { get: ['UserID', ...inTime] },
  AchievementStatics: { get: ['AchievementStaticsChoice', 'UserID', ...inTime] },
  /** With a bracket, who stands in it. */
  RelatedFeeStatics: { get: ['RelatedFeeStaticsChoice', 'StaticsKeyID', ...inTime] },

  // Guests and their visits
  PatientListByOpenID: { post: ['OpenIDList'] },
  PatientMerge: { post: ['newpatientid', 'oldpatientid'] },
  RelatePatientList: { get: ['CreateTime', 'RelateHeadUserFlag'], of: 'patients' },
  PatientALLRecordsInfoList: { get: [], of: 'visits' },
  DocumentCodeRecycleList: undescribed,
  DocumentCodeRecycleInfo: undescribed,
  DocumentCodeRecycleNew: { post: anything },
  DocumentCodeRecycleUpdate: { post: anything },
  DocumentCodeRecycleDelete: { post: anything },
  OrgPatientDocCodeSet: undescribed,
  WXServiceGetAT: { post: anything },
  RegisterCall: { post: ['RegisterRecordID', 'RegisterDoctorID'] },
  RegisterStatusList: { get: ['tag'] },
  ThesaurusSampleList: { get: [] },
  ThesaurusSampleInfo: { get: [] },
  ThesaurusSampleNew: { post: ['DepartmentID', 'NameOrDetail', 'SampleDetail'] },
  ThesaurusSampleUpdate: { post: ['SampleDetail1', 'SampleDetail2'] },
  ThesaurusSampleDelete: { post: [] },
  SampleToServiceRecord: { post: ['ServerRecordID', 'ChildFlag', 'TopRight', 'TopLeft', 'BottomRight', 'BottomLeft', 'ThesaurusSample1', 'ThesaurusSample2'] },

  // Charges, members and cards
  FeeList1: { get: ['ispatientstatistics', 'RelatedFeeStaticsChoice', 'DoctorID', 'PayStartEndTime', 'minmoney', 'maxmoney'] },
  FeeListOfLeftMoney: { get: ['LeftMoneyFlag', 'CustomerID', 'PayTypeTag'], of: 'fees' },
  FeeItemList: { get: ['FeeID'] },
  CustomerPatientList: { get: [], of: 'patients' },
  CustomerValidate: { post: ['ID', 'ValidCode'] },
  CustomerBindNew: { post: ['PatientID', 'CustomerID', 'BindDirection'] },
  CustomerMessage: {
    get: [
      'MessageDetail', 'MessageSendTime', 'QueryType', 'CustomSource', 'PrepayType', 'MinPoints', 'MaxPoints', 'MinMoney', 'MaxMoney', 'PreferTypeID',
    ],
  },
  PreferUseLi: undescribed,

  // Stock
  ProductQRCodeList: { get: ['QRCodeKK'] },
  OutStorageCancel: { post: ['ToVoidNote'] },

  // Staff, roles and rights
  UserListOfOperation: undescribed,
  UserOperationList: { get: ['UserID', 'OrgID', 'OperationID', 'OperationCode', 'AppFlag'] },
  UserOperationUpdate: { post: ['UserID', 'OrgID', 'DetailListAdd', 'DetailListDec'] },
  UserRoleList: { get: ['UserID', 'OrgID', 'RoleID'] },
  UserRoleNew: { post: anything },
  UserRoleUpdate: { post: ['UserID', 'OrgID', 'DetailList'] },
  UserRoleDelete: { post: anything },
  RoleOperationList: { get: ['RoleID'] },
  RoleOperationNew: { post: anything },
  RoleOperationUpdate: { post: ['RoleID', 'DetailList'] },
  RoleOperationDelete: { post: anything },
  OperationList: undescribed,
} as const

/** These answer one organisation's records, and want to hear which. */
export const ofOrganisation: readonly string[] = [
  'AidPersonPerformanceList', 'JobSchedulingStuffList', 'MessageRecordList', 'MessageSettingInfo', 'PatientTipsList', 'PrintSetupInfo', 'RegisterStatusList',
  'PatientStatics', 'PredateStatics', 'ServiceRecordStatics', 'WorkstationList',
]

/** Numbers in replies that are no field of a record: IDs of trees, counts and sums. */
export const counted = [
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
export type Counted = { [Name in (typeof counted)[number] as Name | `${Name}1`]?: number }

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
  FeeItemList: { items?: Offer }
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
  CustomerID: Pick<typeof member, (typeof carried.CustomerID)[number]>
}
