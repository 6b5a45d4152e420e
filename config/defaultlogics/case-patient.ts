/*
 * Declares the form for a guest's record and the lists reached from it: memos, unpaid fees and
 * appointments. The entries are configuration objects whose small functions draw rows, derive form
 * values from loaded data, check input and choose what is passed to the next page. The three
 * health fields are built from the exported phrase table, and the two memo forms share their text
 * fields and their check. The fee list takes its drawing, preparation, opening and footer from the
 * shared fee rows.
 */
import { dayOf, minuteOf } from '../../lib/dates'
import type { Params } from '../../records/catalogue'
import { ageAtRegistration, recordFault } from '../../records/patient-record'
import type { PhraseClass } from '../../records/phrases'
import { hidden, onePhoto } from '../common'
import type { FormItem } from '../form-types'
import { aside, field, line, lines, small, technicianText } from '../row-text'
import type { DrawRow } from '../row-types'
import { arrearsTotal, guestsSheet, listedSheetPage, Patient_FeeMoney_List } from '../rows/fees'
import { elsewhere } from '../rows/organisation-line'
import { predateTone } from '../rows/tones'
import { guestName, guestNumber } from '../settings/patient'
import type { Area } from '../types'

/** A guest's health details and their phrases. */
export const healthPhrases = {
  OriginalHistory: { ID: 1, CaseFlow: '原病史', CaseFlowCode: 'Original-Medical-History', FlowLevel: 0, OrderNumber: 1 },
  FamilyHistory: { ID: 2, CaseFlow: '家族史', CaseFlowCode: 'Family-History', FlowLevel: 0, OrderNumber: 2 },
  AllergyDrugs: { ID: 3, CaseFlow: '过敏药物', CaseFlowCode: 'Allergic-Drugs', FlowLevel: 0, OrderNumber: 3 },
} as const satisfies Record<string, PhraseClass>

/**
 * Builds a text field whose label and phrases come from one entry of healthPhrases. The argument
 * is both the key of that entry and the name of the record's field, so each key in the table must
 * equal a field name. For example, 'FamilyHistory' gives the label 家族史 and a list with only the
 * phrase class of ID 2. Renaming a key changes which field the form reads and writes.
 */
const health = (field_value: keyof typeof healthPhrases) => ({
  label: healthPhrases[field_value].CaseFlow,
  field_value,
  showtype: 'textedit' as const,
  CaseFlow: true,
  CaseFlowArr: [healthPhrases[field_value]],
})

/**
 * Used by the form for a new memo and the form for an existing one. Neither text is marked as
 * required, because a memo may have just one of them; memoFault checks the pair.
 */
const memoTexts = [
  { label: '标题', field_value: 'TipTitle', showtype: 'textedit', isCurrentPageEdit: true },
  { label: '详情', field_value: 'TipDetail', showtype: 'textedit', isCurrentPageEdit: true, nulltext: '请输入内容' },
] as const satisfies FormItem[]

/**
 * One of the two texts is enough, so a title without details passes, and so do details without a
 * title. If both are empty or undefined, the message is attached to TipTitle, the first of the two
 * fields in the form. A rule on a single field couldn't express this.
 */
const memoFault = ({ TipTitle, TipDetail }: Params) =>
  TipTitle || TipDetail ? undefined : { field: 'TipTitle', fault: '请输入标题或者详情！' }

/**
 * Draws an appointment in up to three lines: the organisation line from elsewhere, then the guest
 * with the technician, then the start time and state with the shortened content beside them. The
 * tone is added after the spread, so it takes the place of any tone that lines might return.
 */
const Patient_Predatep_List: DrawRow = (row, { show, session }) => {
  // Determined once and used twice, so the state's text and the row as a whole have the same tone.
  const tone = predateTone(row)
  return {
    ...lines(
      elsewhere(row, session),
      line([`${field(row, 'PatientName')} `, small(field(row, 'Mobile'))], technicianText(row.DoctorID_Name, '技师:')),
      line([small(`${minuteOf(row.PredateStartTime)} `), small(field(row, 'PredateState_Name'), tone)], aside(show.ellipsis(row.PredateCotent))),
    ),
    tone,
  }
}

