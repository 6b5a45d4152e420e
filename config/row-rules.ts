/*
 * Prepares list rows for display and reads the footer from a reply, by a table of rules keyed by
 * operation. `processRows` first marks rows by organisation if the step asks for it, then lets the
 * rule add texts and colours or drop the row. A `noInfo` left on a row is what later keeps it from
 * opening. `readFooter` takes the same rule and asks `ownFooter` before `footer`. An operation
 * without a rule keeps its rows and yields no footer.
 */
import type { OperationName } from '../core/catalogue'
import { compareTime, get_currentDate } from '../core/dates'
import { looseEq } from '../core/lists'
import { feeItemRule, feeSheetRule, unpaidSheetRule } from './row-rules/fees'
import { cardSaleRule, cardTypeRule, prepaidSaleRule, prepaidTypeRule } from './row-rules/sales'
import type { ListContext } from './list-context'
import type { Row } from './row-types'
import type { Session } from './session'
import { isOn } from './values'

/**
 * An operation may leave out the parts it doesn't need. For the footers undefined and '' differ:
 * undefined means there is nothing to say, while '' is a text that happens to be empty.
 */
export interface RowRule {
  /** The row with what the app adds to it; nothing for a row that isn't shown. */
  row?(row: Row, context: ListContext): Row | undefined
  /** The text of the footer, which the step shows or not. */
  footer?(reply: ListReply, context: ListContext): string | undefined
  /** The text of a footer that shows whenever it holds anything. */
  ownFooter?(reply: ListReply, context: ListContext): string | undefined
}

export type ListReply = Record<string, unknown>

/**
 * Codes may come as numbers or text, since '2' and 2 find the same colour. A code outside the
 * table gives '', so the field is set either way.
 */
const byCode = (colours: Record<number, string>) => (code: unknown) => colours[Number(code)] ?? ''
const callColour = byCode({ 0: '#0000FF', 1: '#FF0000', 2: '#FF0000', 3: '#9e1aa7', 4: '#4CD127' })
const appointmentColour = byCode({
  0: '#FF0000', 1: '#FF0000', 2: '#0000FF', 3: '#00FF00', 4: '#000000', 5: '#FF0000', 9: '#999999',
})

/**
 * `||` turns a missing, null or empty total into 0, so the text never ends without a figure.
 */
const stockTotal: RowRule = { footer: (reply) => `合计金额：${reply.AllTotalMoney || 0}` }

const rules: Partial<Record<OperationName, RowRule>> = {
  OutmadeList: {
    // Elsewhere the result is undefined, which leaves the footer alone.
    footer: (reply, { step, extras }) =>
      extras.pagesetName === 'CasePatient' && extras.stepname === 'Outmade_List2'
        ? `${step.titleSuffix ?? ''}合计金额: ￥${reply.totaloutmademoney || 0}`
        : undefined,
  },
  KeepAccountsList: { footer: (reply, { step }) => `${step.titleSuffix ?? ''}合计: ￥${reply.allTotalMoney || 0}` },
  CustomerList: { footer: (reply) => `记录数: ${reply.records || 0}` },
  InStorageStatics: stockTotal,
  OutStorateDetailStatics: stockTotal,
  FeeDetailStatics: stockTotal,
  InStorageList: {
    // The status arrives either as the word or as the code 2, and both mark the entry.
    row: (row) => (row.InStatus === '作废' || looseEq(row.InStatus, 2) ? { ...row, dynamic: '【作废】' } : row),
    footer: (reply) => `合计记录数: ${reply.records || 0}，合计金额：${reply.AllTotalMoney || 0}`,
  },
  OutStorageList: {
    // Status 2 names who issued the goods, 3 who voided them. Another status gives '', which also
    // replaces a `dynamic` the row brought along.
    row: (row) => {
      const people: Record<string, string> = { 2: `出库人: ${row.Outputer ?? ''}`, 3: `处理人: ${row.ToVoider ?? ''}` }
      return { ...row, dynamic: people[String(row.OutputStatus)] ?? '' }
    },
  },
  RegisterRecordList: { row: (row) => ({ ...row, CallColor: callColour(row.CallFlag) }) },
  ServiceRecordList: {
    row: (row, { session: { orgID } }) => ({
      ...row,
      CURRENT_OrgID: orgID,
      dynamic: isOn(row.DoctorVerifyFlag) ? '√' : '',
    }),
  },
  PredatepList: {
    // Without a `DoctorID` the text says '无'. An ID that comes without a name leaves the name
    // blank.
    row: (row) => ({
      ...row,
      dynamic: `技师：${row.DoctorID ? (row.DoctorID_Name ?? '') : '无'}`,
      colors: appointmentColour(row.PredateState),
    }),
  },
  ReturnRecordList: {
    row: (row, { session }) => {
      // '2024-02-09 00:00:00' becomes '2024-02-09', so the time of day plays no part.
      const planned = String(row.FeedbackDayofPlay ?? '').slice(0, 10)
      // `compareTime` gives 1 when the planned day lies before today: with today at 2024-02-10,
      // the 9th is late and the 10th is not. Follow-ups already done keep their row unchanged.
      const isOverdue = row.FeedbackState === '未回访' && compareTime(planned, get_currentDate(1, session.today), true) === 1
      return isOverdue ? { ...row, colors: '#FF0000' } : row
    },
  },
  PrepayTypeList: prepaidTypeRule,
  PrefertypeList: cardTypeRule,
  PrepaySaleList: prepaidSaleRule,
  PreferList: cardSaleRule,
  FeeList: feeSheetRule,
  FeeListOfLeftMoney: unpaidSheetRule,
  FeeDetailList: feeItemRule,
}

