/*
 * Keeps recurring care plans and the tasks that stand for their single due dates. A task is open
 * while its `NoticeStatus` is below 3, and `planNext` adds another only if the plan is active and
 * has no open one. Updates save the request with the general operation first and then call
 * `planNext`, which has to see the new state.
 */
import dayjs from 'dayjs'
import { HealthPlanHandle, type carePlan, type careTask } from '../../records/care-plan'
import type { Clinic } from '../clinic'
import { day } from '../clock'
import { entity } from '../entity'
import { Refusal, type Operations } from '../operation'
import { notAllowed } from '../rights'
import type { Row } from '../table'

type Plan = Row<typeof carePlan>
type Task = Row<typeof careTask>

/**
 * `HealthCycle` is the index, so the order matters: 0 is a year and 4 a month.
 */
const cycles = [[1, 'year'], [6, 'month'], [3, 'month'], [2, 'month'], [1, 'month']] as const

function nextDay({ HealthCycle, CustomizeCyle }: Plan, from: string): string {
  // An index outside the list means a custom number of days. The minimum of 1 for a missing or
  // zero number keeps the loop in `planNext` moving forward.
  const [count, unit] = cycles[HealthCycle] ?? [CustomizeCyle || 1, 'day'] as const
  return dayjs(from).add(count, unit).format('YYYY-MM-DD')
}

const due = (clinic: Clinic, plan: Plan): Task | undefined =>
  clinic.careTasks.rows.findLast(({ HealthPlanID, NoticeStatus }) => HealthPlanID === plan.ID && NoticeStatus < 3)

/** Adds the next due date to an active plan. It is never in the past. */
function planNext(clinic: Clinic, plan: Plan, from = plan.HealthPlanDate): void {
  if (!plan.Status || due(clinic, plan)) return
  const today = day(clinic.now())
  let HealthPlanDate = nextDay(plan, from || today)
  // Skips missed dates in whole cycles: a 7-day plan last due 20 days ago passes 13 and 6 days ago
  // and lands on tomorrow. The dates are compared as text, which works for year-month-day with
  // leading zeros.
  while (HealthPlanDate < today) HealthPlanDate = nextDay(plan, HealthPlanDate)
  clinic.careTasks.add({ HealthPlanID: plan.ID, OrgID: plan.OrgID, HealthPlanDate })
  plan.HealthPlanDate = HealthPlanDate
}

const plans = entity('carePlans', {
  ownOrganisation: true,
  view: (plan, { clinic }) => ({ Status_Name: plan.Status ? '执行中' : '停止执行', HealthPlanInformID: due(clinic, plan)?.ID ?? 0 }),
  // Everybody can stop and resume a plan. Only its technician can change other fields.
  check(fields, { user }, before) {
    // A new plan has no `before`, so it counts as unchanged and anyone may create it. Fields that
    // are sent with their old values don't count as changes either.
    const changes = Object.entries(fields).some(([name, value]) => name !== 'Status' && before && before[name as keyof Plan] !== value)
    if (changes && before?.DoctorID !== user.ID) throw new Refusal(notAllowed)
  },
})

const tasks = entity('careTasks', {
  ownOrganisation: true,
  filters: { DefaultFlag: ({ HealthPlanDate }, _asked, { clinic }) => HealthPlanDate.startsWith(day(clinic.now()).slice(0, 7)) },
  view({ HealthPlanID, FeedbackHandle }, { clinic }) {
    const { PatientID = 0, HealthType = '', Status = 0 } = clinic.carePlans.find(HealthPlanID) ?? {}
    return { PatientID, HealthType, Status, FeedbackHandle_Name: HealthPlanHandle[FeedbackHandle] }
  },
})

/** Care plans and their due dates. */
export const operations: Operations = {
  ...plans,
  HealthPlanUpdate(call) {
    const answer = plans.HealthPlanUpdate!(call)
    // Gives a resumed plan its next date. A stopped plan stays as it is.
    planNext(call.clinic, call.clinic.carePlans.find(call.params.ID)!)
    return answer
  },
  HealthPlanDelete(call) {
    const { clinic, user, params: { ID } } = call
    if (clinic.carePlans.find(ID)?.DoctorID !== user.ID) throw new Refusal(notAllowed)
    // Removes the plan's tasks with it, as they take the patient and the type from the plan.
    clinic.careTasks.replace(({ HealthPlanID }) => HealthPlanID === Number(ID), [])
    return plans.HealthPlanDelete!(call)
  },

  ...tasks,
  HealthPlanInformUpdate(call) {
    const { clinic, params } = call
    const answer = tasks.HealthPlanInformUpdate!(call)
    const task = clinic.careTasks.find(params.ID)!
    const plan = clinic.carePlans.find(task.HealthPlanID)!
    // If an open task was moved, the plan follows, so that the next cycle counts from the new
    // date.
    if (task.NoticeStatus < 3) plan.HealthPlanDate = task.HealthPlanDate
    // Must come before `planNext`, which adds nothing to a stopped plan.
    if (params.FeedbackHandle === '2') plan.Status = 0
    planNext(clinic, plan, task.HealthPlanDate)
    return answer
  },
}
