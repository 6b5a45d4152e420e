import { resultDate } from '../lib/dates'
import { looseEq } from '../lib/values'
import type { CodeList, Refers, Stamps } from './fields'
import { table } from './table'

/** Whether discounts on sheets can be entered by hand. */
export const FeeDiscountFlag: CodeList = { 0: '按会员折扣', 1: '手工打折' }
export const StocksOutputAutoFlag: CodeList = { 0: '手动出库', 1: '收费后自动出库' }
export const DocumentCodeType: CodeList = { 0: '年月日+流水号', 1: '年月+流水号', 2: '累积编号', 3: '手工录入' }
export const PredateViewLength: CodeList = { 0: '15分钟', 1: '半小时', 2: '1小时' }
export const QueryOtherOrgPtnFlag: CodeList = { 0: '不可查询', 1: '可查询' }
export const PrintType: CodeList = { 0: 'A5纸', 1: '三等分纸', 2: '小票' }
export const Assessment: CodeList = { 0: '不计算', 1: '按绩效积分', 2: '按收费提成' }
export const ServiceFeeCommission: CodeList = { 0: '按各项比例固定提成', 1: '按总比例固定提成' }
export const authorize: CodeList = { 0: '未授权', 1: '已授权' }

/** A branch of the clinic with its settings. */
const organisation = {
  OrgName: '',
  Address: '',
  Telephone: '',
  Responsible_person: '',
  Mobile: '',
  /** The greeting on the home tab. */
  Note: '',
  EnterprisePicfile: '',
  FileDirectory: '',
  IsNowValid: 1,

  /** 1: employees with this restriction can only work during their shifts. */
  DutyFunction: 0,
  UseHourBeforeWork: 1,
  UseHourAfterWork: 1,
  /** 1: guests register at the front desk and are called by number. */
  Register: 0,

  /** The format of new guests' file numbers. */
  DocumentCodeType: 2,
  DocumentCodeNum: 6,
  CurrentDocumentCode: '0',
  ExDocumentCode: '',
  DocumentCodeEdit: 1,

  CancelPayDays: 30,
  StuffQueryFeeDays: 365,
  FeeDiscountFlag: 0,
  /** A fraction: 0.8 allows a discount of 20 %. */
  MinFeeDiscountValue: 0.8,
  StocksOutputAutoFlag: 1,
  SendValidMessageForCustomerBindPatient: 0,
  SendMessageForPredate: 0,
  DaysBeforePredateMessage: 1,
  SendMessageForReceipt: 0,
  SendMessageForPay: 0,
  RepeatPredateFlag: 0,
  PredateViewLength: 1,
  QueryOtherOrgPtnFlag: 1,
}

export type Organisation = typeof organisation & Stamps

/** The number of days during which records can be undone. */
export interface Undoing {
  CancelPayDays: number
  today: string
}
/** Whether a record can still be undone. Dates in the future count as today, because the phone's clock may be slow. */
export const mayBeUndone = (since: string, { CancelPayDays, today }: Undoing): boolean => Math.max(resultDate(today, since), 0) < CancelPayDays

/** Whether a record belongs to the user's organisation. Lists contain its ID or its name in `OrgID`. */
export const isOurs = (
  { OrgID, OrgID_ID = OrgID }: { OrgID?: number | string; OrgID_ID?: number | string },
  { orgID, user }: { orgID: number; user: { OrgName: string } },
): boolean => looseEq(OrgID_ID, orgID) || looseEq(OrgID, user.OrgName)

/** The texts on an organisation's receipts and records. */
export const printSetup = {
  OrgnizeName: '',
  RecordTitle: '',
  ReceiptTitle: '',
  PrintAddress: '',
  PrintTelephone: '',
  ReceiptStyle: 2,
  ReceiptAddressFlag: 1,
  ConsentForm: '',
}

/** Settings for commission, points and birthday greetings. */
const businessSetting = {
  /** The seller's commission on recharges and cards: 0.05 is 5 %. */
  PrepayVIPCommission: 0,
  PrefertypeCommission: 0,
  /** How assistants are rewarded. 1: by points. */
  Assessment: 1,
  AssessmentMoney: 1,
  ServiceFeeCommission: 0,
  RecormmendPointFlag: 0,
  RecommendPoint: 0,
  MoneyPointsFlag: 1,
  MoneyPoints: 1,
  ScoreRatioFlag: 1,
  ScoreRatio: 0.01,
  BirthdayMessageSale: '',
}

/** The organisation's account for sending SMS. */
const messageAccount = { MessageUser: '', MessagePassword: '', balance: 0, sign: '' }

const workstation = { WorkstationName: '' }

export const refers = { ReceiptStyle: PrintType } satisfies Refers

export const tables = {
  organisations: table('Org', organisation, { title: 'OrgName', verbs: ['List', 'Info', 'Update'], takes: { List: ['UserID'], Update: ['DocumentCodeType_Name'] } }),
  printSetups: table('PrintSetup', printSetup, {
    verbs: ['Info', 'New', 'Update'], takes: { New: ['ReceiptStyle_Name'], Update: ['ReceiptStyle_Name'] },
  }),
  businessSettings: table('Setting', businessSetting, { verbs: ['Info', 'Update'], takes: { Update: ['QueryOtherOrgPtnFlag'] }, adds: { QueryOtherOrgPtnFlag: 0, QueryOtherOrgPtnFlag_Name: '' } }),
  messageAccounts: table('MessageSetting', messageAccount, { verbs: ['Info', 'New', 'Update', 'Delete'], takes: { Update: ['msgSign', 'payMoney', 'payTag'] } }),
  workstations: table('Workstation', workstation, { title: 'WorkstationName', verbs: ['List', 'New', 'Update', 'Delete'] }),
}
