/*
 * Lays out the rows of a guest's own lists: notes, appointments, follow-ups, lab orders, charges
 * and visits. Every layout includes `elsewhere`, which adds a line with the organisation's name
 * for records of other ones and otherwise yields false, which `lines` drops. Colours mark money
 * owed, refunds and the state of an appointment.
 */
import { aside, field, line, lines, small, technicianText } from '../row-text'
import type { DrawRow } from '../row-types'
import { elsewhere } from './organisation-line'
import { standingTone } from './work'

/**
 * A note without a title shows its date as the main text, so the first line is not left empty.
 */
export const Patient_PatientTips_List: DrawRow = (row, show, session) =>
  lines(
    elsewhere(row, session),
    row.TipTitle ? line(show.ellipsis(row.TipTitle), small(show.getdate(row.Createtime))) : line(show.getdate(row.Createtime)),
    line(small(`填写人：${field(row, 'CreateUser')}`)),
  )

/**
 * One tone serves both the state's text and the row's edge. It is added after the spread, because
 * `lines` returns no tone.
 */
export const Patient_Predatep_List: DrawRow = (row, show, session) => {
  const tone = standingTone({ PredateState: Number(row.PredateState), PredateStyle: Number(row.PredateStyle) })
  return {
    ...lines(
      elsewhere(row, session),
      line(show.getdateTime(row.PredateStartTime), technicianText(row.DoctorID_Name)),
      line(small(show.ellipsis(row.PredateCotent)), { text: field(row, 'PredateState_Name'), tone }),
    ),
    tone,
  }
}

export const Patient_ReturnRecord: DrawRow = (row, show, session) =>
  lines(
    elsewhere(row, session),
    line(`要求日期：${show.getdate(row.FeedbackDayofPlay)}`, field(row, 'FeedbackState')),
    line(small(show.ellipsis(row.FeedbackContent))),
  )

export const Patient_Outmade: DrawRow = (row, show, session) =>
  lines(
    elsewhere(row, session),
    line(show.getdate(row.PlanWearToothDate), technicianText(row.DoctorID_Name)),
    line(small(`${field(row, 'OutmadeType_Name')} ${field(row, 'OutmadeState_Name')}`)),
  )

export const Patient_PayList_patient: DrawRow = (row, show, session) => {
  const isRefund = Number(row.PayIO) === 1
  // A refund takes precedence: with PayIO 1 and a LeftMoneySheetID of 12, the row shows PayIO_Name
  // in red and not the make-up text.
  const isMakeUp = Number(row.LeftMoneySheetID) > 0 && !isRefund
  // Below 2 the price counts, from 2 on the payment. A missing PayFlag becomes NaN, fails the
  // comparison and shows the payment.
  const money = Number(row.PayFlag) < 2 ? row.TotalFee : row.PayMoney
  return lines(
    line(
      [`${show.getdate(row.Createtime)} `, small(field(row, 'PayFlag_Name'), 'grey')],
      [
        isMakeUp ? { text: '补缴欠款', tone: 'red' } : { text: field(row, 'PayIO_Name'), ...(isRefund && { tone: 'red' }) },
        `￥${money ?? 0}`,
      ],
    ),
    line(small(field(row, 'FeeSheetType_Name')), technicianText(row.DoctorID_Name)),
    elsewhere(row, session),
  )
}

export const Patient_FeeMoney_List: DrawRow = (row, show, session) => {
  // Missing amounts are written as 0, so the three figures stay in place. The line is red as soon
  // as LeftMoney is not 0.
  const amounts = `应收￥${row.TotalFee || 0}，实收￥${row.PayMoney || 0}，欠款￥${row.LeftMoney || 0}`
  return lines(
    line(
      `${show.getdate(row.Createtime)} ${field(row, 'PayFlag_Name')}`,
      aside(`${field(row, 'DepartmentID_Name')} 技师：${field(row, 'DoctorID_Name')}`),
    ),
    line(small(amounts, Number(row.LeftMoney) ? 'red' : 'grey')),
    elsewhere(row, session),
  )
}

export const Patient_Service_RecordList: DrawRow = (row, show, session) =>
  lines(line(show.getdate(row.RecordTime), technicianText(row.DoctorID_Name)), elsewhere(row, session))
