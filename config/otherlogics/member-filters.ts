/*
 * Holds the search conditions for members as plain data. Apart from the query type itself, each
 * condition is spread with `only`, which ties it to certain values of `QueryType`, so that field
 * has to keep its name. The two ranges are built by `end`, which merges a shared unit, checks and
 * visibility into one item per end.
 */
import type { FilterItem } from '../filter-types'

/** Shows the item for these query types only. */
const only = (...types: number[]) => ({ showlink: 'QueryType', showvalue: types, linkShows: true } as const)

/**
 * Both ends of the points range spread this object, so they appear together for query type 4 and
 * carry the same checks.
 */
const points = { suffix: '分', checktype: ['int', 'require'], ...only(4) } as const
/**
 * Query types 5 and 6 share the amount range. Amounts may have decimals, hence `price` in place of
 * `int`.
 */
const money = { suffix: '元', checktype: ['price', 'require'], ...only(5, 6) } as const

/** One end of a range. */
const end = (label: string, FieldName: string, of: typeof points | typeof money, wanted: string): FilterItem =>
  ({ label, FieldName, FilterType: 'inputedit', segment: true, ...of, errorMsg: `${label}: 请输入${wanted}` })

/** The search conditions for members. The query type determines the visible ones. */
export const memberFilters: readonly FilterItem[] = [
  { label: '查询类型', FieldName: 'QueryType', FilterType: 'datapicker', defaultvalue: 1, defaulttext: '姓名手机号查询', dic_name: 'CustomerChoise' },
  {
    label: '查询日期',
    FieldName: 'Createtime',
    FilterType: 'dateRangepicker',
    defaultvalue: 'currentDate',
    Date_segment: '1-1',
    checktype: ['dateRange'],
    errorMsg: '查询日期: 起始时间不可大于终止时间 !',
    ...only(0),
  },
  { label: '姓名/手机号', FieldName: 'KeyWord', FilterType: 'inputedit', ...only(1) },
  { label: '会员来源', FieldName: 'CustomSource', FilterType: 'datapicker', dic_name: 'CustomSource', checktype: ['require'], ...only(2) },
  {
    label: '预付费会员类型',
    FieldName: 'PrepayType',
    FilterType: 'datapicker',
    dic_type: 'Apidata',
    dic_name: 'PrepayTypeList',
    dic_field: 'PrepayTypeName',
    checktype: ['require'],
    ...only(3),
  },
  end('积分最小值', 'MinPoints', points, '正整数'),
  end('积分最大值', 'MaxPoints', points, '正整数'),
  end('金额最小值', 'MinMoney', money, '最多2位小数或者为0'),
  end('金额最大值', 'MaxMoney', money, '最多2位小数'),
  {
    label: '优惠卡类型',
    FieldName: 'PreferTypeID',
    FilterType: 'datapicker',
    dic_type: 'Apidata',
    dic_name: 'PrefertypeList',
    dic_field: 'PreferName',
    checktype: ['require'],
    ...only(7, 8),
  },
]
