/*
 * Checks the forms for new and stored records by calling addForm and recordForm directly, without
 * rendering a page. Some tests name a configured screen, others pass a small step written inline.
 * Data take one path throughout: start or load yields the form's values, typed changes are spread
 * over them, and save turns the result into either parameters or a fault. The forms get no rules
 * for kinds of fields, so the messages for missing choices cannot occur here.
 */
import { describe, expect, test } from 'vitest'
import type { Row } from '../config/row-types'
import { KeepAccount } from '../config/otherlogics/accounts'
import { InStorage } from '../config/otherlogics/goods-receipts'
import type { ScreenName } from '../config/screens'
import type { Step } from '../config/types'
import { session } from '../core/testing'
import type { Params } from '../records/catalogue'
import { isFieldShown, type FormData } from './form-fields'
import { addForm, recordForm, type AddFormExtras, type RecordFormExtras } from './form-page'
import { loadTable } from './tables'

// The tests name their screens as 'settings.…', so the table has to be there before the first form
// is built. The await at module level holds back the tests until then.
await loadTable('settings')

/** Kinds of fields without additional rules. */
const plain = () => ({})

/**
 * A name is looked up as a configured screen, while a step object is used as it is.
 */
const shown = (screen: ScreenName | Step) => (typeof screen === 'string' ? { screen } : { pagesetting: screen })

/**
 * The screen is spread last, so extras cannot replace it.
 */
const adding = (screen: ScreenName | Step, extras: Partial<AddFormExtras> = {}) =>
  addForm({ ...extras, ...shown(screen) } as AddFormExtras, session(), plain)

/**
 * The record has ID 1 unless a test passes its own fliter.
 */
const changing = (screen: ScreenName | Step, extras: Partial<RecordFormExtras> = {}) =>
  recordForm({ fliter: { ID: 1 }, ...extras, ...shown(screen) } as RecordFormExtras, session(), plain)

/** The parameters that are sent after loading and changing the record. */
function saved(form: ReturnType<typeof changing>, record: Row, changes: FormData = {}) {
  // The record is also passed as the stored version, from which collect takes a secret value that
  // the form leaves empty.
  return form.save({ ...form.load(record).data, ...changes }, undefined, record)
}

/**
 * The round trip through JSON drops keys that are undefined, as in a request body. If save
 * returned a fault, there are no parameters and the result is null, because JSON.parse would throw
 * on undefined.
 */
const sent = (params: Params | undefined) => JSON.parse(JSON.stringify(params ?? null))

describe('a new record', () => {
  test('starts with its defaults, which the opener may overrule', () => {
    // PerformanceValue is the one value from the opener. The others, including the creator, come
    // from the fields and the session.
    const form = adding('settings.Performance.page_add1', { defaults: { PerformanceValue: 3 } })
    expect(form.start()).toEqual({
      PerformanceItem: '', PerformanceValue: 3, Note: '', IsUsing: 1, CreateUser: 5, CreateUser_Name: '李护士',
    })
  })

  test('starts with the first choice of a list, unless the opener has chosen one', () => {
    // The first choice has a child, so both levels are filled in and their names are joined in a
    // third field.
    const choices = [{ value: 1, text: '内科', children: [{ value: 11, text: '补牙' }] }]
    const isCategory = ({ field_value }: { field_value: string }) => field_value === 'DepartmentID'
    const form = adding('settings.Prefertype.Prefertype_add')
    expect(form.firstChoice(form.fields.find(isCategory)!, choices)).toEqual({
      DepartmentID: 1, DepartmentID_Name: '内科', ServiceTypeNameID: 11, ServiceTypeName: '补牙', Depart_Service_Name: '内科 - 补牙',
    })
    // A given DepartmentID must yield no values at all, otherwise loading the choices would
    // overwrite what the opener chose.
    const given = adding('settings.Prefertype.Prefertype_add', { defaults: { DepartmentID: 2 } })
    expect(given.firstChoice(given.fields.find(isCategory)!, choices)).toEqual({})
  })

  test("is sent with its parent's ID, and without parameters that stand for all", () => {
    // The parent's ID comes from hiddenItem and OrgID from fliter. DoctorID is -1, which saveNew
    // filters out.
    const form = adding('settings.Product.page_add1', { hiddenItem: { ParentID: 3 }, fliter: { OrgID: 7, DoctorID: -1 } })
    expect(sent(form.save({ ...form.start(), ProductTypeName: '耗材' }).params)).toEqual({
      ProductTypeName: '耗材', CanSales: 0, ParentID: 3, OrgID: 7,
    })
  })

  test('of an employee takes the name as login name, and leads to the approval page', () => {
    const form = adding('settings.User_manage.page_add')
    const data = { ...form.start(), UserName: '王五', PasswordSalt: 'abc123', Mobile: '13800000000', Sex: 1, Sex_Name: '男' }
    expect(form.save(data).params).toMatchObject({ UserName: '王五', LoginName: '王五', Birthday: '' })
    // The ID in the server's reply becomes the filter of the page that opens next.
    expect(form.next({ ID: 12 })).toMatchObject({
      url: 'app/setting/examineSetting',
      extras: { fliter: { ID: 12 }, Action: 'add' },
    })
  })
})

