import { resultDate } from '../core/dates'
import { looseEq } from '../core/values'
import type { CodeList, Kept } from './kept'
import { table } from './table'

/** Whether staff may change a sheet's discount by hand. */
export const FeeDiscountFlag: CodeList = { 0: '按会员折扣', 1: '手工打折' }
export const StocksOutputAutoFlag: CodeList = { 0: '手动出库', 1: '收费后自动出库' }
export const DocumentCodeType: CodeList = { 0: '年月日+流水号', 1: '年月+流水号', 2: '累积编号', 3: '手工录入' }
export const PredateViewLength: CodeList = { 0: '15分钟', 1: '半小时', 2: '1小时' }
export const QueryOtherOrgPtnFlag: CodeList = { 0: '不可查询', 1: '可查询' }
export const PrintType: CodeList = { 0: 'A5纸', 1: '三等分纸', 2: '小票' }
export const Assessment: CodeList = { 0: '不计算', 1: '按绩效积分', 2: '按收费提成' }
export const ServiceFeeCommission: CodeList = { 0: '按各项比例固定提成', 1: '按总比例固定提成' }
export const authorize: CodeList = { 0: '未授权', 1: '已授权' }

/** A branch of the clinic with the rules that its administrators set. */
const organisation = {
  OrgName: '',
  Address: '',
  Telephone: '',
  Responsible_person: '',
  Mobile: '',
  /** The words on the home tab. */
  Note: '',
  EnterprisePicfile: '',
  FileDirectory: '',
  IsNowValid: 1,

  /** 1: whoever has the duty gate on works only in shift hours. */
  DutyFunction: 0,
  UseHourBeforeWork: 1,
  UseHourAfterWork: 1,
  /** 1: guests register at the front desk and are called. */
  Register: 0,

  /** How a new guest's file number is made. */
  DocumentCodeType: 2,
  DocumentCodeNum: 6,
  CurrentDocumentCode: '0',
  ExDocumentCode: '',
  DocumentCodeEdit: 1,

  CancelPayDays: 30,
  StuffQueryFeeDays: 365,
  FeeDiscountFlag: 0,
  /** A fraction: 0.8 allows a fifth off. */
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

export type Organisation = typeof organisation & Kept

/** For how many days an organisation lets its records be undone, their own included. */
export interface Undoing {
  CancelPayDays: number
  today: string
}
/** A phone's clock may be behind the clinic's: then it was today. */
export const mayBeUndone = (since: string, { CancelPayDays, today }: Undoing): boolean => Math.max(resultDate(today, since), 0) < CancelPayDays

/** Whether the user's own organisation made a record. Lists give its id or its name as `OrgID`. */
export const isOurs = (
  { OrgID, OrgID_ID = OrgID }: { OrgID?: number | string; OrgID_ID?: number | string },
  { orgID, member }: { orgID: number; member: { OrgName: string } },
): boolean => looseEq(OrgID_ID, orgID) || looseEq(OrgID, member.OrgName)

/** The texts that an organisation's receipts and records carry. */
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

/** Commission, points and the greeting that guests get on their birthday. */
const businessSetting = {
  /** What whoever sells a prepayment or a discount card gets of it: 0.05 is a twentieth. */
  PrepayVIPCommission: 0,
  PrefertypeCommission: 0,
  /** How assistants earn: 1 by points. */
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

/** The organisation's account at the SMS gateway. */
const messageAccount = { MessageUser: '', MessagePassword: '', balance: 0, sign: '' }

const workstation = { WorkstationName: '' }

export const tables = {
  organisations: table('Org', organisation, { title: 'OrgName', verbs: ['List', 'Info', 'Update'], takes: { List: ['UserID'], Update: ['DocumentCodeType_Name'] } }),
  printSetups: table('PrintSetup', printSetup, {
    verbs: ['Info', 'New', 'Update'], takes: { New: ['ReceiptStyle_Name'], Update: ['ReceiptStyle_Name'] },
  }),
  businessSettings: table('Setting', businessSetting, { verbs: ['Info', 'Update'], takes: { Update: ['QueryOtherOrgPtnFlag'] }, adds: { QueryOtherOrgPtnFlag: 0, QueryOtherOrgPtnFlag_Name: '' } }),
  messageAccounts: table('MessageSetting', messageAccount, { verbs: ['Info', 'New', 'Update', 'Delete'], takes: { Update: ['msgSign', 'payMoney', 'payTag'] } }),
  workstations: table('Workstation', workstation, { title: 'WorkstationName', verbs: ['List', 'New', 'Update', 'Delete'] }),
}
