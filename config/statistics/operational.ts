/*
 * Describes the statistics of guests, visits, members and appointments as data for generic pages.
 * Each area has a `page_statistics` step whose `nextstep` names the list behind a figure by its
 * screen path, and a row of that list opens the record's page. The chosen type travels under one
 * parameter name, which has to be the same in `filter_default`, `infoParam` and the type's filter
 * item. Age ranges and keywords have lists and forms of their own, which filter items open with a
 * fixed `StaticsKeysType`.
 */
import { clockOf, dayOf } from '../../lib/dates'
import { field, line, lines, small, technicianText } from '../row-text'
import type { DrawRow } from '../row-types'
import { predateTone } from '../rows/tones'
import type { Area } from '../types'
import { timeItems, typeItem } from './filters'
import { addKey, bracket, changeKey, keyList, keyName } from './keys'

/**
 * One list page serves all figures and key lists of these areas. The `screen` beside it decides
 * what it shows, so a wrong screen path fails even though this address is right.
 */
const list = 'app/commless/comm_List'

const ages = bracket(['最小年龄', '最大年龄'], 'numberRange:0-100', '年龄: 请输入0-100之间的整数', '最大年龄不得小于最小年龄 !')
/**
 * `form_item` has to follow the spread, because it replaces the list from `ages`; the other keys
 * of `ages` stay. The name comes first, then the two limits. Adding and changing a range share
 * this form.
 */
const ageForm = { ...ages, form_item: [keyName('年龄段起名', '名字'), ...ages.form_item] }

export const PatientStatics = {
  page_statistics: {
    title: '客人统计',
    Statistics_text: '按客人性别统计',
    DicTypeName: 'PatientStaticsChoice',
    filter_default: 'PatientStaticsChoice',
    listApiname: 'PatientStatics',
    filterPage_title: '客人查询',
    fliterlist: [
      typeItem('PatientStaticsChoice', '按客人性别统计'),
      ...timeItems,
      {
        label: '客人年龄段', FilterType: 'otherEdit', showlink: 'PatientStaticsChoice', showvalue: [0, 1],
        nextstep: { steptemplate: list, screen: 'statistics.PatientStatics.Patient_Age', fliter: { StaticsKeysType: 2 } },
      },
    ],
    nextstep: { steptemplate: list, screen: 'statistics.PatientStatics.PatientPage_list', infoParam: 'PatientStaticsChoice', timePart: 'Createtime' },
  },

  PatientPage_list: {
    title: '客人清单',
    defaultMsg: '暂无客人',
    listApiname: 'PatientList',
    authset: { list_tap: 'CaseCenter' },
    // The space is added after the name has been shortened, so it separates name and sex even if
    // the name is cut.
    draw: (row, { show }) => lines(
      line([`${show.ellipsis_small(row.PatientName)} `, small(field(row, 'Sex_Name'))], small(dayOf(row.Createtime))),
      line(small(`电话: ${field(row, 'Mobile')}`)),
    ),
    nextstep: { steptemplate: 'app/defaultlogics/Patient_caseInfo' },
  },

  Patient_Age: {
    ...keyList('客人年龄段', 'statistics.PatientStatics.PatientAge_add', 'statistics.PatientStatics.PatientAge_info'),
    defaultMsg: '未设置年龄段',
    // Only a missing limit becomes 0: a row with MinValue 18 and no MaxValue reads "18-0岁".
    draw: (row) => lines(line(field(row, 'StaticsKeysName'), `${row.MinValue ?? 0}-${row.MaxValue ?? 0}岁`)),
  },
  PatientAge_add: addKey('客人年龄段登记', ageForm),
  PatientAge_info: changeKey('客人年龄段设置', ageForm),
} satisfies Area

/** Statistics of visits by keywords in one part of their record. */
const keywords = (part: string, type: number, StaticsKeysType: number) => ({
  label: `【${part}】关键词`, FilterType: 'otherEdit', showlink: 'RecordStaticsChoice', showvalue: type, linkShows: true,
  nextstep: { steptemplate: list, screen: 'statistics.ServiceRecordStatics.Statics_List', fliter: { StaticsKeysType }, pagetitle: `【${part}】关键词` },
} as const)
/**
 * Used for adding and for changing, so both forms keep the same single field.
 */
const keywordForm = { form_item: [keyName('关键词', '关键词')] }

/**
 * The types come from the code list ServiceStaticsChoice, but the chosen one is sent as
 * RecordStaticsChoice, the name that the keyword items also watch. Types 3, 4 and 5 each show one
 * keyword item, which opens the key list with StaticsKeysType 0, 1 or 3. Choosing type 4, for
 * example, offers the keywords of 计划 and lists keys of type 1. Number 2 is taken by the age ranges
 * above.
 */
