import { text } from '../lib/text'
import type { CodeList, Refers } from './fields'
import { mayBeUndone, type Undoing } from './organisation'
import { table } from './table'

/** 9: every `CustomizeCyle` days. */
export const HealthCycle: CodeList = { 0: '每年一次', 1: '每半年一次', 2: '每季度一次', 3: '每两月一次', 4: '每月一次', 9: '自定义' }
export const HealthPlanNotice: CodeList = { 0: '未通知', 1: '未联系上', 2: '稍后联系', 3: '已通知' }
/** The result of notifying the guest. */
export const HealthPlanHandle: CodeList = { 0: '确定并预约', 1: '本次不保健', 2: '停止本保健' }
export const InformWay: CodeList = { 0: '电话', 1: '短信', 2: '微信' }

/** A plan for recurring care of a guest. */
export const carePlan = {
  PatientID: 0,
  /** The author, who may change the plan. */
  DoctorID: 0,
  HealthType: '',
  HealthCycle: 0,
  /** The number of days for cycle 9. */
  CustomizeCyle: 0,
  /** The next due day. */
  HealthPlanDate: '',
  /** 0: stopped. */
  Status: 1,
  Note: '',
}

/** One due date of a care plan: the guest is notified and replies. */
export const careTask = {
  HealthPlanID: 0,
  HealthPlanDate: '',
  NoticeStatus: 0,
  InformWay: 0,
  FeedbackHandle: 0,
  PatientFeedback: '',
  Note: '',
  /** The employee who notified the guest. */
  UpdateUser: 0,
  Updatetime: '',
}

export const refers = { NoticeStatus: HealthPlanNotice } satisfies Refers

export const tables = {
  carePlans: table('HealthPlan', carePlan, {
    /** The current due date's task. */
    adds: { HealthPlanInformID: 0 },
  }),
  careTasks: table('HealthPlanInform', careTask, {
    verbs: ['List', 'Info', 'Update'],
    takes: { List: ['DefaultFlag'] },
    /** Fields of the plan. */
    adds: { PatientID: 0, PatientName: '', HealthType: '', Status: 1 },
  }),
}

const isCustom = ({ HealthCycle }: { HealthCycle: number }) => HealthCycle === 9

interface Cycle {
  HealthCycle: number
  HealthCycle_Name: string
  CustomizeCyle: number
}

/** "每年一次", "自定义（30天）" */
export const cycleText = (plan: Cycle): string => text`${plan.HealthCycle_Name}${isCustom(plan) ? text`（${plan.CustomizeCyle}天）` : ''}`

const inBrackets = (part?: string) => part && `（${part}）`

/** The message to a guest whose care is due. */
export function recallText(plan: Cycle & { PatientName: string; HealthType: string; HealthPlanDate: string }): string {
  const cycle = text`${plan.HealthCycle_Name}${isCustom(plan) ? text`-${plan.CustomizeCyle}天` : ''}`
  return text`${plan.PatientName}您好,根据您在我店制定的${inBrackets(cycle)}${inBrackets(plan.HealthType)}，${inBrackets(plan.HealthPlanDate)}需做一次口腔护理，请联系我们，以便及时护理，谢谢！`
}

/** Plans without a status count as active. */
export const isRunning = ({ Status }: { Status?: number }): boolean => Status !== 0
export const isNotified = ({ NoticeStatus }: { NoticeStatus: number }): boolean => NoticeStatus === 3

/** The employee who notified the guest may change the result for some days while the plan is active. */
export const mayChangeTask = (
  task: { UpdateUser: number; Createtime: string }, plan: { Status?: number }, userID: number, undoing: Undoing,
): boolean => isRunning(plan) && task.UpdateUser === userID && mayBeUndone(task.Createtime, undoing)