/** A guest's record and the lists that belong to it. */
export const CasePatient = {
  PatientInfo: {
    title: '完善客人信息',
    info_edit: true,
    btn_del: true,
    authset: { btn_del: 'PatientEditAndDelete' },
    getinfoApiname: 'PatientInfo',
    updateApiname: 'PatientUpdate',
    delApiname: 'PatientDelete',
    imgType: '_m',
    // Supplies the age at registration from the loaded record. The RegAge field shows it, and the
    // birthday field falls back on it when it puts its value into words. Both therefore depend on
    // the name RegAge being returned here.
    derive: (data) => ({ RegAge: ageAtRegistration(data) }),
    fault: recordFault,
    // Users who can't edit the phone number save the record as well.
    checksAll: true,
    form_item: [
      ...hidden('Createtime'),
      guestName,
      { ...guestNumber, isAuth_edit: 'ViewMobile' },
      {
        label: '刀具号',
        field_value: 'Email',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:100'],
        errorMsg: '刀具号：请输入最多100个字符或者为空！',
      },
      { label: '性别', field_value: 'Sex', field_text: 'Sex_Name', showtype: 'datapicker', checktype: ['require'], dic_name: 'Sex' },
      {
        label: '档案号',
        field_value: 'DocumentCode',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:50'],
        errorMsg: '档案号: 请输入最长50个字符',
        // Read-only until the organisation's settings have loaded and allow changes.
        fixedBy: 'isCodeFixed',
      },
      {
        label: '出生日期',
        field_value: 'Birthday',
        showtype: 'datepicker',
        wheelstart: '1990-01-01',
        checktype: ['date'],
        // The age is calculated from the birthday, or entered if that is unknown.
        together: ['RegAge'],
        // Uses || and not ??, so an empty string counts as an unknown birthday just like null or
        // undefined. With Birthday '' and RegAge 34 the result is 建档年龄34; with a birthday the age
        // is left out.
        inWords: (birthday, { RegAge }) => String(birthday || `建档年龄${String(RegAge)}`),
      },
      {
        label: '建档年龄',
        field_value: 'RegAge',
        showtype: 'inputedit',
        isnumber: true,
        nulltext: '（须登记）',
        fixedBy: 'Birthday',
        checktype: ['require', 'int', 'numberRange:0-120'],
        errorMsg: '建档年龄: 请输入正确建档年龄(0~120之间)！',
      },
      { label: '地址', field_value: 'Address', showtype: 'inputedit' },
      {
        label: '初次服务技师',
        field_value: 'FirstDoctor',
        field_text: 'FirstDoctorName',
        showtype: 'datapicker',
        haveNulldata: 'asZero',
        checktype: ['require'],
        dic_type: 'CustomDic',
        dic_name: 'GetUserList',
      },
      {
        label: '证件类型',
        field_value: 'CardType',
        field_text: 'CardType_Name',
        showtype: 'datapicker',
        haveNulldata: 'asZero',
        checktype: ['require'],
        dic_name: 'CardType',
      },
      {
        label: '证件号',
        field_value: 'CardCode',
        showtype: 'inputedit',
        checktype: ['require', 'StrMaxLength:100'],
        errorMsg: '证件号：请输入最多100个字符或者为空！',
        showlink: 'CardType',
        showvalue: 0,
      },
      { label: '民族', field_value: 'nationality', showtype: 'inputedit' },

      { label: '客人来源', field_value: 'PatientSource', field_text: 'PatientSource_Name', showtype: 'datapicker', dic_name: 'PatientSource', marginTop: true },
      {
        label: '联系员工',
        field_value: 'RecommendUser',
        field_text: 'RecommendUserName',
        showtype: 'datapicker',
        dic_type: 'CustomDic',
        dic_name: 'GetUserList',
        showlink: 'PatientSource',
        showvalue: [0, 1, 2, 4, 5, 9],
      },
      {
        label: '导流平台',
        field_value: 'RecommendPlatform',
        field_text: 'RecommendPlatformName',
        showtype: 'datapicker',
        dic_type: 'Apidata',
        dic_name: 'CoPlatformList',
        dic_field: 'PlatformName',
        dic_filter: { IsValid: 1 },
        iconBtn: { partner: 'CoPlatform' },
        followsList: true,
        showlink: 'PatientSource',
        showvalue: [0, 1, 2, 3, 5, 9],
      },
      {
        label: '来源说明',
        field_value: 'SourceNote',
        showtype: 'inputedit',
        showlink: 'PatientSource',
        showvalue: [0, 1, 2, 3, 4, 5],
      },
      health('OriginalHistory'),
      health('AllergyDrugs'),
      health('FamilyHistory'),
      { label: '备注', field_value: 'Note', showtype: 'textedit' },

      { label: '照片', field_value: 'PhotoThumbnailFile', showtype: 'Photo', upsetting: onePhoto, marginTop: true },
    ],
  },

  PatientTips_List: {
    title: '客人备忘',
    listApiname: 'PatientTipsList',
    isDefferOrg: true,
    // A memo may have details but no title, as memoFault allows. The date then moves from the
    // right of the title to the start of the line, so such a memo still has a heading to recognise
    // it by. The last line names who wrote it.
    draw: (row, { show, session }) =>
      lines(
        elsewhere(row, session),
        row.TipTitle ? line(show.ellipsis(row.TipTitle), small(dayOf(row.Createtime))) : line(dayOf(row.Createtime)),
        line(small(`填写人:${field(row, 'CreateUser')}`)),
      ),
    addstep: { steptemplate: 'app/defaultlogics/note_registerAdd' },
    nextstep: {
      steptemplate: 'app/defaultlogics/note_registerInfo',
      // PatientNote is taken from the extras this list was opened with, not from the tapped row,
      // which is why the row is unused. The detail page therefore gets the same PatientNote
      // whichever memo is opened.
      extras: (_row, { extras: { PatientNote } }) => ({ PatientNote }),
    },
  },

  note_registerAdd: {
    title: '备忘登记',
    info_edit: true,
    updateApiname: 'PatientTipsNew',
    successMsg: '新建成功',
    fault: memoFault,
    form_item: [
      { label: '登记日期', field_value: 'day', showtype: 'justshow', isFormOnly: true, defaultvalue: 'currentDate' },
      ...memoTexts,
      { label: '登记人', field_value: 'author', field_text: 'author_text', showtype: 'justshow', isFormOnly: true, defaultvalue: 'Member' },
    ],
  },

  note_registerInfo: {
    title: '备忘详情',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'PatientTipsInfo',
    updateApiname: 'PatientTipsUpdate',
    delApiname: 'PatientTipsDelete',
    successMsg: '修改成功',
    btn_update_text: '确定',
    fault: memoFault,
    // The form's 登记日期 field is named day, which is marked isFormOnly, so its value has to be made
    // from the record's Createtime. That is also why Createtime is among the hidden fields:
    // without it there would be nothing to derive the day from.
    derive: ({ Createtime }) => ({ day: dayOf(Createtime) }),
    // Adds the guest's ID from the form's data, the second argument, and not from the parameters,
    // the first. PatientID is a hidden field that the user can't change, and the hidden entry
    // below keeps it in the form so that it can be read here.
    alsoSent: (_params, { PatientID }) => ({ PatientID }),
    form_item: [
      ...hidden('Createtime', 'PatientID'),
      { label: '登记日期', field_value: 'day', showtype: 'justshow', isFormOnly: true },
      ...memoTexts,
      { label: '登记人', field_value: 'CreateUser', field_text: 'CreateUser_Name', showtype: 'justshow' },
    ],
  },

  FeeMoney_List: {
    title: '未付费用',
    listApiname: 'FeeListOfLeftMoney',
    draw: Patient_FeeMoney_List,
    prepare: guestsSheet,
    open: listedSheetPage,
    footer: arrearsTotal,
  },

  Predatep_List: {
    title: '预约记录',
    listApiname: 'PredatepList',
    isDefferOrg: true,
    draw: Patient_Predatep_List,
    addstep: { steptemplate: 'app/defaultlogics/Predatep_add' },
    nextstep: { steptemplate: 'app/defaultlogics/predatepInfo' },
  },
} satisfies Area
