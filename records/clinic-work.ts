import type { CodeList } from './kept'
import { table } from './table'

export const SterlizeFlag: CodeList = { 1: '正常', 0: '停止' }
export const InComeOrExpensesFlag: CodeList = { 1: '支出', 0: '收入' }

export const sterilisationMethod = { SterilizeMethod: '' }
export const sterilisationObject = { SterilizeObject: '' }

/** Something that is sterilised again and again, by whom and how. */
export const sterilisationTask = { PlanName: '', SterlizeMethod: 0, Note: '', SterlizeCycle: '', SterlizeFlag: 1 }
export const taskObject = { SterilizeID: 0, SterilizeObjectID: 0 }
export const taskExecutor = { SterilizeID: 0, UserID: 0 }

/** One time that a task was done. `SterlizeObject` names what was sterilised. */
export const sterilisationRecord = { SterlizeID: 0, SterlizePerson: 0, SterlizeObject: '', Note: '' }

export const accountType = { InComeOrExpensesFlag: 1, KeepAccountsName: '' }

/** An entry of the book of daily income and expenses. `Type` is its class. */
export const accountEntry = {
  InComeOrExpensesFlag: 1,
  Type: 0,
  DailyDate: '',
  TotalMoney: 0,
  InOrExNote: '',
  PayType: 0,
  Operator: 0,
  ChargePerson: 0,
  CertificateFile: '',
  FileDirectory: '',
}

/** A bracket that statistics count in: ages, amounts. */
export const statisticsKey = { StaticsKeysType: 0, StaticsKeysName: '', MinValue: 0, MaxValue: 0 }

export const tables = {
  sterilisationMethods: table('SterilizeMethod', sterilisationMethod, { title: 'SterilizeMethod', verbs: ['List', 'New', 'Update', 'Delete'] }),
  sterilisationObjects: table('SterilizeObject', sterilisationObject, { title: 'SterilizeObject', verbs: ['List', 'New', 'Update', 'Delete'] }),
  sterilisationTasks: table('SterilizeManage', sterilisationTask, {
    title: 'PlanName',
    takes: { New: ['SterlizeObject', 'SterlizeExcutor'], Update: ['SterlizeObject', 'SterlizeExcutor'] },
  }),
  taskObjects: table('SterilizeManageObject', taskObject, { verbs: ['List'] }),
  taskExecutors: table('SterilizeExcutor', taskExecutor, { verbs: ['List'] }),
  sterilisationRecords: table('SterlizeRecord', sterilisationRecord),
  accountTypes: table('KeepAccountsType', accountType, { title: 'KeepAccountsName', verbs: ['List', 'New', 'Update', 'Delete'] }),
  accountEntries: table('KeepAccounts', accountEntry),
  statisticsKeys: table('StaticsKeys', statisticsKey, { title: 'StaticsKeysName' }),
}
