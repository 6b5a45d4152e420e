/*
 * Checks how a list's filter comes about and how it becomes request parameters. Cases follow the
 * filter's life: defaults before the user acts, a choice on the page, the panel's answer, and the
 * merging with the opener's and the step's parameters. A context is built by `list` from a step
 * and a few extras, and the staff settings serve as the real example throughout. The test session
 * supplies organisation '7', shown as 总院.
 */
import { describe, expect, test } from 'vitest'
import type { Params } from '../core/catalogue'
import type { ListContext, ListExtras } from './list-context'
import { answeredFilter, chosenFilter, defaultFilter, filterChoices, listParams } from './list-request'
import { User_manage } from './settings/staff'
import { Auth_statistics } from './settings/roles'
import { session } from './testing'
import type { Step } from './types'

/**
 * The extras are spread after the placeholder name, so a case can set pagesetName where the rules
 * depend on it.
 */
const list = (step: Step, extras: Partial<ListExtras> = {}): ListContext => ({
  step,
  extras: { pagesetName: 'Any', ...extras },
  session: session(),
})

const staff = list(User_manage.page_list, { pagesetName: 'User_manage' })

describe('until the user filters', () => {
  // With DefaultFlag set, the defliters are ignored and just the flag is sent. In the last row
  // defaultListFliters overrides the same field: A is 1 at first and ends as 2.
  test.each<[string, Step, object, string[]]>([
    ['the server chooses', { DefaultFlag: 1, defliters: [{ field_key: 'OrgID', field_value: 'OrgID' }] }, { DefaultFlag: 1 }, []],
    ['the step chooses', User_manage.page_list, { OrgID: '7', Status: 1 }, ['总院', '正常']],
    ['texts show only where the step asks for them', { ...User_manage.page_list, isflitersMsg: false }, { OrgID: '7', Status: 1 }, []],
    ['the step adds to its own choice', { defliters: [{ field_key: 'A', field_value: 1 }], defaultListFliters: { A: 2, B: 3 } }, { A: 2, B: 3 }, []],
  ])('%s', (_case, step, fliters, texts) => {
    expect(defaultFilter(list(step))).toEqual({ fliters, texts })
  })
})

describe('the request', () => {
  // Columns are the context, the filter and the expected parameters. Precedence rises from filter
  // to opener to step: PayFlag goes 0, 1, 3 and ends as 3. The value -1 is compared loosely, so
  // '-1' is dropped too, while 0 must survive because it is a real condition.
  test.each<[string, ListContext, Params, Params]>([
    ['leaves out what stands for all', list({ listApiname: 'PatientList' }), { DoctorID: -1, Sex: '-1', Status: 0 }, { Status: 0 }],
    ['asks for all organisations', list({ listApiname: 'PatientList' }), { OrgID: -1 }, { OrgID: -1 }],
    ['tells the lists of staff that all are wanted', staff, { OrgID: -1, Status: -1 }, { OrgID: -1, Status: -1 }],
    [
      "carries the opener's parameters over the filter, and the step's over both",
      list({ listApiname: 'FeeList', listfliter: { PayFlag: 3 } }, { fliter: { PatientID: 9, PayFlag: 1 } }),
      { PatientID: 8, PayFlag: 0 },
      { PatientID: 9, PayFlag: 3 },
    ],
    ['names the current organisation', list({ is_OrgID: true }, { fliter: { OrgID: 1 } }), {}, { OrgID: '7' }],
    ['names all organisations whatever the opener says', list({ isOrgID_1: true }, { fliter: { OrgID: 7, CustomerID: 3 } }), {}, { OrgID: -1, CustomerID: 3 }],
    [
      "sorts one guest's sheets and sends -1",
      list({ listApiname: 'FeeList' }, { pagesetName: 'PayFee', stepname: 'PayList_patient', fliter: { PatientID: 9, DoctorID: -1 } }),
      {},
      { PatientID: 9, DoctorID: -1, sidx: 'fid' },
    ],
  ])('%s', (_case, context, fliters, params) => {
    // The texts are left empty because they serve the display and have no part in the request.
    expect(listParams({ fliters, texts: [] }, context)).toEqual(params)
  })

  test('keeps the rights statistics to the app', () => {
    const context = list(Auth_statistics.page_list)
    // Runs the default filter through the request, so the result combines what both stages take
    // from the real step.
    expect(listParams(defaultFilter(context), context)).toEqual({ OperationID: 2, AppFlag: 1 })
  })
})

describe('the filter on the page', () => {
  test('offers the codes and then all', () => {
    const choices = filterChoices(staff)
    // The codes keep the dictionary's order and the choice for all comes last, which is why index
    // 2 below picks it.
    expect(choices.map(({ text }) => text)).toEqual(['正常', '停用', '所有注册人员'])
    // The -1 of Status is the value of that choice. The organisation and its text come from the
    // step's Currentfliter and Currentfliter_Msg, which accompany any choice made on the page.
    expect(chosenFilter(choices[2]!, staff)).toEqual({
      fliters: { OrgID: -1, Status: -1 },
      texts: ['所有机构', '所有注册人员'],
      chosen: true,
    })
  })

  // One choice can set one field. With a second item the list of choices is empty, even though
  // each item would qualify alone.
  test('gives way to the panel where there is more to choose', () => {
    const item = User_manage.page_list.fliterlist[0]!
    expect(filterChoices(list({ ...User_manage.page_list, fliterlist: [item, item] }))).toEqual([])
  })
})

describe("the panel's answer", () => {
  test('takes the place of the filter before', () => {
    const answer = { fliters: { Status: 9 }, flitersMsg_List: ['停用'], flitersAll: {} }
    // The default OrgID is gone: an answer replaces the former filter and is not merged into it.
    expect(answeredFilter(answer, staff)).toEqual({ fliters: { Status: 9 }, texts: ['停用'], chosen: true })
  })

  // The result also lacks `chosen`, so the user has nothing left to drop.
  test('without a condition brings the defaults back', () => {
    const answer = { fliters: {}, flitersMsg_List: [], flitersAll: {} }
    expect(answeredFilter(answer, staff)).toEqual({ fliters: { OrgID: '7', Status: 1 }, texts: ['总院', '正常'] })
  })
})
