/*
 * Draws the rows of the settings lists for staff, roles, products and service fees, as lines built
 * from a row's fields. Small grey or bracketed notes are added when a flag on the row calls for
 * them.
 */
import { field, line, lines, small, type RowTemplate } from '../row-text'
import { isOn } from '../values'

export const User_manage_list: RowTemplate = (row) => lines(line(field(row, 'UserName'), field(row, 'Status')))

export const Roleset_list: RowTemplate = (row) => {
  // The flag may come as the word '是', as 1 or as '1'.
  const isBuiltIn = row.BuiltIn === '是' || Number(row.BuiltIn) === 1
  return lines(line([field(row, 'RoleName'), isBuiltIn && small(' (内置)', 'grey')], '权限设置'))
}

export const Product_page_list: RowTemplate = (row, show) =>
  lines(line([show.ellipsis(row.ProductTypeName), Number(row.CanSales) === 1 && small(' (销售)', 'grey')], '库存项目'))

export const User_ServiceFee_list: RowTemplate = (row, show) => {
  const name = (isOn(row.IsUsing) ? '' : '【停用】') + show.ellipsis(row.ServiceName)
  // A non-standard item ends here with a single line, without unit or price. The mark for a
  // disabled item is already part of `name`, so it shows in both forms.
  if (Number(row.NonStandartPayFlag) === 1) return lines(line(name, '非标准项目'))
  return lines(line(name, show.ellipsis(row.Unit)), line(small(`￥${field(row, 'CommonPrice')}`)))
}
