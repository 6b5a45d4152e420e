import { ifPossible } from '../../core/ask'
import type { Page } from '../../core/page'
import type { PickerItem } from '../../lib/pickers'
import { text as said } from '../../lib/text'
import { faultOf } from '../../lib/verify'
import { orderOf } from '../../records/catalogue'
import type { FeeItem as StoredItem } from '../../records/fee'
import { amountFault } from '../../records/fee-amounts'

/** The values of an item's form. */
export interface TypedItem {
  FeeType: number
  FeeItem: string
  UnitPrice: string
  Num: string
  PreferentialYesOrNo: boolean
  TotalFee: string
  Note: string
}

export const asTyped = ({ FeeType, FeeItem, UnitPrice, Num, PreferentialYesOrNo, TotalFee, Note }: StoredItem): TypedItem => ({
  FeeType, FeeItem, Note, UnitPrice: said`${UnitPrice}`, Num: said`${Num}`, TotalFee: said`${TotalFee}`, PreferentialYesOrNo: PreferentialYesOrNo === 1,
})

/** Converts the form's values to the parameters for saving. */
export const asStored = ({ UnitPrice, Num, PreferentialYesOrNo, TotalFee, ...texts }: TypedItem) =>
  ({ ...texts, UnitPrice: Number(UnitPrice), Num: Number(Num), TotalFee: Number(TotalFee), PreferentialYesOrNo: Number(PreferentialYesOrNo) })

/** The message about an invalid price, quantity or subtotal. */
export const lineFault = ({ UnitPrice, Num, TotalFee }: Pick<TypedItem, 'UnitPrice' | 'Num' | 'TotalFee'>): string | undefined =>
  amountFault('单价', UnitPrice)
  ?? faultOf(Num, ['require', 'int', 'noZero'], '数量: 请输入大于0的整数！')
  ?? amountFault('小计', TotalFee)

export const nameFault = (FeeItem: string): string | undefined =>
  faultOf(FeeItem, ['require', 'StrMaxLength:50'], '收费项目: 请最多输入50个字符，不可为空！')

/** A service type for typed items. */
export type ServiceType = PickerItem & { value: number }

export async function serviceTypes(request: Page['request']): Promise<ServiceType[]> {
  const { data } = await request('ServiceTypeList', orderOf('ServiceTypeList'))
  return (data.items ?? []).map(({ ID: value, ServiceTypeName: text }) => ({ value, text }))
}

/** The service types, including that of the stored item. Its name is in one of two fields. */
export async function typesFor(request: Page['request'], { FeeType: value, FeeType_Name, FeeTypeName: text = FeeType_Name }: StoredItem): Promise<ServiceType[]> {
  const types = await ifPossible(serviceTypes(request), [])
  return !text || types.some((type) => type.value === value) ? types : [{ value, text }, ...types]
}