export const ServiceRecordStatics = {
  page_statistics: {
    title: '到店统计',
    Statistics_text: '按技师统计',
    DicTypeName: 'ServiceStaticsChoice',
    filter_default: 'RecordStaticsChoice',
    listApiname: 'ServiceRecordStatics',
    // The range needs both ends even for a single day: for 2024-02-10 it is "2024-02-10 -
    // 2024-02-10". The key of the type has to equal `filter_default`.
    todays: (today) => ({ RecordStaticsChoice: 1, TimeStaticsChoice: 0, StartEndDate: `${today} - ${today}` }),
    filterPage_title: '到店查询',
    fliterlist: [typeItem('RecordStaticsChoice', '按初复诊统计'), ...timeItems, keywords('诊断', 3, 0), keywords('计划', 4, 1), keywords('处置', 5, 3)],
    nextstep: { steptemplate: list, screen: 'statistics.ServiceRecordStatics.RecordStatics_list', infoParam: 'RecordStaticsChoice', timePart: 'Createtime' },
  },

  RecordStatics_list: {
    title: '到店记录',
    defaultMsg: '无到店记录',
    listApiname: 'ServiceRecordList',
    // The day shown is RecordTime, which may differ from the Createtime that the statistic names
    // as `timePart`.
    draw: (row) =>
      lines(
        line(`${field(row, 'PatientName')} ${field(row, 'Mobile')}`, technicianText(row.DoctorID_Name, '技师: ')),
        line(small(dayOf(row.RecordTime))),
      ),
    nextstep: { steptemplate: 'app/defaultlogics/ServiceRecord_Info' },
  },

  Statics_List: {
    ...keyList('统计关键词', 'statistics.ServiceRecordStatics.Statics_add', 'statistics.ServiceRecordStatics.Statics_info'),
    defaultMsg: '未设置关键词',
    draw: (row) => lines(line(field(row, 'StaticsKeysName'))),
  },
  Statics_add: addKey('关键词新建', keywordForm),
  Statics_info: changeKey('关键词设置', keywordForm),
} satisfies Area

/**
 * Has no `todays`, unlike the visits and appointments, so the initial conditions are left to the
 * server.
 */
export const CustomerStatics = {
  page_statistics: {
    title: '会员统计',
    Statistics_text: '按会员充值类别统计',
    DicTypeName: 'CustomerStaticsChoice',
    filter_default: 'CustomerStaticsChoice',
    listApiname: 'CustomerStatics',
    filterPage_title: '会员查询',
    fliterlist: [typeItem('CustomerStaticsChoice', '按会员充值类别统计', '类型选择'), ...timeItems],
    nextstep: { steptemplate: list, screen: 'statistics.CustomerStatics.CustomerPage_list', infoParam: 'CustomerStaticsChoice', timePart: 'Createtime' },
  },

  CustomerPage_list: {
    title: '会员清单',
    defaultMsg: '暂无会员',
    listApiname: 'CustomerList',
    draw: (row, { show }) => lines(
      line([`${show.ellipsis_small(row.CustomerName)} `, small(dayOf(row.Createtime))], field(row, 'Mobile')),
      line(small(field(row, 'PrepayType_Name')), small(field(row, 'CustomSource_Name'))),
    ),
    nextstep: { steptemplate: 'app/otherlogics/Customer_info' },
  },
} satisfies Area

const PredateStatics_RecordList: DrawRow = (row) => {
  const { PredateStartTime: start, PredateEndTime: end } = row
  // Needs both ends, otherwise the time is left out. The day is taken from the start alone, as in
  // "2024-02-10 09:00-10:30 ". The space at the end separates it from the state that follows.
  const time = start && end ? `${dayOf(start)} ${clockOf(start)}-${clockOf(end)} ` : ''
  // Determined once, because the state's text and the whole row have to show the same tone.
  const tone = predateTone(row)
  // `tone` stands after the spread, so it applies whatever `lines` returns.
  return {
    ...lines(
      line([`${field(row, 'PatientName')} `, small(field(row, 'Mobile'))], `预约: ${field(row, 'DoctorID_Name')}`),
      line({ text: field(row, 'PredateCotent'), small: true, cut: true }),
      line([small(time), small(field(row, 'PredateState_Name'), tone)]),
    ),
    tone,
  }
}

/**
 * The list's key is spelt PredatepPage_list, and the path in `nextstep` repeats that spelling.
 * Paths are plain strings to the compiler, so rename both together; the route test finds a
 * mismatch. `timePart` is the start of the appointment here, not the creation time as in the other
 * areas.
 */
export const PredateStatics = {
  page_statistics: {
    title: '预约统计',
    Statistics_text: '按预约技师统计',
    DicTypeName: 'PredateStaticsChoice',
    filter_default: 'PredateStaticsChoice',
    listApiname: 'PredateStatics',
    todays: (today) => ({ PredateStaticsChoice: 1, TimeStaticsChoice: 0, StartEndDate: `${today} - ${today}` }),
    filterPage_title: '预约查询',
    fliterlist: [typeItem('PredateStaticsChoice', '按预约类型统计', '类型选择'), ...timeItems],
    nextstep: { steptemplate: list, screen: 'statistics.PredateStatics.PredatepPage_list', infoParam: 'PredateStaticsChoice', timePart: 'PredateStartTime' },
  },

  PredatepPage_list: {
    title: '预约记录',
    defaultMsg: '暂无预约',
    listApiname: 'PredatepList',
    draw: PredateStatics_RecordList,
    nextstep: { steptemplate: 'app/defaultlogics/predatepInfo' },
  },
} satisfies Area
