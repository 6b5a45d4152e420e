import type { Refers } from '../records/fields'
import type { ScreenName } from './screens'
import type { Area } from './types'

// Verified by the type check: each misspelt name must be an error.
export const misspelt: Area = {
  list: {
    // @ts-expect-error -- no such operation
    listApiname: 'UserLst',
    // @ts-expect-error -- no such right
    authset: { btn_add: 'nomaldefalt' },
    // @ts-expect-error -- no such page
    nextstep: { steptemplate: 'app/common/comm_inf' },
  },
  form: {
    form_item: [
      // @ts-expect-error -- no such kind of field
      { label: '姓名', field_value: 'UserName', showtype: 'inputedt' },
      // @ts-expect-error -- no such rule
      { label: '姓名', field_value: 'UserName', showtype: 'inputedit', checktype: ['requir'] },
      // @ts-expect-error -- no such list of codes
      { label: '性别', field_value: 'Sex', showtype: 'datapicker', dic_name: 'Sexx' },
      // @ts-expect-error -- no such operation behind the picker
      { label: '单位', field_value: 'OrgID', showtype: 'datapicker', dic_type: 'Apidata', dic_name: 'OrgLst' },
    ],
  },
}

export const screens: ScreenName[] = [
  'settings.Department.page_list',
  // @ts-expect-error -- no such step
  'settings.Department.page_lst',
  // @ts-expect-error -- the area stands in another table
  'otherlogics.Department.page_list',
]

export const refers: Refers = {
  // @ts-expect-error -- no such table
  Borrower: 'usres',
}
