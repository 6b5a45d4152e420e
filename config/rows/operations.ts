/*
 * Lays out rows for purchases, goods received, closures, health plans and appointments. Each
 * function picks fields from the row and hands them to `line` and `lines`, which drop empty texts
 * and empty lines, so a condition can simply yield false where a mark does not apply.
 */
import { isOn } from '../../core/lists'
import { field, line, lines, small, technicianText } from '../row-text'
import type { DrawRow, Row } from '../row-types'

/**
 * Only state 2 is green; a missing state becomes NaN and is red like the others.
 */
export const Purchase_list: DrawRow = (row, show) =>
  lines(
    line(
      [`${show.getdate(row.Createtime)} `, small(field(row, 'PlanPerson_Name'), 'grey')],
      { text: field(row, 'PurchaseState_Name'), tone: Number(row.PurchaseState) === 2 ? 'green' : 'red' },
    ),
  )

/** Marks goods that came in by a purchase. */
export const fromPurchase = ({ PurchaseID }: Row) => Number(PurchaseID) > 0 && small('【采购入库】', 'blue')

/**
 * Both marks are optional and independent: goods from a purchase with InStatus 2 show the two of
 * them around the date.
 */
export const InStorage_list: DrawRow = (row, show) =>
  lines(
    line(
      [`${field(row, 'ProductID_Name')} `, small(field(row, 'style'), 'grey')],
      `数量:${field(row, 'Num')}`,
    ),
    line(
      [Number(row.InStatus) === 2 && small('【作废】', 'red'), small(show.getdate(row.Createtime)), fromPurchase(row)],
      small(`入库人：${field(row, 'CreateUser')}`),
    ),
  )

export const StopWork_list: DrawRow = (row, show) => {
  // Null and an empty text also become 0 and so count as a closure, while a missing field becomes
  // NaN and shows the user.
  const isClosure = Number(row.StopWorkType) === 0
  const from = `从${field(row, 'StartDate')} ${field(row, 'FromScheduleNoOfStartDate_Name')} 开始`
  const to = `到${field(row, 'EndDate')} ${field(row, 'ToScheduleNoOfEndDate_Name')} 结束`
  return lines(
    line(isClosure ? { text: '整个单位', tone: 'blue' } : field(row, 'User'), small(show.ellipsis(row.StopWorkNote))),
    line(small(from)),
    line(small(to)),
  )
}

export const HealthPlan_list: DrawRow = (row, show) =>
  lines(
    line(
      [field(row, 'PatientName'), !isOn(row.Status) && { text: '【停用】', tone: 'red' }],
      { text: field(row, 'HealthType'), cut: true },
    ),
    line(small(`计划保健：${show.getdate(row.HealthPlanDate)}`), small(field(row, 'NoticeStatus_Name'))),
  )

export const PredateStatics_RecordList: DrawRow = (row, show) => {
  const { PredateStartTime: start, PredateEndTime: end } = row
  // The time needs both ends; if one is missing, only the state is left on the line. The date is
  // taken from the start alone.
  const time = start && end ? `${show.getdate(start)} ${show.getTime(start)}-${show.getTime(end)} ` : ''
  return lines(
    line(`${field(row, 'PatientName')} ${field(row, 'Mobile')}`, `预约: ${field(row, 'DoctorID_Name')}`),
    line({ text: field(row, 'PredateCotent'), small: true, cut: true }),
    line(small(time + field(row, 'PredateState_Name'))),
  )
}

export const PredateStatics_RecordStaticsList: DrawRow = (row, show) =>
  lines(
    line(`${field(row, 'PatientName')} ${field(row, 'Mobile')}`, technicianText(row.DoctorID_Name)),
    line(small(show.getdate(row.RecordTime))),
  )
