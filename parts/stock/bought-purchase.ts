import { computed, reactive, shallowReactive, toRef } from 'vue'
import { signedIn } from '../../core/user'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { currentTimes } from '../../lib/dates'
import { confirm, stop, toast } from '../../platform/dialogs'
import { holdTaps } from '../../platform/waiting'
import { boughtText, costOf, isBought, planText, purchaseState } from '../../records/purchase'
import { hasRight } from '../../records/rights'
import { useLoader } from '../../ui'
import { useSaves } from '../../ui/documents'
import { useEntries } from '../../ui/entries'
import { askBeforeLoss } from '../../ui/leaving'
import { editText } from '../../ui/pick'
import { readPurchase, type StoredPurchase } from './stored-purchase'

const { planned, buying, received } = purchaseState

/** A submitted purchase with its actions: purchase the goods, receive them into stock, and undo that. */
export function usePurchase(ID: number) {
  const { request, openView, goOn } = usePage()
  const state = shallowReactive({
    purchase: undefined as StoredPurchase['purchase'] | undefined,
    lines: [] as StoredPurchase['lines'],
    /** The reason why the goods can't be received. Items without a purchased quantity are marked. */
    fault: '',
  })
  const isBuying = computed(() => state.purchase?.PurchaseState === buying)
  /** While the user writes a note, a colleague may return the purchase to planning: then neither is true. */
  const isReceived = computed(() => state.purchase?.PurchaseState === received)
  const entered = reactive({ BuyNote: '' })
  const { take, merge, isChanged } = useEntries(entered, [{ label: '采购备注', fields: ['BuyNote'], isLong: true }], ['PurchaseUpdate', { ID }])
  askBeforeLoss(isChanged)

  async function read() {
    const stored = await readPurchase(request, ID)
    // Ignores taps for a moment, because the next button is in the same place.
    if (state.purchase && state.purchase.PurchaseState !== stored.purchase.PurchaseState) setTimeout(holdTaps(), 500)
    Object.assign(state, stored)
    take({ BuyNote: stored.purchase.BuyNote ?? '' })
  }
  const openPlan = () => goOn({ url: 'app/otherlogics/Purchase_add', extras: { fliter: { ID } } })
  const loader = useLoader(async () => {
    await read()
    state.fault = ''
    if (state.purchase!.PurchaseState === planned && !isChanged()) openPlan()
  })
  const { save, makeSure } = useSaves(read)

  /** Call it at the tap. The returned check stops the action if a colleague has changed the purchase since. */
  const unchanged = () => makeSure(() => [state.purchase!.PurchaseState, planText(state.lines)], '采购单有变化，请核对后重试')
  const move = (PurchaseState: 0 | 1 | 2, check: ReturnType<typeof unchanged>, fields: object = {}) =>
    save('PurchaseUpdate', { ID, PurchaseState, ...fields }, () => state.purchase!.PurchaseState === PurchaseState, check)
  /** The user's note, merged with a colleague's. */
  async function merged(): Promise<typeof entered> {
    if (isChanged()) await merge(() => read().then(() => ({ BuyNote: state.purchase!.BuyNote ?? '' })))
    return entered
  }

  return {
    state,
    loader,
    isBuying,
    isReceived,
    note: computed(() => (isReceived.value ? state.purchase!.BuyNote : entered.BuyNote)),
    mayEdit: hasRight(currentSession().rights, 'Purchase'),
    total: computed(() => costOf(state.lines.filter(isBought))),

    editNote: () => editText(toRef(entered, 'BuyNote'), { label: '采购备注' }),
    openLine: ({ ID: line }: StoredPurchase['lines'][number]) => openView({
      url: 'app/otherlogics/Purchaseinfo_buy', extras: { screen: 'otherlogics.Purchase.Purchase_edit', fliter: { ID: line } },
    }),

    /** Returns the purchase to the planning state and keeps its items. */
    async planAgain() {
      const check = unchanged()
      await move(planned, check, isChanged() ? await merged() : {})
      openPlan()
    },
    async receive() {
      const check = unchanged()
      const bought = state.lines.filter(isBought)
      state.fault = !bought.length ? '没有实际采购数量不能入库' : bought.length < state.lines.length ? '存在实际采购数量为0的项目' : ''
      if (!bought.length) stop(state.fault)
      if (state.fault && !(await confirm(`${state.fault},是否继续入库?`, ''))) return
      const { BuyNote } = await merged()
      await move(received, check, {
        PurchaseDetail: boughtText(state.lines), TotalMoney: costOf(bought), BuyPersonName: signedIn().UserName, BuyTime: currentTimes(), BuyNote,
      })
      toast('入库成功!')
      await loader.load()
    },
    async takeBack() {
      const check = unchanged()
      if (!(await confirm('确定要取消完成么?'))) return
      await move(buying, check)
      toast('取消成功')
      await loader.load()
    },
    print: () => openView({ url: 'app/print/receipt', extras: { receipt: 'purchase', fliter: { ID } } }),
  }
}
