import type { CodeList } from './fields'

export const TimeStaticsChoice: CodeList = { 0: '按时间统计', 1: '按日统计', 2: '按月统计', 3: '按年统计' }
export const PatientStaticsChoice: CodeList = { 0: '按客人性别统计', 1: '按客人来源统计', 2: '按客人年龄段统计' }
export const ServiceStaticsChoice: CodeList = {
  0: '按初复诊统计', 1: '按技师统计', 2: '按收费大类统计', 3: '按诊断关键词统计', 4: '按计划关键词统计', 5: '按处置关键词统计',
}
export const CustomerStaticsChoice: CodeList = { 0: '按会员充值类别统计', 1: '按会员来源统计' }
export const PredateStaticsChoice: CodeList = { 0: '按预约类型统计', 1: '按预约技师统计', 2: '按预约状态统计' }
export const ItemFeeStaticsChoice: CodeList = { 0: '按项目类别统计', 1: '按项目统计', 2: '按收费大类统计', 3: '按技师统计' }
export const AchievementStaticsChoice: CodeList = { 0: '按收费单金额统计', 1: '按项目类别统计', 2: '按项目提成统计', 3: '按收费项目统计' }
export const OverallFeeStatics: CodeList = { 0: '统计档案收费', 1: '统计预付费充值', 2: '统计优惠卡销售', 3: '按支付方式统计' }
export const RelatedFeeStaticsChoice: CodeList = {
  0: '客人累计消费统计', 1: '会员累计充值统计', 2: '会员总体统计', 3: '客人消费统计', 4: '客人欠款统计',
}

/** Today's figures of the organisation. Those with "My" are the user's own. */
export type Today = Record<
  | 'TotalMoney' | 'TotalMyFeeNum'
  | 'TotalPatientNum' | 'TotalMyPatientNum'
  | 'TotalPredateNum' | 'TotalMyPredateNum'
  | 'TotalWarningNum' | 'TotaMyOutStorageNum'
  | 'TotalBirthdayNum'
  /** Care that is due. Counted from the list of care, because the server's figures lack it. */
  | 'TotalHealthPlanNum',
  number
>