describe('the message about invalid values', () => {
  // A valid base for the cases below. FreeMoney may reach PrepayMoney, so 1000 passes and 1001
  // fails.
  const type = { PrepayTypeName: '金卡', PrepayMoney: 1000, Discount: 90, FreeMoney: 0, CanBeSale: 1 }
  // The three rates may add up to 1.00 at most: 0.1 + 0.2 + 0.7 passes, while 0.5 + 0.3 + 0.21 =
  // 1.01 fails.
  const rates = (doctor: number, nurse: number, talk: number) => ({
    ServiceTypeName: '洗牙',
    CommonCommissionValueForDoctor: doctor,
    CommonCommissionValueForNurse: nurse,
    CommonCommissionValueForTalk: talk,
  })

  // Single fields are checked before rules that link several fields, so a rate of 1.01 reports its
  // own range and not the sum. An empty shift gets the general message built from the field's
  // label. Equal start and end times are allowed. The five digits of '12345' exceed a length of 4
  // only while DocumentCodeType is set; with 0 or an empty type the length does not matter.
  test.each<[ScreenName, FormData, string | undefined]>([
    ['settings.PrepayType.page_add', { ...type, FreeMoney: 1000 }, undefined],
    ['settings.PrepayType.page_add', { ...type, FreeMoney: 1001 }, '赠送金额: 请输入0~充值金额之间的整数！'],
    ['settings.PrepayType.page_add', { ...type, Discount: '85.5' }, '折扣: 请输入0~100之间的整数，不可为空！'],
    ['settings.PrepayType.page_add', { ...type, PrepayTypeName: ' ' }, '预付费名称: 请最多输入30个字符，不可为空！'],
    ['settings.Department.page_add1', rates(0.1, 0.2, 0.7), undefined],
    ['settings.Department.page_add1', rates(0.5, 0.3, 0.21), '各提成合计不得大于1.00！'],
    ['settings.Department.page_add1', rates(1.01, 0, 0), '提成: 请输入0.00~1.00之间的小数，小数点后最多2位！'],
    ['settings.Useset.page_add', {}, '请输入正确班次'],
    ['settings.Useset.page_add', { ScheduleNo: 1, StartTime: '20:00:00', EndTime: '08:00:00' }, '下班时间不得早于上班时间!'],
    ['settings.Useset.page_add', { ScheduleNo: 1, StartTime: '08:00:00', EndTime: '08:00:00' }, undefined],
    ['settings.DocumentCode.page_info', { DocumentCodeType: 2, DocumentCodeNum: 4, CurrentDocumentCode: '12345' }, '编号当前数字: 不可以超过设定的位数！'],
    ['settings.DocumentCode.page_info', { DocumentCodeType: 0, DocumentCodeNum: 4, CurrentDocumentCode: '12345' }, undefined],
    ['settings.DocumentCode.page_info', { DocumentCodeType: '', DocumentCodeNum: 4, CurrentDocumentCode: '12345' }, undefined],
  ])('of %s with %j: %s', (screen, data, fault) => {
    // Screens for stored records are run through addForm as well. Both kinds of form share the
    // same check, but for a new record it includes read-only fields.
    const form = adding(screen)
    expect(form.save({ ...form.start(), ...data }).fault).toBe(fault)
  })

  test('appears for a birthday in the future, not for an empty one', () => {
    const form = adding('settings.User_manage.page_add')
    // Birthday is left as start sets it, so the first expectation covers the empty value.
    const data = { ...form.start(), UserName: '王', PasswordSalt: 'abc123', Mobile: '13800000000', Sex: 1 }
    expect(form.save(data).fault).toBeUndefined()
    expect(form.save({ ...data, Birthday: '2999-01-01' }).fault).toBe('出生日期不可大于当天 !')
  })
})

