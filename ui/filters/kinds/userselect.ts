import type { FilterKind } from '../kind'

/** A member of staff. The picker writes into the panel's record. */
export const userselect: FilterKind = {
  tap: ({ FieldName = '' }, { page }) =>
    page.openFor({
      url: 'app/common/comm_selectdata',
      id: 'comm_selectdata',
      extras: {
        selecttype: 'single',
        keywordName: 'NameMobile',
        ParamName: FieldName,
        LabelName: `${FieldName}_text`,
        listfields: { left: ['UserName', 'DepartmentID'], right: ['Mobile'] },
        apiset: { apiname: 'UserList', field_text: 'UserName', field_value: 'ID' },
      },
    }),
}
