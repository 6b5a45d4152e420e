/*
 * Configures today's queue and builds three variants of the form for registering a guest. The
 * variants are assembled from the same field constants and save through the same API. They adapt
 * copies of the fields by mapping over them, so no variant affects another. Two of them take known
 * values and turn the matching pickers into plain text that is still submitted.
 */
import { clockOf } from '../../lib/dates'
import { group_list } from '../../lib/lists'
import { halfDay, queueNumber, RegisterTimeType } from '../../records/registration'
import { hasRight, type Rights } from '../../records/rights'
import { chargeCategories, shifts } from '../common'
import { choiceFilter } from '../filters'
import type { FormItem, PickerSource } from '../form-types'
import { amount, field, line, lines, small } from '../row-text'
import { callTone } from '../rows/tones'
import type { Area, Step } from '../types'

/** Today's queue at the front desk. */
export const regRecord = {
  page_list: {
    title: '今日挂号',
    listApiname: 'RegisterRecordList',
    listfliter: { defaultregisterdate: 1 },
    fliterlist: [
      choiceFilter('收费大类', 'DepartmentID', '全部', chargeCategories),
      choiceFilter('状态', 'CallFlag', '所有状态', { dic_name: 'CallFlag' }),
      choiceFilter('技师', 'RegisterDoctorID', '全部技师', { dic_type: 'CustomDic', dic_name: 'GetUserList' }),
    ],
    // The same tone colours the state's text and the row. Guests with an appointment also get an
    // orange mark with its time.
    draw: (row, { show }) => ({
      ...lines(line(
        [
          `${queueNumber(amount(row, 'RegisterNo'))} `,
          `${show.ellipsis_small(row.PatientName)} `,
          small(`${field(row, 'DepartmentName')} ${field(row, 'RegisterDoctorName')}`),
          Boolean(row.IsPredated) && small(`【预约号${clockOf(row.PredateTime)}】`, 'orange'),
        ],
        { text: field(row, 'CallFlag_Name'), tone: callTone(row) },
      )),
      tone: callTone(row),
    }),
    addstep: { steptemplate: 'app/defaultlogics/regRecordAdd' },
    nextstep: { steptemplate: 'app/defaultlogics/regRecord_info' },
  },
} satisfies Area

/**
 * Builds a required picker that starts with the first entry of its source. The source is spread
 * last, so it could override these settings.
 */
const choice = (label: string, field_value: string, field_text: string, source: PickerSource): FormItem => ({
  label, field_value, field_text, showtype: 'datapicker', checktype: ['require'], defaultvalue: 'firstData', ...source,
})

/**
 * The texts in fieldbefore belong to showfield by position: none before the sex, 手机号： before the
 * phone number. As this isn't a datapicker, asking and readOnlyIfKnown leave it unchanged, and
 * each form sets its messages directly.
 */
const guest: FormItem = {
  label: '客人姓名',
  field_value: 'PatientID',
  field_text: 'PatientName',
  showtype: 'Patientselect',
  defaulttext: '',
  showfield: ['Sex_Name', 'Mobile', 'DocumentCode'],
  fieldbefore: ['', '手机号：', '档案号：'],
  checktype: ['require'],
  errorMsg: '您还未选择客人',
}

const shift = choice('挂号时间', 'RegisterTimeType', 'RegisterTimeType_Name', shifts)

const technician = choice('挂号技师', 'RegisterDoctorID', 'RegisterDoctor_Name', {
  dic_type: 'Apidata',
  dic_name: 'UserList',
  dic_field: 'UserName',
  // A function, because the organisation is known only when the picker is used. It narrows the
  // list to users of that organisation with Status 1, the latest created first.
  getFilterFn: ({ CurrentOrgID }) => ({ Status: 1, OrgID: CurrentOrgID, page: -1, rows: -1, sidx: 'Createtime', sord: 'desc' }),
})

const category = choice('收费大类', 'DepartmentID', 'DepartmentName', chargeCategories)
const visitType = choice('到店类型', 'RecordType', 'RecordType_Name', { dic_name: 'RecordType' })

/**
 * Closes each of the three forms. dic_field and dic_fix match by position, so a price of 20
 * appears as 20元 and the service's name stays as it is.
 */
const payment: readonly FormItem[] = [
  choice('挂号费别', 'ServiceID', 'ServiceName', {
    dic_type: 'Apidata',
    dic_name: 'ServiceList',
    dic_filter: { DepartmentID: 9 },
    dic_field: ['ServiceName', 'CommonPrice'],
    dic_fix: [{}, { suffix: '元' }],
    extra_field: 'CommonPrice',
  }),
  choice('支付方式', 'PayTypeSales', 'PayTypeSalesName', { dic_name: 'PayTypeSales' }),
  { label: '备注', field_value: 'Note', showtype: 'textedit', group_no: 1 },
]

