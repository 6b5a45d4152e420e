/*
 * Describes the clinic's records of sterilisation, daily accounts and statistical ranges, and
 * handles the form for sterilisation tasks. The constant objects give each table its fields with
 * default values, and `tables` registers them with their operations. A form starts with `newTask`,
 * is checked by `taskFault` and becomes parameters in `sentTask`, which doesn't check anything
 * itself. The spellings `Sterilize` and `Sterlize` are both used in keys and aren't
 * interchangeable.
 */
import { getBLen } from '../lib/text'
import { isGiven } from '../lib/values'
import type { CodeList, Refers } from './fields'
import { table } from './table'

export const SterlizeFlag: CodeList = { 1: '正常', 0: '停止' }
/**
 * 1 is an expense and 0 is income, so the default of 1 in the account records below means an
 * expense.
 */
export const InComeOrExpensesFlag: CodeList = { 1: '支出', 0: '收入' }

const sterilisationMethod = { SterilizeMethod: '' }
const sterilisationObject = { SterilizeObject: '' }

/** A recurring sterilisation task with its method and its executors. */
const sterilisationTask = { PlanName: '', SterlizeMethod: 0, Note: '', SterlizeCycle: '', SterlizeFlag: 1 }
/**
 * Links a task to one object by their IDs. These rows can only be listed; they are written through
 * the `SterlizeObject` parameter of the task.
 */
const taskObject = { SterilizeID: 0, SterilizeObjectID: 0 }
/**
 * Links a task to one executor in the same way, written through `SterlizeExcutor`.
 */
const taskExecutor = { SterilizeID: 0, UserID: 0 }

export interface Named { ID: number; name: string }

/** The values of a task's form. */
export interface TaskForm {
  PlanName: string
  /**
   * Empty until a method is chosen, which `taskFault` reports.
   */
  SterlizeMethod: number | ''
  /**
   * The `_Name` texts stay in the form. `sentTask` sends only the codes.
   */
  SterlizeMethod_Name: string
  Note: string
  SterlizeCycle: string
  SterlizeFlag: number
  SterlizeFlag_Name: string
  objects: Named[]
  executors: Named[]
}

/**
 * A function, so that each form gets its own arrays of objects and executors.
 */
export const newTask = (): TaskForm => ({
  PlanName: '', SterlizeMethod: '', SterlizeMethod_Name: '', Note: '', SterlizeCycle: '', SterlizeFlag: 1, SterlizeFlag_Name: SterlizeFlag[1]!, objects: [], executors: [],
})

/**
 * Also true for blank text, which is why the messages mention both faults. Spaces at the ends
 * count towards the length, since only the blank test trims.
 */
const isTooLong = (text: string, length: number) => !text.trim() || getBLen(text) > length

/** The message for the first missing field, in the form's order. */
export function taskFault({ PlanName, SterlizeMethod, objects, SterlizeCycle, SterlizeFlag, executors }: TaskForm): string | undefined {
  if (isTooLong(PlanName, 50)) return '任务名称: 请最多输入50个字符，不可为空！'
  if (!SterlizeMethod) return '请选择消毒方法!'
  if (!objects.length) return '请选择消毒对象，不可为空！'
  if (isTooLong(SterlizeCycle, 30)) return '执行周期: 请最多输入30个字符，不可为空！'
  // 0 is a valid state, 停止, so a falsy test like the one for the method would reject stopped
  // tasks.
  if (!isGiven(SterlizeFlag)) return '请输入正确任务状态'
  if (!executors.length) return '请选择任务执行人，不可为空！'
  return undefined
}

/**
 * Only the IDs are sent, as JSON text: an object with the ID 3 becomes `[{"ID":3,"Select":1}]`,
 * and an empty choice becomes `[]`.
 */
const chosenText = (chosen: readonly Named[]) => JSON.stringify(chosen.map(({ ID }) => ({ ID, Select: 1 })))

/** Tasks without a state count as active. */
export const isStopped = ({ SterlizeFlag }: { SterlizeFlag?: number }): boolean => SterlizeFlag === 0

/** The parameters for saving a task. */
export const sentTask = ({ PlanName, SterlizeMethod, Note, SterlizeCycle, SterlizeFlag: flag, objects, executors }: TaskForm) => ({
  PlanName, SterlizeMethod, Note, SterlizeObject: chosenText(objects), SterlizeCycle, SterlizeFlag: flag, SterlizeExcutor: chosenText(executors),
})

/** One execution of a task. `SterlizeObject` names the sterilised objects. */
const sterilisationRecord = { SterlizeID: 0, SterlizePerson: 0, SterlizeObject: '', Note: '' }

const accountType = { InComeOrExpensesFlag: 1, KeepAccountsName: '' }

/** An entry in the book of daily income and expenses. `Type` is its category. */
const accountEntry = {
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

/** A range for statistics: ages or amounts. */
const statisticsKey = { StaticsKeysType: 0, StaticsKeysName: '', MinValue: 0, MaxValue: 0 }

/**
 * Maps a field to the key of the table that its ID refers to. The fields of all tables here share
 * this map, so one name can't refer to two tables.
 */
export const refers = { SterlizeMethod: 'sterilisationMethods', SterlizePerson: 'users', Type: 'accountTypes', Operator: 'users', ChargePerson: 'users' } satisfies Refers

/**
 * `takes` names parameters that aren't fields of the record, and `adds` and `lists` name fields
 * that only replies contain. With `whole`, an update must include the fields whose names don't end
 * in `ID`: for a sterilisation record these are `SterlizePerson`, `SterlizeObject` and `Note`.
 */
export const tables = {
  sterilisationMethods: table('SterilizeMethod', sterilisationMethod, { title: 'SterilizeMethod', verbs: ['List', 'New', 'Update', 'Delete'] }),
  sterilisationObjects: table('SterilizeObject', sterilisationObject, { title: 'SterilizeObject', verbs: ['List', 'New', 'Update', 'Delete'] }),
  sterilisationTasks: table('SterilizeManage', sterilisationTask, {
    title: 'PlanName',
    whole: true,
    takes: { New: ['SterlizeObject', 'SterlizeExcutor'], Update: ['SterlizeObject', 'SterlizeExcutor'] },
  }),
  taskObjects: table('SterilizeManageObject', taskObject, { verbs: ['List'], adds: { SterilizeObject: '' } }),
  taskExecutors: table('SterilizeExcutor', taskExecutor, { verbs: ['List'], lists: { User: '' } }),
  sterilisationRecords: table('SterlizeRecord', sterilisationRecord, { whole: true, adds: { PlanName: '' } }),
  accountTypes: table('KeepAccountsType', accountType, { title: 'KeepAccountsName', verbs: ['List', 'New', 'Update', 'Delete'] }),
  accountEntries: table('KeepAccounts', accountEntry),
  statisticsKeys: table('StaticsKeys', statisticsKey, { title: 'StaticsKeysName' }),
}
