import { expect, test } from 'vitest'
import { arriving } from './arrival'

const arrive = (operation: string, data: unknown) => JSON.parse(JSON.stringify({ data }), arriving(`/${operation}`)).data

test('a record arrives as its table describes it, whatever the server wrote', () => {
  const asText = { ID: '7', Sex: '2', Mobile: 13800001111, DocumentCode: '000123', LeftMoney: '12.50', EditFlag: 'True', Sex_Name: null, RegAge: '', Email: '' }
  const asTold = { ID: 7, Sex: 2, Mobile: '13800001111', DocumentCode: '000123', LeftMoney: 12.5, EditFlag: true, Email: '' }
  expect(arrive('PatientInfo', asText)).toStrictEqual(asTold)
  expect(arrive('PatientInfo', asTold)).toStrictEqual(asTold)
})

test.each([
  ['teeth stay texts', 'ServiceRecordDetailList', { TopRight: 12, CaseFlow: '10' }, { TopRight: '12', CaseFlow: 10 }],
  ['a name means what its own table says', 'CaseFlowList', { ID: '10', CaseFlow: '10' }, { ID: 10, CaseFlow: '10' }],
  ['a list that gives a name for a number', 'PredatepList', { DepartmentID: '口腔全科', DoctorID: '2' }, { DepartmentID: '口腔全科', DoctorID: 2 }],
  ['records that stand in others', 'PatientALLRecordsInfoList', { FeeList: [{ PayFlag: '3', FeeID: '4' }, null] }, { FeeList: [{ PayFlag: 3, FeeID: 4 }] }],
  ['sums of statistics', 'OverallFeeStatics', { TotalPayMoney: '0.00', paytype3: '12.50', PayTypeName: '微信' }, { TotalPayMoney: 0, paytype3: 12.5, PayTypeName: '微信' }],
  ['figures in their places', 'PatientStatics', { cols: ['2', null, 4], rows: [null] }, { cols: [2, undefined, 4], rows: [] }],
  ['times above them', 'PatientStatics', { colTotal: '-', cols: ['2026-03-01'] }, { colTotal: '-', cols: ['2026-03-01'] }],
  ['times in any form', 'PredatepList', { PredateStartTime: '2026-03-04T09:00:00', PredateEndTime: '2026/3/4 9:30:00', Createtime: '2026-03-04 08:00:00.123' },
    { PredateStartTime: '2026-03-04 09:00:00', PredateEndTime: '2026-03-04 09:30:00', Createtime: '2026-03-04 08:00:00' }],
  ['midnight and hours of a day', 'RegisterRecordInfo', { PredateStartTime: '2026-03-04T00:00:00+08:00', PredateTime: '2026-03-04 00:00-00:30' },
    { PredateStartTime: '2026-03-04 00:00:00', PredateTime: '2026-03-04 00:00-00:30' }],
  ['days, also unset ones', 'PatientInfo', { Birthday: '1990-05-06 00:00:00', Createtime: '0001-01-01T00:00:00', Note: '2026/3/4' }, { Birthday: '1990-05-06', Note: '2026/3/4' }],
  ['codes of the clinic', 'UserInfo', { Country: 'CHN', Nation: '01', Education: '3', PoliticalStatus: '0' }, { Country: 'CHN', Nation: '01', Education: 3, PoliticalStatus: 0 }],
  ['an organisation by its id', 'PatientTipsList', { OrgID: '2' }, { OrgID: 2 }],
  ['an organisation by its name', 'PatientTipsList', { OrgID: '总院' }, { OrgID: '总院' }],
  ['flags as true and false', 'FeeInfo', { PayFlag: false, IsPayLeftMoney: 'True' }, { PayFlag: 0, IsPayLeftMoney: 1 }],
  ['amounts as people write them', 'CustomerInfo', { PrepayMoney: '1,234.50' }, { PrepayMoney: 1234.5 }],
  ['fields that nobody has described', 'PatientList', { own: '1', constructor: '2' }, { own: '1', constructor: '2' }],
])('%s', (_what, operation, sent, arrived) => {
  expect(arrive(operation, { items: [sent] })).toStrictEqual({ items: [arrived] })
})

test("members' numbers are masked for users who may not see them, and guests' come as the server sends them", () => {
  const member = { CustomerName: '张伟', Mobile: '13800001001' }
  const guest = { PatientName: '张小宝', Mobile: '13900002002', CustomerName: '张伟', CustomerMobile: '13800001001' }
  const arrived = (hidesNumbers: boolean) => JSON.parse(JSON.stringify([member, guest]), arriving('/CustomerList', hidesNumbers))
  expect(arrived(false)).toEqual([member, guest])
  expect(arrived(true)).toEqual([{ ...member, Mobile: '138****1001' }, { ...guest, CustomerMobile: '138****1001' }])
})
