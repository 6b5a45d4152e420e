import { shallowReactive, shallowRef } from 'vue'
import { usePage } from '../../core/page'
import { orderOf, type OperationName } from '../../records/catalogue'
import { earlierQuantities, goodsLines, isRunningOut, shelves, type Category, type Goods, type GoodsKind, type GoodsLine, type Shelf } from '../../records/goods'
import { useLoader } from '../../ui'

export interface GoodsExtras {
  /** The purpose of the selection. */
  soucetype?: keyof typeof modes
  /** The available goods if `soucetype` doesn't tell: 1: products, 2: services, 3: both, 4: stock. */
  controltype?: 1 | 2 | 3 | 4
  title?: string
  /** The previous selection. */
  defaultList?: GoodsLine[]
}

interface Mode {
  kinds: readonly GoodsKind[]
  title?: string
  isListed?: (goods: Goods) => boolean
  /** "one": a tap selects. "many": by quantity. "set": a tap opens the stock item's settings. */
  choice?: 'one' | 'many' | 'set'
  /** Limits the quantity to the stock. */
  limited?: boolean
}

const modes = {
  InStorage: { kinds: ['product'], title: '选择入库产品', choice: 'one' },
  StorageManage: { kinds: ['stock'], isListed: ({ IsUsing }) => IsUsing === 1, choice: 'set' },
  OutStorage: { kinds: ['stock'], isListed: ({ Quantity = 0 }) => Quantity > 0, choice: 'many', limited: true },
  Purchase: { kinds: ['product'], choice: 'many' },
} as const satisfies Record<string, Mode>
const otherKinds = { 1: ['product'], 2: ['service'], 3: ['service', 'product'], 4: ['stock'] } as const

const operations: Readonly<Record<GoodsKind, readonly [goods: OperationName, categories: OperationName]>> = {
  product: ['ProductList', 'ProductTypeList'],
  service: ['ServiceList', 'ServiceTypeList'],
  stock: ['StockList', 'ProductTypeList'],
}

/** The available goods and the selected quantities. */
export function useGoods({ soucetype, controltype = 3, title = '库存品管理', defaultList = [] }: GoodsExtras) {
  const { request, window } = usePage()
  const mode: Mode = soucetype ? modes[soucetype] : { kinds: otherKinds[controltype] }
  const { kinds, isListed = () => true } = mode

  const all = shallowRef<Shelf[]>([])
  const alarms = shallowRef(0)
  const quantities = shallowReactive(new Map<Goods, number>())
  const isChanged = shallowRef(false)

  const everything = async <Item>(operation: OperationName) =>
    (await request<{ items?: Item[] }>(operation, orderOf(operation))).data?.items ?? []

  async function read(kind: GoodsKind) {
    const [ofGoods, ofCategories] = operations[kind]
    const [goods, categories] = await Promise.all([everything<Goods>(ofGoods), everything<Category>(ofCategories)])
    alarms.value = goods.filter(isRunningOut).length
    // Includes selected goods that are out of stock.
    return shelves(kind, goods.filter((one) => isListed(one) || defaultList.some(({ ID }) => ID === one.ID)), categories)
  }

  const loader = useLoader(async () => {
    const found = (await Promise.all(kinds.map(read))).flat()
    // The user may have begun to select some of the displayed goods in the meantime.
    if (all.value.length && window.isInUse()) return
    all.value = found
    quantities.clear()
    for (const [goods, quantity] of earlierQuantities(found, defaultList)) quantities.set(goods, quantity)
  })

  return {
    title: mode.title ?? title,
    choice: mode.choice,
    loader,
    all,
    alarms,
    isChanged,
    quantityOf: (goods: Goods) => quantities.get(goods) ?? 0,
    /** Goods by weight are issued in whole units as well. */
    mostOf: ({ Quantity = 0 }: Goods) => (mode.limited ? Math.floor(Quantity) : Infinity),
    want(goods: Goods, quantity: number) {
      quantities.set(goods, quantity)
      isChanged.value = true
    },
    lines: () => goodsLines(all.value, quantities),
  }
}
