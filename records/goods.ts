
export type GoodsKind = 'product' | 'service' | 'stock'

/** A product, a service or a stock item in lists. */
export interface Goods {
  ID: number
  ProductID?: number
  ProductTypeID?: number
  ServiceTypeID?: number
  ProductName?: string
  ProductID_Name?: string
  ServiceName?: string
  Style?: string
  SaleUnit?: string
  SalePricePerSaleUnit?: number
  CommonPrice?: number
  Quantity?: number
  WarningNumber?: number
  IsUsing?: number
}

/** A requested item with its quantity. */
export interface GoodsLine extends Goods {
  submitNum: string
  kzsetnumber: string
  datatype: 'StorageNumber' | 'serviceNumber'
}

export interface Category {
  ID: number
  ProductTypeName?: string
  ServiceTypeName?: string
}

/** The items of a category. */
export interface Shelf {
  name: string
  category: Category
  kind: GoodsKind
  goods: Goods[]
}

export const goodsName = ({ ProductID_Name, ProductName, ServiceName }: Goods): string => ProductID_Name ?? ProductName ?? ServiceName ?? ''

/** A product's packaging, e.g. "（M/盒）". Omits unknown parts. */
export function packing(style?: unknown, unit?: unknown): string {
  const known = [style, unit].filter(Boolean).join('/')
  return known && `（${known}）`
}

/** Whether the clinic is warned about a low stock. Nobody buys disabled products any more. */
export const isRunningOut = ({ IsUsing, Quantity = 0, WarningNumber = 0 }: Goods): boolean => IsUsing !== 0 && WarningNumber > Quantity

/** Groups items by category. Omits empty categories. */
export function shelves(kind: GoodsKind, goods: readonly Goods[], categories: readonly Category[]): Shelf[] {
  const typeOf = ({ ServiceTypeID, ProductTypeID }: Goods) => (kind === 'service' ? ServiceTypeID : ProductTypeID)
  return categories
    .map((category) => ({
      name: category.ProductTypeName ?? category.ServiceTypeName ?? '',
      category,
      kind,
      goods: goods.filter((one) => typeOf(one) && typeOf(one) === category.ID),
    }))
    .filter((shelf) => shelf.goods.length)
}

/** The quantities that were requested before. A product may occur in several categories. */
export const earlierQuantities = (all: readonly Shelf[], lines: readonly GoodsLine[]): Map<Goods, number> =>
  new Map(all.flatMap(({ goods }) => goods).flatMap((one) => {
    const line = lines.find(({ ID }) => ID === one.ID)
    return line ? [[one, Number(line.kzsetnumber)] as const] : []
  }))

/** The requested items in the order of the categories. */
export const goodsLines = (all: readonly Shelf[], quantities: ReadonlyMap<Goods, number>): GoodsLine[] =>
  all.flatMap(({ kind, goods }) => goods.flatMap((one) => {
    const number = quantities.get(one) ?? 0
    const text = String(number)
    return number > 0 ? { ...one, submitNum: text, kzsetnumber: text, datatype: kind === 'service' ? 'serviceNumber' : 'StorageNumber' } : []
  }))
