import type { CodeList } from './kept'
import { table } from './table'

export const HealthCycle: CodeList = { 0: '每年一次', 1: '每半年一次', 2: '每季度一次', 3: '每两月一次', 4: '每月一次', 9: '自定义' }
export const HealthPlanNotice: CodeList = { 0: '未通知', 1: '未联系上', 2: '稍后联系', 3: '已通知' }
export const HealthPlanHandle: CodeList = { 0: '确定并预约', 1: '本次不做', 2: '停止计划' }
export const InformWay: CodeList = { 0: '电话', 1: '短信', 2: '微信' }

/** Care that a guest comes for again and again. */
export const carePlan = {
  PatientID: 0,
  DoctorID: 0,
  HealthType: '',
  HealthCycle: 0,
  /** In days, for the cycle 9. */
  CustomizeCyle: 0,
  HealthPlanDate: '',
  Status: 1,
  Note: '',
}

/** One round of a care plan: the guest is told and answers. */
export const careTask = {
  HealthPlanID: 0,
  HealthPlanDate: '',
  NoticeStatus: 0,
  InformWay: 0,
  FeedbackHandle: 0,
  PatientFeedback: '',
  Note: '',
  UpdateUser: 0,
  Updatetime: '',
}

export const tables = {
  carePlans: table('HealthPlan', carePlan),
  careTasks: table('HealthPlanInform', careTask, { verbs: ['List', 'Info', 'Update'] }),
}
