/*
 * Describes the statistics of spending, recharges and arrears, the forms for their money ranges,
 * and the list of sheets in arrears. One page covers several types of figures: its filter items
 * are tied to a type by `only`, so the conditions change with the selected type. The range items
 * share one list screen and differ by the `StaticsKeysType` they pass: type 0 opens keys of type
 * 4, type 1 those of 5, and type 4 those of 6.
 */
import type { FilterItem } from '../filter-types'
import { choiceFilter } from '../filters'
import { field, line, lines } from '../row-text'
import { arrearsTotal, feeSheet, listedSheetPage, Patient_FeeMoney_List } from '../rows/fees'
import type { Area } from '../types'
import { days, typeItem } from './filters'
import { addKey, bracket, changeKey, keyList } from './keys'

/** Shows the item for this type of figures only. */
const only = (type: number) => ({ showlink: 'RelatedFeeStaticsChoice', showvalue: type, linkShows: true } as const)

/** Opens the ranges of a type. */
const brackets = (label: string, type: number, StaticsKeysType: number, pagetitle: string): FilterItem => ({
  label, FilterType: 'otherEdit', ...only(type),
  nextstep: { steptemplate: 'app/commless/comm_List', screen: 'statistics.RelatedFeeStatics.MoneyStatics_list', fliter: { StaticsKeysType }, pagetitle },
})

/**
 * Serves both the add and the change form unaltered. Unlike age ranges, money ranges have no name
 * field, so a row can be recognised by its two limits only.
 */
const amounts = bracket(['金额最小值', '金额最大值'], 'numberRange:0-9999999', '请输入0-9999999之间的整数', '金额最大值必须大于最小值 !')

/** Guests and members by spending, recharges or arrears. */
export const RelatedFeeStatics = {
  page_statistics: {
    title: '相关统计',
    todaysTitle: '今日新客人消费统计',
    DicTypeName: 'RelatedFeeStaticsChoice',
    filter_default: 'RelatedFeeStaticsChoice',
    listApiname: 'RelatedFeeStatics',
    filterPage_title: '相关统计查询',
    fliterlist: [
      typeItem('RelatedFeeStaticsChoice', '客人累计消费统计'),
      brackets('欠款金额段', 4, 6, '欠款金额段'),
      brackets('消费金额段', 0, 4, '收费金额段'),
      brackets('消费金额段', 1, 5, '收费金额段'),
      { ...choiceFilter('收费技师', 'DoctorID', '所有技师', { dic_type: 'CustomDic', dic_name: 'GetUserList' }), ...only(3) },
      { ...days('0-2'), FieldName: 'PayStartEndTime', ...only(3) },
      {
        label: '累计金额', FieldName: 'minmoney_maxmoney', FilterType: 'numRange', ...only(3),
        min: { label: '最小累计金额', defaultvalue: '0' }, max: { label: '最大累计金额', defaultvalue: '1000' },
        verify: { checktype: ['require', 'price', 'Maxpoint:2'], errorMsg: '请输入数字，小数点后最多2位！' },
      },
    ],
  },

  MoneyStatics_list: {
    ...keyList('收费金额段', 'statistics.RelatedFeeStatics.MoneyStatics_add', 'statistics.RelatedFeeStatics.MoneyStatics_info'),
    defaultMsg: '未设置金额段',
    // `||` also replaces an empty text, not just a missing value: a minimum of 100 without a
    // maximum reads "100-0".
    draw: (row) => lines(line([`${field(row, 'MinValue') || 0}-${field(row, 'MaxValue') || 0}`, '元'])),
  },
  MoneyStatics_add: addKey('新增金额段', amounts),
  MoneyStatics_info: changeKey('金额段设置', amounts),

  Patient_FeeListOfLeftMoney: {
    title: '欠款列表',
    listApiname: 'FeeListOfLeftMoney',
    prepare: feeSheet,
    draw: Patient_FeeMoney_List,
    open: listedSheetPage,
    footer: arrearsTotal,
  },
} satisfies Area
