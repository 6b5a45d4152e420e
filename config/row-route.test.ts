/*
 * Checks what a tap on a list row yields: a request with an address, an id and extras, or the text
 * shown when nothing opens. The cases go through the `open` helper, which fills in the session,
 * page extras, area and filter that a case leaves out. Some steps come from the real settings of
 * staff and roles, others are literals that hold just the fields under test. Where `toEqual` is
 * used the whole request is pinned; `toMatchObject` names the parts that matter to the case.
 */
import { describe, expect, test } from 'vitest'
import type { ListExtras } from './list-context'
import type { ListFilter } from './list-request'
import { openRow } from './row-route'
import type { Row } from './row-types'
import { User_manage } from './settings/staff'
import { Roleset } from './settings/roles'
import { session } from './testing'
import type { Area, Step } from './types'

/**
 * With nothing under `fliters`, a step that asks for a period falls back to today.
 */
const everything: ListFilter = { fliters: {}, texts: [] }
/**
 * The spread follows `pagesetName`, so a case can replace 'Any' with a real page.
 */
const open = (step: Step, row: Row, extras: Partial<ListExtras> = {}, filter = everything, area: Area = {}) =>
  openRow(row, { step, extras: { pagesetName: 'Any', ...extras }, session: session() }, area, filter)

test('a row opens its record, with what the step hands on', () => {
  const step: Step = {
    extras_fields: ['PatientID'],
    nextstep: {
      stepname: 'ServiceRecord_Info',
      steptemplate: 'app/defaultlogics/ServiceRecord_Info',
      urlParam: '?pagesettingPath=defaultlogics',
    },
  }
  // Without `infoSpecial`, address and id come from `steptemplate` and `stepname`. `Action` is 1
  // because `DoctorVerifyFlag` is on, and `PatientID` is there because `extras_fields` names it.
  expect(open(step, { ID: 3, PatientID: 9, DoctorVerifyFlag: 1 }, { pagesetName: 'ServiceRecord' })).toEqual({
    url: 'app/defaultlogics/ServiceRecord_Info?pagesettingPath=defaultlogics',
    id: 'ServiceRecord_Info',
    extras: { fliter: { ID: 3 }, Action: 1, pagesetName: 'ServiceRecord', stepname: 'ServiceRecord_Info', PatientID: 9 },
  })
})

test('a member of staff opens his hub, a role its rights', () => {
  expect(open(User_manage.page_list, { ID: 5 }, { pagesetName: 'User_manage' })).toEqual({
    url: 'app/setting/user_message',
    id: 'user_message_info',
    extras: { fliter: { ID: 5 }, fliter_Org: { OrgID: 7 }, pagesetName: 'User_manage', stepname: 'user_message_info' },
  })
  // The step's own `fliter` replaces the usual `{ ID: 2 }` whole. `OrgID` is the text '7' from
  // `session.orgID`, unlike the number 7 above, which comes from `member.CurrentOrgID`.
  expect(open(Roleset.page_list, { ID: 2, RoleName: '前台' }, { pagesetName: 'Roleset' })).toMatchObject({
    id: 'UserRole_set',
    extras: { fliter: { UserName: '前台', RoleID: 2, OrgID: '7' }, formpage: 'UserRole' },
  })
})

describe('rows with targets of their own', () => {
  // The last two entries hold '2' and 2, so both fit a row with 2: the comparison ignores the
  // type, and the order decides. There is no `steptemplate` to fall back on.
  const step: Step = {
    nextstep: {
      field: 'IO',
      pagesetName: 'PrepaySale',
      urlParam: '?pagesettingPath=otherlogics',
      infoSpecial: [
        { key: 'PrepayIO', value: '0', url: 'app/otherlogics/PrepaySale_info', id: 'sale', stepname: 'sale' },
        { key: 'PrepayIO', value: '2', url: 'app/otherlogics/PrepaySale_info', id: 'first', stepname: 'first' },
        { key: 'PrepayIO', value: 2, url: 'app/commless/commSelect_info', id: 'last', stepname: 'last' },
      ],
    },
  }

  test('go by what they hold; the last that fits wins', () => {
    // The row's number 0 fits the entry's '0', and is handed on under `IO`, the name in `field`,
    // still as a number.
    expect(open(step, { ID: 1, PrepayIO: 0 })).toMatchObject({ id: 'sale', extras: { IO: 0, pagesetName: 'PrepaySale' } })
    expect(open(step, { ID: 1, PrepayIO: 2 })).toMatchObject({
      url: 'app/commless/commSelect_info?pagesettingPath=otherlogics',
      id: 'last',
      extras: { fliter: { ID: 1 }, stepname: 'last' },
    })
  })

  test('open nothing when none fits', () => {
    // 7 fits no entry and the step has no address of its own, so the general message is returned.
    expect(open(step, { ID: 1, PrepayIO: 7 })).toBe('您无权限查看！')
  })
})