describe('a stored record', () => {
  test('shows a fraction as a percentage, and saves it as a fraction', () => {
    const form = changing('settings.PrepayType.page_info')
    // The form works with percentages and the server with fractions: 0.85 is loaded as 85, and a
    // typed '90' is sent as 0.9.
    const record = { PrepayTypeName: '金卡', PrepayMoney: 100, Discount: 0.85, FreeMoney: 0, CanBeSale: 1 }
    expect(form.load(record).data.Discount).toBe(85)
    expect(saved(form, record, { Discount: '90' }).params).toMatchObject({ ID: 1, Discount: 0.9 })
    // An empty discount has to stay empty. Converting it would store a fraction that nobody
    // entered.
    const free: Step = { DiscountNum: 'Discount', form_item: [{ label: '折扣', field_value: 'Discount', showtype: 'inputedit' }] }
    expect(saved(changing(free), {}).params).toMatchObject({ Discount: '' })
  })

  test('shows a choice of two levels with the names of both', () => {
    // Both levels are marked with refer, so collect sends Flag and Type. The names serve only for
    // display, and the exact comparison below makes sure that they are not sent.
    const step: Step = {
      form_item: [{
        label: '记账类型',
        field_value: 'Type',
        field_text: 'Type_Name',
        showtype: 'datapicker',
        layer: 2,
        levelparam: [
          { field: 'Flag', fieldname: 'Flag_Name', refer: true },
          { field: 'Type', fieldname: 'Type_Name', refer: true },
        ],
      }],
    }
    const form = changing(step)
    const record = { Flag: 1, Flag_Name: '支出', Type: 4, Type_Name: '水电费' }
    expect(form.load(record).data.Type_Name).toBe('支出 - 水电费')
    expect(saved(form, record).params).toEqual({ ID: 1, Flag: 1, Type: 4 })
  })

  test('shows the sum of its shares', () => {
    const form = changing('settings.Department.page_info1')
    // One share is a string, as a typed value would be. Plain addition would join the texts, and
    // even with numbers 0.1 + 0.2 gives 0.30000000000000004.
    const { data } = form.load({ CommonCommissionValueForDoctor: 0.1, CommonCommissionValueForNurse: '0.2' })
    expect(data.addResult).toBe(0.3)
    // Only the derived value is returned. The caller merges it into the data after a change.
    expect(form.total({ ...data, CommonCommissionValueForTalk: 0.3 })).toEqual({ addResult: 0.6 })
  })

  test('sends neither a value nor a default for a hidden field', () => {
    const form = changing('settings.Product.page_info')
    const { params } = saved(form, { ProductTypeName: '耗材', CanSales: 1, CommonCommissionValueForDoctor: 0.1 }, { CanSales: 0 })
    // The key must exist with the value undefined. collect sets it on purpose for hidden fields,
    // so that no default takes its place, although the loaded data still hold 0.1.
    expect(params).toHaveProperty('CommonCommissionValueForDoctor', undefined)
    const rate = form.fields.find(({ field_value }) => field_value === 'CommonCommissionValueForDoctor')!
    // An empty CanSales counts as 0, so the rate stays hidden until the value is 1.
    expect([0, '', 1].map((CanSales) => isFieldShown(rate, { CanSales }))).toEqual([false, false, true])
  })

  test('shows dependent settings only while the one they belong to is chosen', () => {
    const form = changing('settings.DataControl.page_info')
    const record = { FeeDiscountFlag: 0, MinFeeDiscountValue: 0.8, SendMessageForPredate: 1, DaysBeforePredateMessage: 2 }
    const { data } = form.load(record)
    expect(data).toMatchObject({ MinFeeDiscountValue: 80, DaysBeforePredateMessage_Name: '提前两天' })
    // Within this test the name hides the helper at the top. The changes go over the loaded data,
    // and the result tells for each of the two fields whether it is visible.
    const shown = (changes: FormData) =>
      ['MinFeeDiscountValue', 'DaysBeforePredateMessage'].map((name) =>
        isFieldShown(form.fields.find(({ field_value }) => field_value === name)!, { ...data, ...changes }))
    expect(shown({})).toEqual([true, true])
    // The two fields depend on different settings with opposite meanings: the minimum discount
    // shows while its flag is 0, the days show while messages are switched on.
    expect(shown({ FeeDiscountFlag: '1', SendMessageForPredate: 0 })).toEqual([false, false])
  })

  test('shows an SMS signature without its brackets', () => {
    const form = changing('settings.MessageSetting.Message_sign')
    // The brackets are removed from both values, and a signature stored without them is left
    // unchanged.
    expect(form.load({ sign: '【牙科】' }).data).toMatchObject({ msgSign: '牙科', sign: '牙科' })
    expect(form.load({ sign: '牙科' }).data.msgSign).toBe('牙科')
  })

  test('treats "无" as no choice, but not names that contain it', () => {
    const factory = { label: '加工单位', field_value: 'FactoryID', field_text: 'FactoryID_Name', showtype: 'datapicker' } as const
    const form = changing({ form_item: [{ ...factory, haveNulldata: true }] })
    // "无" together with the value 0 is sent as an empty string, which differs from leaving the
    // parameter out. The name in the next case merely begins with that character, so its ID 4 is
    // kept.
    expect(saved(form, { FactoryID: 0, FactoryID_Name: '无' }).params).toMatchObject({ FactoryID: '' })
    expect(saved(form, { FactoryID: 4, FactoryID_Name: '无锡义齿' }).params).toMatchObject({ FactoryID: 4 })
    // With 'leftOut' the value for no choice is -1, and the parameter is not sent at all.
    const leavingOut = changing({ form_item: [{ ...factory, haveNulldata: 'leftOut' }] })
    expect(leavingOut.load({ FactoryID: -1 }).data.FactoryID_Name).toBe('无')
    expect(sent(saved(leavingOut, { FactoryID: -1 }).params)).toEqual({ ID: 1 })
    // A field with isEmpty starts blank even if the record has a value.
    const empty: Step = { form_item: [{ label: '备注', field_value: 'Note', showtype: 'textedit', isEmpty: true }] }
    expect(changing(empty).load({ Note: '旧' }).data.Note).toBe('')
  })

  test("shows name and organisation read-only on the user's own page, and still sends them", () => {
    // isOwn turns fields with isOwnFixed into read-only ones and sets isSubmit on them. Without
    // isSubmit, collect would skip them and the name and organisation would be missing from the
    // request.
    const form = changing('settings.User_manage.page_infoText', { isOwn: true })
    const fixed = form.fields.filter(({ showtype }) => showtype === 'justshow').map(({ label }) => label)
    expect(fixed).toEqual(['用户名', '姓名', '所属单位'])
    const record = {
      UserName: '李', LoginName: '旧名', PasswordSalt: 'secret', Mobile: '13800000000', OrgID: 7, Sex: 1, Birthday: '1990-01-01',
      Country: 1, Nation: 1, PoliticalStatus: 1, Education: 1,
    }
    // The login name follows the name only when the name changes, so an old login name that
    // differs survives an ordinary save.
    expect(saved(form, record).params).toMatchObject({ UserName: '李', LoginName: '旧名', OrgID: 7 })
    expect(saved(form, record, { UserName: '李雷' }).params).toMatchObject({ UserName: '李雷', LoginName: '李雷' })
  })

  // The typed values break one rule each: 'new12' has only five characters, and 'new-12' contains
  // a hyphen.
  test.each<[ScreenName, field: string, typed: string, fault: string]>([
    ['settings.User_manage.page_infoText', 'PasswordSalt', 'new12', '密码: 请至少输入6位数'],
    ['settings.MessageSetting.page_info', 'MessagePassword', 'new-12', '短信密码: 请输入6-20个字母、数字、下划线'],
  ])("of %s doesn't show the password, and keeps it unless a new one is typed", (screen, field, typed, fault) => {
    const form = changing(screen)
    const record = {
      [field]: 'old123', UserName: '李', Mobile: '13800000000', OrgID: 7, Sex: 1, Birthday: '1990-01-01', Country: 1, Nation: 1, PoliticalStatus: 1,
      Education: 1, MessageUser: 'anhe',
    }
    expect(JSON.stringify(form.load(record).data)).not.toContain('old123')
    // The loaded form leaves the password empty. An empty secret field is not checked, and collect
    // falls back to the stored value, so saving without typing keeps 'old123'.
    expect(saved(form, record).params).toMatchObject({ [field]: 'old123' })
    expect(saved(form, record, { [field]: 'new123' }).params).toMatchObject({ [field]: 'new123' })
    expect(saved(form, record, { [field]: typed }).fault).toBe(fault)
  })

  test("doesn't send fields that belong to another record", () => {
    // The name is typed into the form, yet it must not reach the parameters for the organisation.
    const { params } = saved(changing('settings.Orgset.page_info'), { OrgName: '总院' }, { PersonalizedSystemName: '口腔管家' })
    expect(sent(params)).toMatchObject({ OrgName: '总院' })
    expect(sent(params)).not.toHaveProperty('PersonalizedSystemName')
  })

  test('removes the link to a visit only where there was one', () => {
    const form = changing({ RelevService_Setion: true })
    // The step has no fields, so ServerRecordID comes straight from the data. An 8 is sent again,
    // and an explicit 0 removes the link. A 0 from the record is left out on loading, so saving
    // does not send a removal where nothing was linked.
    expect(form.save(form.load({ ServerRecordID: 8 }).data).params).toEqual({ ID: 1, ServerRecordID: 8 })
    expect(form.save({ ServerRecordID: 0 }).params).toEqual({ ID: 1, ServerRecordID: 0 })
    expect(form.save(form.load({ ServerRecordID: 0 }).data).params).toEqual({ ID: 1 })
  })

  test('saves one field at a time where its step says so', () => {
    expect(changing('settings.Department.page_info').saveField('Unit', '次')).toEqual({ ID: 1, Unit: '次' })
    // The ID is 7 and not the 1 from fliter, because for organisations recordID takes the user's
    // current one. The typed percentage 90 becomes 0.9 here too.
    expect(changing('settings.DataControl.page_info').saveField('MinFeeDiscountValue', '90')).toEqual({ ID: 7, MinFeeDiscountValue: 0.9 })
  })
})