export interface Footer {
  text: string
  shown: boolean
}

/** Makes newly arrived rows ready: what each operation's rows need to be read, and to be opened or not. */
export function processRows(rows: readonly Row[], context: ListContext): Row[] {
  const { step, session } = context
  const rule = step.listApiname && rules[step.listApiname]
  // Marking goes before the rule, so the rule gets the marked row and has the last word on
  // `noInfo`. Without marking the array is still copied, and the caller's stays as it was.
  const marked = step.isDefferOrg ? rows.map((row) => markOrganisation(row, session)) : [...rows]
  if (!rule?.row) return marked
  // A rule drops a row by returning undefined, so the result can be shorter than the input.
  return marked.map((row) => rule.row!(row, context)).filter((row) => row !== undefined)
}

/** Some lists give a row's organisation as its name. */
function markOrganisation(row: Row, { member }: Session): Row {
  // The loose comparison lets '7' equal 7. The name is tried as well, for lists that give it in
  // place of the id.
  const isOurs = looseEq(row.OrgID, member.OrgID) || looseEq(row.OrgID, member.OrgName)
  // Written in both cases, so a `noInfo` that came with the row is replaced.
  return { ...row, noInfo: !isOurs }
}

/** The footer after a reply; undefined leaves it as it was. */
export function readFooter(reply: ListReply, context: ListContext): Footer | undefined {
  const { step } = context
  const rule = step.listApiname && rules[step.listApiname]
  const own = rule?.ownFooter?.(reply, context)
  // An empty own text ends the search here: it returns a hidden footer, and `footer` is not asked.
  // `footer_bar` has no say in this branch.
  if (own !== undefined) return { text: own, shown: Boolean(own) }
  const text = rule?.footer?.(reply, context)
  // The text is returned even when the step hides it; `shown` carries that decision.
  return text === undefined ? undefined : { text, shown: Boolean(step.footer_bar) }
}

/** The guest whose spending the footer tells, in a list of one guest's fee sheets. */
export function footerPatient({ step, extras }: ListContext): unknown {
  return step.footer_bar && step.listApiname === 'FeeList' ? extras.fliter?.PatientID : undefined
}

/**
 * Without a guest or an amount it reads 0 and still shows.
 */
export const spendingFooter = (patient: { TotalPayMoney?: unknown } | undefined): Footer => ({
  text: `累计消费：${patient?.TotalPayMoney || 0}`,
  shown: true,
})
