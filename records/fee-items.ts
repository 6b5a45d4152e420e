import type { FeeItem } from './fee'

/** A service or product in the catalogue. */
export interface Offered {
  ID?: number
  FeeItemID: number
  ServerOrProduct: number
  name: string
  Price: number
}

/** The catalogue for a sheet, by group, from `FeeItemList`. */
export type ItemOffer = Readonly<Record<string, readonly Offered[]>>

export interface OfferGroup {
  name: string
  goods: readonly Offered[]
}

/** The groups available for a sheet, most frequent first. Card and registration sheets only allow products. */
export function offerGroups(offer: ItemOffer, FeeSheetType: number): OfferGroup[] {
  const groups = Object.entries(offer).map(([name, goods]) => ({ name, goods }))
  if (FeeSheetType > 1) return groups.filter(({ goods }) => goods[0]?.ServerOrProduct === 1)
  const isFirst = ({ name }: OfferGroup) => name === '通用' || name === '挂号'
  return [...groups.filter(isFirst), ...groups.filter((group) => !isFirst(group))]
}

/** An item of a sheet with a fixed list, where the user enters amounts. */
export interface FixedItem extends Offered {
  TotalFee: number
  /** The ID of the sheet's item; 0 if it isn't on the sheet. */
  FeeDetailID: number
}

export function fixedItems(offer: ItemOffer, items: readonly Pick<FeeItem, 'ID' | 'FeeItemID' | 'TotalFee'>[]): FixedItem[] {
  const known = new Map(items.map((item) => [item.FeeItemID, item]))
  return Object.values(offer).flat().map((row) => {
    const { ID: FeeDetailID = 0, TotalFee = 0 } = known.get(row.FeeItemID) ?? {}
    return { ...row, TotalFee, FeeDetailID }
  })
}

export type NewItem = Partial<Omit<FeeItem, 'UnitPrice'>> & { UnitPrice?: number | '' }

/** `ItemJSON` of `FeeDetailNew`. */
export const itemText = (...items: NewItem[]): string => JSON.stringify(items)

/** A catalogue item. The server adds its name, price and subtotal. */
export const catalogueItem = ({ ServerOrProduct, FeeItemID }: Pick<Offered, 'ServerOrProduct' | 'FeeItemID'>, Num = 1): NewItem =>
  ({ ServerOrProduct, FeeItemID, Num, TotalFee: 0, FeeType: 0, FeeItem: '', UnitPrice: '', PreferentialYesOrNo: 0, Note: '' })

/** A product in stock that was found by its code. */
export const scannedItem = (FeeItemID: number): NewItem => ({ ServerOrProduct: 1, FeeItemID, Num: 1, TotalFee: 0 })

type Typed = Pick<FeeItem, 'FeeType' | 'FeeItem' | 'TotalFee'> & Partial<Pick<FeeItem, 'UnitPrice' | 'PreferentialYesOrNo' | 'Num' | 'Note'>>

/** An item that isn't in the catalogue, or an additional refund on a refund sheet. */
export const typedItem = ({ FeeType, FeeItem, UnitPrice = 0, PreferentialYesOrNo = 0, Num = 1, TotalFee, Note = '' }: Typed): NewItem =>
  ({ ServerOrProduct: 0, FeeType, FeeItem, FeeItemID: 0, UnitPrice, PreferentialYesOrNo, Num, TotalFee, Note })

/** An item of the fixed list with its amount. */
export const fixedItem = ({ FeeItemID, name, Price }: Offered, TotalFee: number): NewItem =>
  ({ ServerOrProduct: 0, FeeType: 0, FeeItemID, FeeItem: name, UnitPrice: Price, TotalFee, PreferentialYesOrNo: 0, Num: 1, Note: '' })