describe('the buttons of a record', () => {
  // Both buttons are configured, but they depend on a right that the test session lacks.
  const all = { btn_del: true, info_edit: true, authset: { btn_del: 'KeepAccountsEdit', info_edit: 'KeepAccountsEdit' } } as const
  const buttons = (record: Row, step: Step = all) => changing(step).load(record).buttons

  test('need the right that the step names', () => {
    expect(buttons({})).toMatchObject({ btn_del: false, btn_update: false, info_edit: false })
  })

  test("are shown only for the user's own entries in the book of accounts", () => {
    // mayChange replaces the result of the rights instead of adding to it. The same session
    // without the right may therefore change the entry of user 5, its own user, but not that of
    // user 6.
    const entry: Step = { ...all, mayChange: KeepAccount.page_info.mayChange }
    expect(buttons({ Operator: 5 }, entry)).toMatchObject({ btn_del: true, btn_update: true })
    expect(buttons({ Operator: 6 }, entry)).toMatchObject({ btn_del: false, btn_update: false })
  })

  test('can depend on the record', () => {
    const receipt = (record: Row) => buttons(record, InStorage.InStorage_edit)
    // A receipt can be changed without a status or with status 1, but not with status 2.
    expect([{}, { InStatus: 1 }, { InStatus: 2 }].map((record) => receipt(record).btn_update)).toEqual([true, true, false])
    // The record may be changed, yet there is no delete button, because mayChange shows it only if
    // the step has btn_del.
    expect(receipt({}).btn_del).toBe(false)
  })
})
