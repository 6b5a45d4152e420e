/*
 * Follows a list's conditions from their origin to the request. `defaultFilter`, `chosenFilter`
 * and `answeredFilter` each produce a filter, and `listParams` merges it with the parameters of
 * the opener and the step. Real settings are used for staff and rights statistics, and minimal
 * steps where a single option matters. The expected organisation 7 comes from the test session.
 */
import { describe, expect, test } from 'vitest'
import type { ListExtras } from '../config/list-types'
import { Auth_statistics } from '../config/settings/roles'
import { User_manage } from '../config/settings/staff'
import type { Step } from '../config/types'
import { session } from '../core/testing'
import type { Params } from '../records/catalogue'
import { answeredFilter, chosenFilter, defaultFilter, filterChoices, listParams } from './list-request'

/**
 * This step has `sendsAll`, so conditions with -1 reach the server, whereas a bare step drops
 * them.
 */
const staff: Step = User_manage.page_list
/**
 * `texts` can stay empty, because the request is built from the conditions alone.
 */
const params = (step: Step, fliters: Params, extras: ListExtras = {}) =>
  listParams(step, { extras, session: session(), filter: { fliters, texts: [] } })

describe('until the user filters', () => {
  // In the first case `DefaultFlag` makes `defliters` irrelevant, so no `OrgID` is expected
  // although one is configured.
  test.each<[string, Step, object, string[]]>([
    ['the server chooses the conditions', { DefaultFlag: 1, defliters: [{ field_key: 'OrgID', field_value: 'OrgID' }] }, { DefaultFlag: 1 }, []],
    ['the conditions of the step apply', User_manage.page_list, { OrgID: 7, Status: 1 }, ['总院', '正常']],
    ['conditions that always apply are added', { defliters: [{ field_key: 'OrgID', field_value: 'OrgID' }], defaultListFliters: { AppFlag: 1 } }, { OrgID: 7, AppFlag: 1 }, []],
    ['texts are shown only if the step asks for them', { ...User_manage.page_list, isflitersMsg: false }, { OrgID: 7, Status: 1 }, []],
  ])('%s', (_case, step, fliters, texts) => {
    // The expected filter has no `chosen`; the title and the footer rely on that to recognise the
    // initial state.
    expect(defaultFilter(step, session())).toEqual({ fliters, texts })
  })
})

describe('the request', () => {
  // The columns are the step, the filter's conditions, the opener's extras and the parameters
  // sent. Later sources overwrite earlier ones: `PayFlag` is 0 in the filter, 1 from the opener
  // and 3 in the step, so 3 is sent. Values of -1 are removed after merging, while 0 is a real
  // condition and stays. `isOrgID_1` is applied last and therefore replaces the opener's 7.
  test.each<[string, Step, Params, ListExtras, Params]>([
    ['omits values that stand for all', {}, { DoctorID: -1, Sex: -1, Status: 0 }, {}, { Status: 0 }],
    ['sends -1 for all organisations', {}, { OrgID: -1 }, {}, { OrgID: -1 }],
    ['sends -1 for all employees', staff, { OrgID: -1, Status: -1 }, {}, { OrgID: -1, Status: -1 }],
    [
      "prefers the opener's parameters to the filter, and the step's to both",
      { listfliter: { PayFlag: 3 } },
      { PatientID: 8, PayFlag: 0 },
      { fliter: { PatientID: 9, PayFlag: 1 } },
      { PatientID: 9, PayFlag: 3 },
    ],
    ['names the current organisation', { is_OrgID: true }, {}, { fliter: { OrgID: 1 } }, { OrgID: 7 }],
    ['names all organisations whatever the opener says', { isOrgID_1: true }, {}, { fliter: { OrgID: 7, CustomerID: 3 } }, { OrgID: -1, CustomerID: 3 }],
  ])('%s', (_case, step, fliters, extras, sent) => {
    expect(params(step, fliters, extras)).toEqual(sent)
  })

  test('limits the rights statistics to rights of the app', () => {
    const step: Step = Auth_statistics.page_list
    expect(params(step, defaultFilter(step, session()).fliters)).toEqual({ OperationID: 2, AppFlag: 1 })
  })
})

describe('the filter on the page', () => {
  test('offers the codes and then all', () => {
    const choices = filterChoices(staff, session())
    // The choice for all is appended after the dictionary's items and has the value -1.
    expect(choices.map(({ text }) => text)).toEqual(['正常', '停用', '所有注册人员'])
    // The organisation comes from the step's `Currentfliter`, which is kept beside the picked
    // condition. A text for -1 is wrapped in `all` to tell it from an ordinary one.
    expect(chosenFilter(choices[2]!, staff)).toEqual({
      fliters: { OrgID: -1, Status: -1 },
      texts: [{ all: '所有机构' }, { all: '所有注册人员' }],
      chosen: true,
    })
  })

  test('is replaced by the panel if there are several conditions', () => {
    const item = User_manage.page_list.fliterlist[0]!
    // The same item twice: one alone gives choices, so only the number of conditions can cause the
    // empty result.
    expect(filterChoices({ ...staff, fliterlist: [item, item] }, session())).toEqual([])
  })
})

describe("the panel's answer", () => {
  test('replaces the earlier filter', () => {
    const answer = { fliters: { Status: 9 }, flitersMsg_List: ['停用'], flitersAll: {} }
    // Nothing is merged: the default `OrgID` disappears because the answer doesn't contain it.
    expect(answeredFilter(answer, staff, session())).toEqual({ fliters: { Status: 9 }, texts: ['停用'], chosen: true })
  })

  test('restores the defaults if it has no conditions', () => {
    const answer = { fliters: {}, flitersMsg_List: [], flitersAll: {} }
    // Without `chosen`, the list returns to its initial title and footer too.
    expect(answeredFilter(answer, staff, session())).toEqual({ fliters: { OrgID: 7, Status: 1 }, texts: ['总院', '正常'] })
  })
})
