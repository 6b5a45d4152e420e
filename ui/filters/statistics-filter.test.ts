/*
 * Checks `statisticsFilter` by laying a case's choices over the panel's starting values. Days,
 * months and years are entered in different fields but leave in the one parameter `StartEndDate`,
 * with zeros for the parts they lack. Refused cases return a message instead of an answer.
 */
import { expect, test } from 'vitest'
import type { FilterItem } from '../../config/filter-types'
import { timeItems, typeItem } from '../../config/statistics/filters'
import { onDay, session } from '../../core/testing'
import { startFilters } from './conditions'
import { setPeriod } from './values'
import { statisticsFilter } from './statistics-filter'

// The default period is the current day, so the expected texts need a fixed date.
onDay('2024-02-10')

const items = [typeItem('PatientStaticsChoice', '按客人性别统计'), ...timeItems]
const confirmed = (chosen: object, of: readonly FilterItem[] = items) => statisticsFilter(of, { ...startFilters(of, session()), ...chosen })
const years = (StartYear: string, EndYear: string) => ({ TimeStaticsChoice: 3, TimeStaticsChoice_text: '按年统计', StartYear, EndYear })
/**
 * Builds what a picked range stores: the months '2021-03' and '2021-05' become '2021-03-00 -
 * 2021-05-00'. The name must belong to one of `items`.
 */
const range = (name: string, from: string, to: string) => setPeriod(items.find(({ FieldName }) => FieldName === name)!, from, to)

// The years 2010 to 2020 differ by exactly 10, which is still allowed. In the last case the 1
// follows the spread and replaces the 3 from `years`, so the typed years are hidden and neither
// checked nor sent.
test.each([
  ['today', {}, { TimeStaticsChoice: 0, StartEndDate: '2024-02-10 - 2024-02-10' }, '2024-02-10 至 2024-02-10'],
  ['months', { TimeStaticsChoice: 2, ...range('StartEndMonthDate', '2021-03', '2021-05') }, { TimeStaticsChoice: 2, StartEndDate: '2021-03-00 - 2021-05-00' }, '2021-03 至 2021-05'],
  ['years', years('2010', '2020'), { TimeStaticsChoice: 3, StartEndDate: '2010-00-00 - 2020-00-00' }, '2010年 - 2020年'],
  ['days, with years typed before', { ...years('2010', '2021'), TimeStaticsChoice: 1 }, { TimeStaticsChoice: 1, StartEndDate: '2024-02-10 - 2024-02-10' }, '2024-02-10 至 2024-02-10'],
])('the statistics filter sends only visible periods: %s', (_case, chosen, fliters, text) => {
  const answer = confirmed(chosen)
  expect(answer).toMatchObject({ fliters: { PatientStaticsChoice: 0, ...fliters } })
  expect(answer).toHaveProperty('flitersMsg_List', [expect.stringContaining('性别'), expect.any(String), text])
  // `toMatchObject` ignores additional keys, so the count proves that no hidden period is sent
  // along.
  expect(Object.keys((answer as { fliters: object }).fliters)).toHaveLength(3)
})

// The years 2010 to 2021 differ by 11, one too many. The same reversed days give two messages:
// '时间' while `TimeStaticsChoice` has its starting value 0, and '日期' when it is 1.
test.each([
  ['more than ten years', years('2010', '2021'), '年份最多仅可筛选连续10年的数据 !'],
  ['years in reverse order', years('2021', '2019'), '筛选起始年份不可大于截至年份 !'],
  ['a missing year', years('2019', ''), '仅允许输入1949至2100之间的年度'],
  ['a year before 1949', years('1948', '1950'), '仅允许输入1949至2100之间的年度'],
  ['days of one sum in reverse order', range('StartEndDate', '2024-02-03', '2024-02-02'), '筛选截止时间不可小于起始时间 !'],
  ['days in reverse order', { TimeStaticsChoice: 1, ...range('StartEndDate', '2024-02-03', '2024-02-02') }, '筛选截止日期不可小于起始日期 !'],
  ['months in reverse order', { TimeStaticsChoice: 2, ...range('StartEndMonthDate', '2024-02', '2024-01') }, '筛选截止月份不可小于起始月份 !'],
])('the statistics filter refuses %s', (_case, chosen, fault) => expect(confirmed(chosen)).toBe(fault))

test('an empty end of a range of amounts is 0, and a reversed range is refused', () => {
  const amounts: FilterItem = {
    label: '累计金额', FieldName: 'money', FilterType: 'numRange', min: { label: '最小累计金额', defaultvalue: '0' }, max: { label: '最大累计金额', defaultvalue: '1000' },
    verify: { checktype: ['require', 'price', 'Maxpoint:2'], errorMsg: '请输入数字，小数点后最多2位！' },
  }
  expect(confirmed({}, [amounts])).toMatchObject({ fliters: { money: '0 - 1000' }, flitersMsg_List: ['累计金额:0 - 1000'] })
  // Emptied ends are sent as 0 in spite of `require`; they don't return to the defaults 0 and
  // 1000.
  expect(confirmed({ money_min: '', money_max: '' }, [amounts])).toMatchObject({ fliters: { money: '0 - 0' } })
  expect(confirmed({ money_min: '500', money_max: '100' }, [amounts])).toBe('最大累计金额不可小于最小累计金额 !')
  // The message begins with the label of the end that is wrong, here the maximum.
  expect(confirmed({ money_max: '1.234' }, [amounts])).toBe('最大累计金额:请输入数字，小数点后最多2位！')
})
