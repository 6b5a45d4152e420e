import { compareTime, get_currentDate } from '../../core/dates'
import { looseEq } from '../../core/lists'
import type { Session } from '../../core/session'
import { standing } from '../../records/appointment'
import { hasRight } from '../../records/rights'
import type { ListContext, ListReply } from '../list-types'
import type { Row, Tone } from '../row-types'

/** What the colour of a number in the queue tells. */
export const callTone = (state: unknown): Tone | undefined => (['blue', 'red', 'red', 'violet', 'green'] as const)[Number(state)]

/** What the colour of an appointment tells. */
export const standingTone = (of: Parameters<typeof standing>[0]): Tone =>
  ({ online: 'orange', open: 'red', told: 'blue', came: 'grey', over: 'grey' } as const)[standing(of)]

/** One that is overdue stands out. */
export function followUp(row: Row, { session }: ListContext): Row {
  const planned = String(row.FeedbackDayofPlay ?? '').slice(0, 10)
  const isOverdue = row.FeedbackState === '未回访' && compareTime(planned, get_currentDate(1, session.today), true) === 1
  return isOverdue ? { ...row, tone: 'red' } : row
}

export const stockTotal = (reply: ListReply): string => `合计金额：${reply.AllTotalMoney || 0}`
export const receiptsTotal = (reply: ListReply): string => `合计记录数: ${reply.records || 0}，${stockTotal(reply)}`

/** An entry in the book of accounts belongs to whoever wrote, handled or approved it. */
export const mayChangeEntry = (entry: Row, { rights, member }: Session): boolean =>
  hasRight(rights, 'KeepAccountsEdit') ||
  [entry.Operator, entry.ChargePerson, entry.CreateUser].some((id) => looseEq(id, member.UserID))