test('a row that may not be opened says why', () => {
  // The ban is looked at before the step, so these rows need no ID. The row's own message goes
  // before the general one.
  expect(open(User_manage.page_list, { noInfo: true, noInfo_Msg: '您无查看权限！' })).toBe('您无查看权限！')
  expect(open(User_manage.page_list, { noInfo: true })).toBe('您无权限查看！')
})

test('a name is edited in the single-field editor', () => {
  const step: Step = {
    editApiname: 'SterilizeMethodUpdate',
    nextstep: {
      isEdit: true,
      label: '消毒方法',
      field_value: 'SterilizeMethod',
      stepname: 'Sterlize_method_Edit',
      steptemplate: 'app/commless/modify_edit',
      extras_fields: ['ID'],
      btn_del: true,
      delOpt: { delApiname: 'SterilizeMethodDelete' },
    },
  }
  // `field_value` names the field to edit, so `ParamValue` is read from `row.SterilizeMethod`. The
  // step gives no `checktype`, which leaves the default of a required value.
  expect(open(step, { ID: 4, SterilizeMethod: '高温' })).toMatchObject({
    id: 'Sterlize_method_Edit',
    extras: {
      ParamName: 'SterilizeMethod',
      ParamValue: '高温',
      UpdateOpt: { apiName: 'SterilizeMethodUpdate', extras_fields: { ID: 4 } },
      delOpt: { apiName: 'SterilizeMethodDelete', fliter: { ID: 4 } },
      checktype: ['require'],
    },
  })
})

describe('the lists behind a figure of the stock', () => {
  // The address is the list page itself, which is why the ids below end in `_new` and the settings
  // come from `area`.
  const drill = (stepname: string): Step => ({ nextstep: { stepname, steptemplate: 'app/commless/comm_List' } })
  const area: Area = { InStorageinfo_List: { title: '项目入库详情' }, OutStorageDetail_List: {} }
  const row = { ProductTypeID: 1, StockID: 2, ProductID: 3, ProductTypeName: '耗材', Product_Name: '手套', Style: 'M', SaleUnit: '盒' }

  test('keep the period that the statistics show', () => {
    // '所有类别' contains '所有' and stays out of the title, while '领用' is kept. `OutputType` 0 must
    // arrive as 0, not be taken for missing.
    const filter = { fliters: { OutputTime: '2024-01-01 - 2024-01-31', OutputType: 0 }, texts: ['所有类别', '领用'] }
    expect(open(drill('OutStorageDetail_List'), row, { pagesetName: 'StorageManage' }, filter, area)).toMatchObject({
      id: 'OutStorageDetail_List_new',
      extras: {
        titlenav: '【耗材 / 手套 】【领用】',
        fliter: { ProductTypeID: 1, StockID: 2, OutputType: 0, OutputStatus: 2, OutputTime: '2024-01-01 - 2024-01-31', StaticsFlag: 1 },
      },
    })
  })

  test("are today's while the server chooses the period", () => {
    // The filter has no `Createtime`, so the period becomes the session's today twice.
    expect(open(drill('InStorageinfo_List'), row, {}, { fliters: { DefaultFlag: 1 }, texts: [] }, area)).toMatchObject({
      extras: { fliter: { ProductID: 3, Createtime: '2024-02-10 - 2024-02-10', InStatus: 1 }, pagesetting: { title: '项目入库详情' } },
    })
  })
})
