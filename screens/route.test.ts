/*
 * Checks what opens when a user taps a row or the add button. `open` wraps `rowPage` with a
 * minimal list context; its result is a page with parameters, a message that refuses, or false
 * when nothing happens. Some tests use small steps written in place, others the real
 * configuration. The test session belongs to organisation 7, named 总院, which decides the cases
 * about other organisations.
 */
import { describe, expect, test } from 'vitest'
import type { ListExtras } from '../config/list-types'
import { CasePatient } from '../config/defaultlogics/case-patient'
import { Customer } from '../config/otherlogics/members'
import type { Row } from '../config/row-types'
import { Roleset } from '../config/settings/roles'
import { User_manage } from '../config/settings/staff'
import { PatientStatics } from '../config/statistics/operational'
import type { Step } from '../config/types'
import { session } from '../core/testing'
import { addPage, rowPage } from './route'

/**
 * Just the extras vary between tests. The filter stays empty.
 */
const context = (extras: ListExtras = {}) => ({ extras, session: session(), filter: { fliters: {}, texts: [] } })
const open = (step: Step, row: Row, extras?: ListExtras) => rowPage(row, step, context(extras))

test('a row opens its record with the parameters of the step', () => {
  const step: Step = {
    nextstep: {
      steptemplate: 'app/common/comm_info',
      screen: 'defaultlogics.ServiceRecord.Info',
      title_field: 'DoctorID_Name',
      extras: (row, { extras }) => ({ PatientID: row.PatientID, Action: row.DoctorVerifyFlag, from: extras.pagetitle }),
    },
  }
  // The title of the new page, 陈, comes from the row's field named by `title_field`. The list's
  // own title is passed on only because the step's `extras` function reads it from the context.
  expect(open(step, { ID: 3, PatientID: 9, DoctorVerifyFlag: 1, DoctorID_Name: '陈' }, { pagetitle: '到店记录' })).toEqual({
    url: 'app/common/comm_info',
    extras: { screen: 'defaultlogics.ServiceRecord.Info', fliter: { ID: 3 }, pagetitle: '陈', PatientID: 9, Action: 1, from: '到店记录' },
  })
})

test("an employee's row opens the employee's settings, a role's row its rights", () => {
  // `toEqual` allows no further defined parameters, so this page gets neither a screen nor a
  // title.
  expect(open(User_manage.page_list, { ID: 5 })).toEqual({
    url: 'app/setting/user_message',
    extras: { fliter: { ID: 5 } },
  })
  // The filter has more than the row's ID, which is all that `rowPage` provides by default. OrgID
  // 7 isn't in the row either.
  expect(open(Roleset.page_list, { ID: 2, RoleName: '前台' })).toMatchObject({
    extras: { screen: 'settings.Roleset.UserRole_set', fliter: { UserName: '前台', RoleID: 2, OrgID: 7 } },
  })
})

test('the add button opens its page with the parameters of the list', () => {
  const step: Step = {
    addstep: {
      steptemplate: 'app/defaultlogics/ServiceRecord_add',
      hiddenfliter: { PatientID: 1 },
    },
  }
  const add = (fliter?: ListExtras['fliter']) => addPage(step, context({ fliter, extras_param: { from: 'case' } }))
  // The title and note parameters are passed as undefined here, which `toEqual` ignores.
  // `extras_param` ends up beside the filter, not inside it.
  expect(add({ PatientID: 9 })).toEqual({
    url: 'app/defaultlogics/ServiceRecord_add',
    extras: { fliter: { PatientID: 9 }, from: 'case' },
  })
  // `hiddenfliter` is a fallback for an empty list filter. It isn't merged: in the case above,
  // PatientID stays 9.
  expect(add({})).toMatchObject({ extras: { fliter: { PatientID: 1 } } })
})

