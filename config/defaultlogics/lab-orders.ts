/*
 * Configures lab orders from registration to payment: the list, the form for a new order, three
 * edit forms and the forms for the items of an order. The edit forms load and save the same record
 * through shared settings, but each covers a different part: the details, the state or the
 * payment. Adding an order leads on to its detail page with the new ID. Items present the many
 * fields of the tooth chart as one form field and expand them again when they are sent.
 */
import { dayOf } from '../../lib/dates'
import { text, words } from '../../lib/text'
import type { Params } from '../../records/catalogue'
import { isInWork, paymentFault, stateTime } from '../../records/lab'
import type { PhraseClass } from '../../records/phrases'
import { quadrants, teethInWords, toothFieldsOf, toothmapOf } from '../../records/tooth'
import { factoryMobile, technicians, withDefaults } from '../common'
import type { FormItem } from '../form-types'
import { field, line, lines, small, technicianText } from '../row-text'
import { elsewhere } from '../rows/organisation-line'
import type { Area, Step } from '../types'

/**
 * The add and edit forms both start from these fields. The add form maps them to copies and lays
 * the entries of atFirst over them, so a lab is required in a new order but may stay empty in a
 * stored one. An entry's checktype replaces the one given here; the two aren't merged.
 */
const order: FormItem[] = [
  { label: '技师', field_value: 'DoctorID', field_text: 'DoctorID_Name', showtype: 'datapicker', checktype: ['checkPicker', 'require'], ...technicians },
  { label: '加工类型', field_value: 'OutmadeType', field_text: 'OutmadeType_Name', showtype: 'datapicker', checktype: ['checkPicker', 'require'], dic_name: 'OutmadeType' },
  { label: '计划戴走日期', field_value: 'PlanWearToothDate', showtype: 'datepicker', checktype: ['date'] },
  {
    label: '加工单位',
    field_value: 'FinishedFactoryID',
    field_text: 'FinishedFactoryID_Name',
    showtype: 'datapicker',
    haveNulldata: 'asZero',
    dic_type: 'Apidata',
    dic_name: 'FinishedFactoryList',
    dic_field: 'FinishedFactoryName',
    extra_field: 'Mobile',
    iconBtn: { partner: 'FinishedFactory' },
    follows: factoryMobile,
    together: ['FinishedFactoryMobile'],
  },
  { label: '加工单位联系电话', field_value: 'FinishedFactoryMobile', showtype: 'justshow' },
  { label: '加工单编号', field_value: 'OutmadeName', showtype: 'inputedit', checktype: ['StrMaxLength:100'], errorMsg: '加工单编号: 请输入最多100个字符或者为空' },
  {
    label: '登记时间', field_value: 'Createtime', showtype: 'datepicker', datetype: 'datetime', checktype: ['datetime', 'require'], isAuth_edit: 'SetPayMoneyTime', isSubmit: true,
  },
  { label: '备注', field_value: 'Note', showtype: 'textedit', group_no: 1 },
]

/** Fields that are only required or preset in new orders. */
const atFirst: Readonly<Record<string, Pick<FormItem, 'auth' | 'checktype'>>> = { DoctorID: { auth: 'Doctor' }, FinishedFactoryID: { checktype: ['require'] } }

/**
 * Spread into the forms for the details, the state and the payment. The three therefore act on one
 * record, and each must limit its fields to its own part.
 */
const stored = {
  info_edit: true,
  getinfoApiname: 'OutmadeInfo',
  updateApiname: 'OutmadeUpdate',
} satisfies Step

/** The times of the states. If the user may not set them, the server does, and they aren't sent. */
const stateTimes = ['StateTime', 'sendTime', 'backTime', 'trueSwearTime'] as const
/**
 * Builds the field for the moment of one or more states. The type of field_value admits only names
 * from stateTimes, so a field made here is also covered by the alsoSent of the state form. The
 * last argument gives the states in which it is shown: sendTime belongs to state 1, StateTime to
 * 3, 4 and 6.
 */
