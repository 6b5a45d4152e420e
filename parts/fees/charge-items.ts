import { computed, shallowRef } from 'vue'
import { ifPossible } from '../../core/ask'
import { usePage } from '../../core/page'
import { askNumber, complain, prompt, stop } from '../../platform/dialogs'
import { numberFault } from '../../platform/dialogs/number'
import { present, waitFor } from '../../platform/overlay'
import { scan } from '../../platform/scanner'
import { showWaiting } from '../../platform/waiting'
import { sheetState, type FeeItem, type FeeSheet } from '../../records/fee'
import { fixedItem, fixedItems, itemText, scannedItem, typedItem, type FixedItem, type NewItem, type ItemOffer } from '../../records/fee-items'
import type { useFeeSheet } from './fee-sheet'
import { asStored, serviceTypes, type TypedItem } from './typed-item'
import TypedItemPopup from './TypedItemPopup.vue'

/** The items of an open fee sheet, with the actions to select, scan, type and change them. */
export function useChargeItems({ fee, change, unchanged, session }: Pick<ReturnType<typeof useFeeSheet>, 'fee' | 'change' | 'unchanged' | 'session'>) {
  const { request, openView, openFor } = usePage()
  const offer = shallowRef<ItemOffer>({})
  const isFixed = computed(() => fee.sheet?.NonStandartPayFlag === 1)
  const FeeID = () => fee.sheet!.ID

  /** Reads the additional data for open sheets. */
  async function read({ ID, PayFlag, NonStandartPayFlag }: FeeSheet) {
    if (PayFlag !== sheetState.open || NonStandartPayFlag !== 1) return
    offer.value = (await request('FeeItemList', { FeeID: ID })).data.items ?? {}
  }

  /** Whether employees can set the discount. The sheet works without this setting. */
  const mayDiscount = shallowRef(false)
  const readSetting = () => ifPossible(request('OrgInfo', { ID: session.orgID }, { quiet: true })
    .then(({ data }) => (mayDiscount.value = data.FeeDiscountFlag > 0)))

  /** Returns a check whether a new item is on the sheet. Items that are there already don't count. */
  function arrival(): (line: NewItem, isExact?: boolean) => boolean {
    const known = new Set(fee.items.map(({ ID }) => ID))
    // Typed items have no catalogue number, so their names are compared.
    const isLine = (item: FeeItem, line: NewItem) => item.ServerOrProduct === line.ServerOrProduct && item.FeeItemID === line.FeeItemID
      && (Boolean(line.FeeItemID) || item.FeeItem.trim() === line.FeeItem?.trim())
    const isUnchanged = (item: FeeItem, line: NewItem) => item.Num === line.Num && (Boolean(line.FeeItemID) || item.TotalFee === line.TotalFee)
    return (line, isExact) => fee.items.some((item) => !known.has(item.ID) && isLine(item, line) && (!isExact || isUnchanged(item, line)))
  }

  const add = (lines: readonly NewItem[], hasArrived = arrival(), check?: () => Promise<unknown>) =>
    change('FeeDetailNew', { FeeID: FeeID(), ItemJSON: itemText(...lines) }, (isExact) => lines.every((line) => hasArrived(line, isExact)), { check })

  /** The items of a failed save, without those that are on the sheet after all. The picker opens with them again. */
  let missing = (): NewItem[] => []
  async function choose() {
    const again = missing()
    missing = () => []
    const { FeeSheetType } = fee.sheet!
    const chosen = await openFor({
      url: 'app/defaultlogics/comm_serviceselect', extras: { fliter: { ID: FeeID() }, FeeSheetType, chosen: again },
    })
    if (!chosen?.length) return
    const hasArrived = arrival()
    missing = () => chosen.filter((line) => !hasArrived(line))
    await add(chosen, hasArrived).finally(showWaiting('加载中...'))
    missing = () => []
  }

  async function scanProduct() {
    const QRCodeKK = await scan()
    if (!QRCodeKK) return
    const { data } = await waitFor(request('StockInfo', { QRCodeKK, OrgID: session.user.CurrentOrgID }, { quiet: 'refused' })
      .catch(() => ({ data: {} as { ID?: number } })))
    if (data.ID) return add([scannedItem(data.ID)]).finally(showWaiting('加载中...'))
    complain('没有找到相关产品,请人工选择')
    await choose()
  }

  async function typeItem() {
    const types = await waitFor(serviceTypes(request))
    if (!types.length) stop('还没有设置收费类别')
    const rate = () => fee.sheet!.DiscountValue
    // The subtotal depends on the discount.
    const save = (item: TypedItem) => add([typedItem(asStored(item))], undefined, unchanged(rate))
    await present(TypedItemPopup, { types, rate, save })
  }

  /** Sets the amount of an item in the fixed list. 0 removes it from the sheet. */
  async function setAmount(row: FixedItem) {
    const now = () => fee.items.findLast(({ FeeItemID }) => FeeItemID === row.FeeItemID)?.TotalFee ?? 0
    const check = unchanged(now)
    const wrong = '请输入0~9999999之间的数（最多2位小数），不可为0！'
    const amount = await askNumber({
      title: row.name, placeholder: '请输入价格', value: row.TotalFee, min: 0.01, max: 9999999, decimals: 2,
      zero: row.FeeDetailID ? '清零' : undefined, texts: { empty: '请输入价格！', wrong },
    })
    if (amount === undefined) return
    const ID = row.FeeDetailID
    if (!ID) await change('FeeDetailNew', { FeeID: FeeID(), ItemJSON: itemText(fixedItem(row, amount)) }, () => now() === amount, { check })
    else if (amount) await change('FeeDetailUpdate', { ID, TotalFee: amount }, () => now() === amount, { check })
    else await change('FeeDetailDelete', { ID }, () => !now(), { check })
  }

  async function editDiscount() {
    const now = () => fee.sheet!.DiscountValue
    // A failed attempt reloads the sheet behind the prompt, where the user hardly sees it.
    let check = unchanged(now)
    await prompt({
      title: '修改折扣',
      placeholder: '请输入折扣',
      value: String(now()),
      keyboard: 'decimal',
      async check(text) {
        const wrong = '折扣: 请输入0~1之间的数，小数点后最多2位！'
        const fault = numberFault(text, { max: 1, decimals: 2, texts: { empty: wrong, wrong } })
        if (fault) stop(fault)
        const DiscountValue = Number(text)
        await change('FeeUpdate', { ID: FeeID(), FeeDiscountFlag: 1, DiscountValue }, () => now() === DiscountValue, { check: () => check().finally(() => (check = unchanged(now))) })
      },
    })
  }

  const open = ({ ID, FeeItemID }: FeeItem) => openView({
    url: 'app/defaultlogics/FeeDetail_info',
    extras: { fliter: { ID }, DiscountValue: fee.sheet!.DiscountValue, Action: fee.sheet!.NonStandartPayFlag === 2 && !FeeItemID ? 'typed' : 'catalogue' },
  })

  return {
    read,
    readSetting,
    isFixed,
    fixed: computed(() => (isFixed.value ? fixedItems(offer.value, fee.items) : undefined)),
    mayDiscount: computed(() => mayDiscount.value && !isFixed.value),
    choose,
    scanProduct,
    typeItem,
    setAmount,
    editDiscount,
    open,
  }
}