describe('a row with several targets', () => {
  // The second and third entries both fit the value 2, because values are compared as strings.
  // This makes their order matter.
  const step: Step = {
    nextstep: {
      field: 'IO',
      infoSpecial: [
        { key: 'PrepayIO', value: '0', steptemplate: 'app/otherlogics/PrepaySale_info' },
        { key: 'PrepayIO', value: '2', steptemplate: 'app/otherlogics/PrepaySale_info' },
        { key: 'PrepayIO', value: 2, steptemplate: 'app/commless/commSelect_info', screen: 'otherlogics.PrepaySale.Refund' },
      ],
    },
  }

  test('opens the last one that fits its value', () => {
    // `field` names the parameter that receives the value of the matching key, so PrepayIO 0
    // arrives as IO 0.
    expect(open(step, { ID: 1, PrepayIO: 0 })).toMatchObject({ url: 'app/otherlogics/PrepaySale_info', extras: { IO: 0 } })
    expect(open(step, { ID: 1, PrepayIO: 2 })).toMatchObject({
      url: 'app/commless/commSelect_info',
      extras: { fliter: { ID: 1 }, screen: 'otherlogics.PrepaySale.Refund' },
    })
  })

  test('opens nothing if none fits', () => {
    // Without a match `rowPage` falls back to `nextstep` itself, which has no page here, so the
    // message remains.
    expect(open(step, { ID: 1, PrepayIO: 7 })).toBe('您无权限查看！')
  })
})

// The expected results stand in the order of the rows. The two refusals differ in wording: in
// `rowPage`, 您无权限查看！ goes with `isDefferOrg` and 您无查看权限！ with `isOrgID_1`. False means that the
// tap has no effect, because the right or the target is missing.
test.each<[string, Step, Row[], opened: (string | false)[]]>([
  ['of another organisation is refused, whether the list has its ID or its name', CasePatient.PatientTips_List, [{ OrgID: 7 }, { OrgID: '总院' }, { OrgID: '分院' }], ['app/defaultlogics/note_registerInfo', 'app/defaultlogics/note_registerInfo', '您无权限查看！']],
  ["of another organisation is refused among a guest's appointments", CasePatient.Predatep_List, [{ OrgID: 8 }], ['您无权限查看！']],
  ["of another organisation is refused on a member's pages", Customer.PreferBuy_records, [{ OrgID: '总院', OrgID_ID: 7 }, { OrgID: '分院', OrgID_ID: 8 }], ['app/otherlogics/preferInfo', '您无查看权限！']],
  ["settled elsewhere opens from a guest's list", CasePatient.FeeMoney_List, [{ OrgID: 8, PayFlag: 3 }], ['app/defaultlogics/FeePay_over']],
  ["settled elsewhere is refused on a member's pages", Customer.useList, [{ OrgID: 8, PayFlag: 3 }], ['您无查看权限！']],
  ['opens nothing without the right that the step names', PatientStatics.PatientPage_list, [{ ID: 1 }], [false]],
  ['opens nothing if its step has no page', Customer.FeePayUse_List, [{ ID: 1 }], [false]],
])('a row %s', (_case, step, rows, expected) => {
  const opened = rows.map((row) => open(step, row))
  // Pages are reduced to their address, while messages and false are compared as they are.
  expect(opened.map((one) => (typeof one === 'object' ? one.url : one))).toEqual(expected)
})

test('a name is edited in the single-field editor', () => {
  const step: Step = {
    editApiname: 'SterilizeMethodUpdate',
    nextstep: {
      isEdit: true,
      label: '消毒方法',
      field_value: 'SterilizeMethod',
      extras_fields: ['ID'],
      btn_del: true,
      delOpt: { delApiname: 'SterilizeMethodDelete' },
    },
  }
  // The row's ID is used twice: for the update because `extras_fields` names it, and for the
  // deletion because `btn_del` is set. The step gives no `checktype`, so the editor requires a
  // text.
  expect(open(step, { ID: 4, SterilizeMethod: '高温' })).toMatchObject({
    url: 'app/commless/modify_edit',
    extras: {
      ParamName: 'SterilizeMethod',
      ParamValue: '高温',
      UpdateOpt: { apiName: 'SterilizeMethodUpdate', extras_fields: { ID: 4 } },
      delOpt: { apiName: 'SterilizeMethodDelete', fliter: { ID: 4 } },
      checktype: ['require'],
    },
  })
})