const stateMoment = (label: string, field_value: (typeof stateTimes)[number], showvalue: FormItem['showvalue']): FormItem => ({
  label, field_value, showtype: 'datepicker', datetype: 'datetime', checktype: ['datetime', 'require'], isAuth_edit: 'SetPayMoneyTime', isSubmit: true,
  showlink: 'OutmadeState', showvalue, linkShows: true,
})
/**
 * Ties the person and the time of payment to the answer 1 in IsPayToManufactor, so they show only
 * for a settled order.
 */
const oncePaid = { showlink: 'IsPayToManufactor', showvalue: 1, linkShows: true } as const

/**
 * Wraps a single phrase class in the two properties that a text field needs. The number serves as
 * both ID and OrderNumber, so phrases(18, …) gives 18 for each.
 */
const phrases = (ID: number, CaseFlow: string, CaseFlowCode: string) =>
  ({ CaseFlow: true, CaseFlowArr: [{ ID, CaseFlow, CaseFlowCode, FlowLevel: 0, OrderNumber: ID } satisfies PhraseClass] })

/** All fields of the tooth chart as one. */
const [firstQuadrant, ...restOfChart] = [...quadrants, 'ChildFlag'] as const
/**
 * A form item has one field_value, so the first quadrant takes that place and the remaining
 * quadrants and ChildFlag follow in levelparam under their own names. Changing the quadrants in
 * the tooth records changes this item as well.
 */
const teeth: FormItem = {
  label: '牙位',
  field_value: firstQuadrant,
  showtype: 'hidden',
  levelparam: restOfChart.map((field) => ({ field, fieldname: field })),
  together: ['ToothNum'],
  // Ignores the first quadrant's value, because the words describe the whole chart and have to be
  // built from all of the data. With a ToothNum of 3 they end in （数量：3）.
  inWords: (_first, data) => text`${teethInWords(data)}（数量：${data.ToothNum}）`,
}

/**
 * The base of the forms for adding and editing an item. It has no API names, which each form adds
 * for itself.
 */
const item = {
  info_edit: true,
  // Rebuilds the chart from the form's data and turns it back into separate fields, so the
  // quadrants are sent as a set even if only one was changed. ChildFlag is written last and
  // becomes 0 when it is empty, null or undefined, so it is sent with a definite value.
  alsoSent: (_params: Params, data: Params): Params => ({ ...toothFieldsOf(toothmapOf(data)), ChildFlag: data.ChildFlag || 0 }),
  form_item: [
    teeth,
    { label: '加工项目', field_value: 'ToothMadeDetail', showtype: 'textedit', checktype: ['require'], errorMsg: '加工项目: 不可为空!', ...phrases(18, '加工内容', 'Outmade-Detail') },
    { label: '材料', field_value: 'OutMadeMaterial', showtype: 'textedit', ...phrases(20, '加工材料', 'Outmade-Material') },
    { label: '色号', field_value: 'ToothColor', showtype: 'textedit', ...phrases(19, '色号', 'Color') },
    { label: '加工数量', field_value: 'ToothNum', showtype: 'inputedit', isnumber: true, checktype: ['int'], errorMsg: '加工数量：请输入整数！' },
    { label: '备注', field_value: 'Note', showtype: 'textedit' },
  ],
} satisfies Step