const saved = { info_edit: true, updateApiname: 'RegisterRecordNew' } satisfies Step

/**
 * Names the field in the message, as in 请选择收费大类, and replaces any message a picker already has.
 * Fields of other types are returned as they are.
 */
const asking = (item: FormItem): FormItem => (item.showtype === 'datapicker' ? { ...item, errorMsg: `请选择${item.label}` } : item)

/** The form for registering a guest for a shift. It proposes the user as the technician if they are one. */
export const atDesk = (rights: Rights): Step => ({
  ...saved,
  title: '挂号',
  successMsg: '挂号成功',
  form_item: [
    { ...guest, defaulttext: '选择客人', errorMsg: '请选择客人' },
    visitType,
    { ...shift, emptyMsg: '本单位未设置班次，不能挂号。请在“设置”-“业务设置”-“使用设置”中设置班次。' },
    category,
    hasRight(rights, 'Doctor') ? { ...technician, defaultvalue: 'Member' } : technician,
    ...payment,
  ].map(asking),
})

/** Makes fields with known values read-only. */
const readOnlyIfKnown = (known: Readonly<Record<string, unknown>>) => (item: FormItem): FormItem =>
  (item.showtype === 'datapicker' && known[item.field_value ?? ''] !== undefined ? { ...item, showtype: 'justshow', isSubmit: true } : item)

/** The form for registering a guest with a technician who works today, in one of the technician's shifts if none is given. */
export function withTechnician(known: Readonly<Record<string, unknown>>): Step {
  // Created on each call, because its filter depends on the technician in known.
  const ownShift = choice('挂号时间', 'RegisterTimeType', 'RegisterTimeType_Name', {
    dic_type: 'Apidata',
    dic_name: 'JobSchedulingStuffList',
    getFilterFn: ({ CurrentOrgID }) => ({ OrgID: CurrentOrgID, UserID: known.RegisterDoctorID }),
    // Keeps only the rows marked 上班 and groups them by shift, so that a shift repeated in the
    // schedule is offered once. A shift without a name gets one from its number: 2 becomes 班次2.
    getPickerDataAfter: (rows) => group_list(rows.filter(({ WorkMsg }) => WorkMsg === '上班'), 'WeekScheduleNo', 'WeekScheduleNo_Name')
      .map(({ WeekScheduleNo, WeekScheduleNo_Name }) => ({ value: WeekScheduleNo as number, text: String(WeekScheduleNo_Name ?? `班次${String(WeekScheduleNo)}`) })),
  })
  // The explicit undefined matters: it removes the preset first entry, so the category and the
  // service must be chosen deliberately. Payment starts at 0 with its text 现金.
  const starts: Readonly<Record<string, Pick<FormItem, 'defaultvalue' | 'defaulttext'>>> = {
    DepartmentID: { defaultvalue: undefined }, ServiceID: { defaultvalue: undefined }, PayTypeSales: { defaultvalue: 0, defaulttext: '现金' },
  }
  const starting = (item: FormItem): FormItem => ({ ...item, ...starts[item.field_value ?? ''] })
  // The order of the last two steps matters. asking recognises pickers by their showtype, which
  // readOnlyIfKnown changes to justshow, so the messages must be set first.
  return {
    ...saved,
    title: '挂号登记',
    successMsg: '挂号成功!',
    form_item: [
      { ...guest, fieldbefore: ['', '手机：', '档案号：'], errorMsg: '您还没有选择客人' },
      ownShift, category, technician, visitType, ...payment,
    ].map(starting).map(asking).map(readOnlyIfKnown(known)),
  }
}

/** The form for registering a guest for the morning or afternoon. Details from the appointment are read-only. */
export function forHalfDay(time: string, isBooked: boolean, known: Readonly<Record<string, unknown>> = {}): Step {
  // Serves as the preset value and as the key to its text, so the two can't disagree.
  const half = halfDay(time)
  // Takes the shift field but replaces its source with the dictionary of half days, since an
  // appointment's time gives a half day and not a shift.
  const asHalf: FormItem = {
    ...shift, dic_type: 'GetDictionary', dic_name: 'RegisterTimeType', defaultvalue: half, defaulttext: RegisterTimeType[half], errorMsg: '请选择挂号时间!',
  }
  const booked: FormItem = { label: '预约时间', field_value: 'PredateTime', showtype: 'justshow' }
  // A booking changes the title and adds the time. By default known is empty and nothing becomes
  // read-only; a null value in it does count as known, because only undefined is excluded. Only
  // the category passes through asking here.
  return {
    ...saved,
    title: isBooked ? '预约挂号登记' : '挂号登记',
    form_item: [guest, ...isBooked ? [booked] : [], asHalf, asking(category), technician, visitType, ...payment].map(readOnlyIfKnown(known)),
  }
}
