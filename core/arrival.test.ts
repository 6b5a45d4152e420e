/*
 * Sends sample records through JSON.parse with the reviver from arriving, as a reply would go, and
 * compares the outcome strictly. The operation's name selects the table whose field types apply,
 * so the same field can arrive differently in two operations. The last test covers the masking of
 * phone numbers, which depends on the user and not on the types.
 */
import { expect, test } from 'vitest'
import { arriving } from './arrival'

/**
 * The reviver takes the operation from the first word of the address, so the leading slash does no
 * harm.
 */
const arrive = (operation: string, data: unknown) => JSON.parse(JSON.stringify({ data }), arriving(`/${operation}`)).data

test("the values of a reply are converted to the types of the record's table", () => {
  // An empty text is dropped from a number field such as RegAge but kept in a text field such as
  // Email.
  const asText = { ID: '7', Sex: '2', Mobile: 13800001111, DocumentCode: '000123', LeftMoney: '12.50', EditFlag: 'True', Sex_Name: null, RegAge: '', Email: '' }
  const converted = { ID: 7, Sex: 2, Mobile: '13800001111', DocumentCode: '000123', LeftMoney: 12.5, EditFlag: true, Email: '' }
  expect(arrive('PatientInfo', asText)).toStrictEqual(converted)
  // Values that already have the right type must pass through unchanged.
  expect(arrive('PatientInfo', converted)).toStrictEqual(converted)
})

// Each row gives the operation, a record as sent and the same record as it should arrive. A
// table's own types take precedence over the common ones: CaseFlow is a text in CaseFlowList but a
// number in ServiceRecordDetailList. The field `constructor` makes sure that names inherited by
// every object aren't taken for known fields.
test.each([
  ['teeth stay texts', 'ServiceRecordDetailList', { TopRight: 12, CaseFlow: '10' }, { TopRight: '12', CaseFlow: 10 }],
  ['a field has the type in its own table', 'CaseFlowList', { ID: '10', CaseFlow: '10' }, { ID: 10, CaseFlow: '10' }],
  ['a name in place of an ID stays a text', 'PredatepList', { DepartmentID: '口腔全科', DoctorID: '2' }, { DepartmentID: '口腔全科', DoctorID: 2 }],
  ['records inside other records are converted', 'PatientALLRecordsInfoList', { FeeList: [{ PayFlag: '3', FeeID: '4' }, null] }, { FeeList: [{ PayFlag: 3, FeeID: 4 }] }],
  ['sums of statistics are numbers', 'OverallFeeStatics', { TotalPayMoney: '0.00', paytype3: '12.50', PayTypeName: '微信' }, { TotalPayMoney: 0, paytype3: 12.5, PayTypeName: '微信' }],
  ['empty figures keep their places in a column', 'PatientStatics', { cols: ['2', null, 4], rows: [null] }, { cols: [2, undefined, 4], rows: [] }],
  ['times in a column of statistics stay texts', 'PatientStatics', { colTotal: '-', cols: ['2026-03-01'] }, { colTotal: '-', cols: ['2026-03-01'] }],
  ['times are converted to one format', 'PredatepList', { PredateStartTime: '2026-03-04T09:00:00', PredateEndTime: '2026/3/4 9:30:00', Createtime: '2026-03-04 08:00:00.123' },
    { PredateStartTime: '2026-03-04 09:00:00', PredateEndTime: '2026-03-04 09:30:00', Createtime: '2026-03-04 08:00:00' }],
  ['midnight stays a time of day, and a period stays a text', 'RegisterRecordInfo', { PredateStartTime: '2026-03-04T00:00:00+08:00', PredateTime: '2026-03-04 00:00-00:30' },
    { PredateStartTime: '2026-03-04 00:00:00', PredateTime: '2026-03-04 00:00-00:30' }],
  ['days lose their time of day, and unset ones are missing', 'PatientInfo', { Birthday: '1990-05-06 00:00:00', Createtime: '0001-01-01T00:00:00', Note: '2026/3/4' }, { Birthday: '1990-05-06', Note: '2026/3/4' }],
  ['codes with letters or leading zeros stay texts', 'UserInfo', { Country: 'CHN', Nation: '01', Education: '3', PoliticalStatus: '0' }, { Country: 'CHN', Nation: '01', Education: 3, PoliticalStatus: 0 }],
  ["an organisation's ID is a number", 'PatientTipsList', { OrgID: '2' }, { OrgID: 2 }],
  ["an organisation's name in place of its ID stays a text", 'PatientTipsList', { OrgID: '总院' }, { OrgID: '总院' }],
  ['flags written as true and false are 1 and 0', 'FeeInfo', { PayFlag: false, IsPayLeftMoney: 'True' }, { PayFlag: 0, IsPayLeftMoney: 1 }],
  ['amounts with thousands separators are numbers', 'CustomerInfo', { PrepayMoney: '1,234.50' }, { PrepayMoney: 1234.5 }],
  ['unknown fields stay as they are', 'PatientList', { own: '1', constructor: '2' }, { own: '1', constructor: '2' }],
])('%s', (_what, operation, sent, arrived) => {
  // Strict equality also fails if a removed field is left behind as a key with the value
  // undefined.
  expect(arrive(operation, { items: [sent] })).toStrictEqual({ items: [arrived] })
})

test("members' phone numbers are masked for users who may not see them", () => {
  const member = { CustomerName: '张伟', Mobile: '13800001001' }
  // PatientName marks a guest's record, where the member's number is in CustomerMobile; the
  // guest's own Mobile must stay as sent.
  const guest = { PatientName: '张小宝', Mobile: '13900002002', CustomerName: '张伟', CustomerMobile: '13800001001' }
  // Serialises both records anew on each call, so the later change to `member` takes effect.
  const arrived = (hidesNumbers: boolean) => JSON.parse(JSON.stringify([member, guest]), arriving('/CustomerList', hidesNumbers))
  expect(arrived(false)).toEqual([member, guest])
  expect(arrived(true)).toEqual([{ ...member, Mobile: '138****1001' }, { ...guest, CustomerMobile: '138****1001' }])
  // Three leading and four trailing characters remain around four asterisks, whatever the length
  // of the number.
  member.Mobile = '0510-88881234'
  expect(arrived(true)[0]).toEqual({ ...member, Mobile: '051****1234' })
})