/** Orders to denture labs. */
export const Outmade = {
  /** The orders of one guest. */
  page_list: {
    title: '义齿加工',
    listApiname: 'OutmadeList',
    // The planned wearing date leads the row, with the technician beside it; the type and state
    // follow in small text.
    draw: (row, { session }) =>
      lines(
        elsewhere(row, session),
        line(dayOf(row.PlanWearToothDate), technicianText(row.DoctorID_Name, '技师:')),
        line(small(`${field(row, 'OutmadeType_Name')} ${field(row, 'OutmadeState_Name')}`)),
      ),
    addstep: { steptemplate: 'app/common/comm_add', screen: 'defaultlogics.Outmade.Outmade_add' },
    nextstep: { steptemplate: 'app/defaultlogics/Outmade_Info', extras: ({ ID, PatientID }) => ({ fliter: { ID, PatientID } }) },
  },

  Outmade_add: {
    title: '义齿加工登记',
    info_edit: true,
    updateApiname: 'OutmadeNew',
    form_item: withDefaults(order, { DoctorID: 'userAuth', Createtime: 'currentTimes' }).map((one) => ({ ...one, ...atFirst[one.field_value ?? ''] })),
    gotoview: { steptemplate: 'app/defaultlogics/Outmade_Info', extras: (ID, { PatientID }) => ({ fliter: { ID, PatientID } }) },
  },

  OutmadeInfo_edit: { ...stored, title: '义齿详情编辑', mayChange: ({ OutmadeState }) => isInWork(Number(OutmadeState)), form_item: order },

  OutmadeStatus_edit: {
    ...stored,
    title: '义齿状态',
    // Returns an entry for each of the four times, with undefined in place of an empty value. If
    // only sendTime is filled in, it keeps its value and the other three become undefined. Using
    // the full list of names, and not just those present, lets an empty string in the parameters
    // be overridden too.
    alsoSent: (params) => Object.fromEntries(stateTimes.map((name) => [name, params[name] || undefined])),
    form_item: [
      {
        label: '加工状态', field_value: 'OutmadeState', field_text: 'OutmadeState_Name', showtype: 'datapicker', checktype: ['checkPicker', 'require'], dic_name: 'OutmadeState',
        together: stateTimes,
        // Shows the state's name with the one time that belongs to it. stateTime maps the state to
        // the name of that field, and Number is needed because the form may hold the state as
        // text.
        inWords: (state, data) => words(data.OutmadeState_Name, data[stateTime(Number(state)).field]),
      },
      {
        label: '处理人员', field_value: 'StateUser', field_text: 'StateUser_Name', showtype: 'justshow', isSubmit: true,
        showlink: 'OutmadeState', showvalue: [1, 2, 3, 4, 5, 6], linkShows: true,
      },
      stateMoment('处理时间', 'StateTime', [3, 4, 6]),
      stateMoment('送活日期', 'sendTime', 1),
      stateMoment('回活日期', 'backTime', 2),
      stateMoment('实际戴牙日期', 'trueSwearTime', 5),
      { label: '备注', field_value: 'OutmadeStateNote', showtype: 'textedit' },
    ],
  },

  OutmadePay_edit: {
    ...stored,
    title: '义齿加工厂结算',
    // Checks the amount and the payment together through paymentFault. Whatever the message says,
    // it is shown at OutmadeMoney; undefined means that the form may be saved.
    fault(data) {
      const fault = paymentFault(data)
      return fault ? { fault, field: 'OutmadeMoney' } : undefined
    },
    form_item: [
      { label: '结算金额', field_value: 'OutmadeMoney', showtype: 'inputedit', isnumber: true },
      { label: '是否已结算', field_value: 'IsPayToManufactor', field_text: 'IsPayToManufactor_Name', showtype: 'datapicker', checktype: ['require'], dic_name: 'YesOrNo' },
      { label: '结算人员', field_value: 'PayPerson', field_text: 'PayPerson_Name', showtype: 'justshow', isSubmit: true, ...oncePaid },
      {
        label: '结算时间', field_value: 'PayTime', showtype: 'datepicker', checktype: ['require', 'date'], errorMsg: '请输入结算时间!',
        isAuth_edit: 'SetPayMoneyTime', isSubmit: true, ...oncePaid,
      },
      { label: '备注', field_value: 'PayNote', showtype: 'textedit' },
    ],
  },

  OutmadeDetail_add: { ...item, title: '添加义齿加工内容', updateApiname: 'OutmadeDetailNew', successMsg: '新建成功！' },
  OutmadeDetail_edit: {
    ...item,
    title: '义齿加工内容详情',
    getinfoApiname: 'OutmadeDetailInfo',
    updateApiname: 'OutmadeDetailUpdate',
    successMsg: '修改成功！',
  },
} satisfies Area
