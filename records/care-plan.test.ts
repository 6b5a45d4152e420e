/*
 * Checks the cycle texts and the right to change a task against a fixed day.
 */
import { expect, test } from 'vitest'
import { cycleText, mayChangeTask, recallText } from './care-plan'

const plan = { PatientName: '孟晚晴', HealthType: '洁牙', HealthPlanDate: '2026-03-10', HealthCycle: 9, HealthCycle_Name: '自定义', CustomizeCyle: 30 }

// The second plan still has 30 days, which are left out because its cycle isn't 9.
test('a custom cycle is shown with its days', () => {
  expect(cycleText(plan)).toBe('自定义（30天）')
  expect(cycleText({ ...plan, HealthCycle: 0, HealthCycle_Name: '每年一次' })).toBe('每年一次')
  expect(recallText(plan)).toBe('孟晚晴您好,根据您在我店制定的（自定义-30天）（洁牙），（2026-03-10）需做一次口腔护理，请联系我们，以便及时护理，谢谢！')
})

// Each refused row breaks one condition: no days allowed, another user, or a stopped plan.
test.each<[who: number, Status: number, days: number, may: boolean]>([
  [4, 1, 1, true], [4, 1, 0, false], [5, 1, 9, false], [4, 0, 9, false],
])('user %i can change a task of a plan in state %i within %i days: %s', (who, Status, CancelPayDays, may) => {
  const task = { UpdateUser: 4, Createtime: '2026-03-10 08:00:00' }
  expect(mayChangeTask(task, { Status }, who, { CancelPayDays, today: '2026-03-10' })).toBe(may)
})
