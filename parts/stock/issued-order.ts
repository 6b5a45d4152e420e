/*
 * Keeps one submitted order in a shared state and runs the actions on it. Reading replaces the
 * order and its items, and the shown time and the checks are derived from them. Saving and issuing
 * both go through `put`, which validates before it sends anything; rejecting sends only a new
 * status.
 */
import { computed, shallowReactive } from 'vue'
import { signedIn } from '../../core/user'
import { usePage } from '../../core/page'
import { currentTimes } from '../../lib/dates'
import { faultOf } from '../../lib/verify'
import { pickMoment } from '../../platform/pickers'
import { confirm, stop, toast } from '../../platform/dialogs'
import { holdTaps } from '../../platform/waiting'
import { isHandedOut, issuedText, issueState, orderPage } from '../../records/stock-issue'
import { useLoader } from '../../ui'
import { useSaves } from '../../ui/documents'
import { askBeforeLoss } from '../../ui/leaving'
import { readOrder, type StoredOrder } from './stored-order'

/** A submitted order with its actions: issue the goods, undo that, or return the order to the employee. */
export function useIssuedOrder(ID: number) {
  const { request, openFor, openView, goOn, close } = usePage()
  const state = shallowReactive({
    order: undefined as StoredOrder['order'] | undefined,
    lines: [] as StoredOrder['lines'],
    /** The time of issue, unless the user selects another one. */
    now: '',
    chosenTime: '',
    /** Marks items without an issued quantity. */
    marks: false,
  })
  const isRequested = computed(() => state.order?.OutputStatus === issueState.requested)
  // The user's choice comes first, then the stored time. The current time is only offered while
  // the order is requested, so an order in another state without a stored time gives an empty
  // text.
  const time = computed(() => state.chosenTime || state.order?.OutputTime || (isRequested.value ? state.now : ''))
  askBeforeLoss(() => isRequested.value && Boolean(state.chosenTime))

  async function read() {
    const { order, lines } = await readOrder(request, ID)
    // Ignores taps for a moment, because the next button is in the same place.
    if (state.order && state.order.OutputStatus !== order.OutputStatus) setTimeout(holdTaps(), 500)
    // Leaves out `chosenTime`, so a time that the user has selected survives a reload.
    Object.assign(state, { order, lines, now: currentTimes() })
  }
  const loader = useLoader(async () => {
    await read()
    state.marks = false
    // An order that is open again can't be issued here, so the user goes on to the page for that
    // state.
    if (state.order!.OutputStatus === issueState.open) goOn(orderPage(state.order!)!)
  })
  const { save, makeSure } = useSaves(read)
  // The compared value is `false` once the order is no longer requested, and otherwise the text of
  // its items. A change of either kind therefore counts.
  const unchanged = () => makeSure(() => isRequested.value && issuedText(state.lines), '出库单有变化，请核对后重试')

  const sent = (OutputStatus: number) => ({ ID, OrgID: signedIn().CurrentOrgID, OutputStatus })

  async function put(OutputStatus: 1 | 2) {
    if (!state.lines.length) stop('没有出库明细不可保存/出库! 请点击驳回重新编辑')
    const OutputTime = time.value
    const fault = faultOf(OutputTime, ['require', 'datetime'], '请输入正确出库时间')
    if (fault) stop(fault)
    // Only issuing requires the quantities; saving leaves `marks` false. It is set before the stop
    // so that the page can still point out the items afterwards.
    state.marks = OutputStatus === issueState.issued && !state.lines.every(isHandedOut)
    if (state.marks) stop('没有实际出库数量不能出库')
    const Outputer = signedIn().UserID
    // Some servers replace the time of issue by their own.
    const hasCounted = () => state.order!.OutputStatus === OutputStatus && state.order!.Outputer === Outputer
      && (OutputStatus === issueState.issued || state.order!.OutputTime === OutputTime)
    await save('OutStorageUpdate', { ...sent(OutputStatus), Outputer, OutputTime, OutStorageDetail: issuedText(state.lines) }, hasCounted, unchanged())
    // Cleared only after a successful save. `save` leaves the order requested, so a remaining
    // choice would count as unsaved when the page closes.
    state.chosenTime = ''
  }

  return {
    state,
    loader,
    isRequested,
    time,
    async chooseTime() {
      // Without a result from the picker, the earlier choice stays.
      state.chosenTime = await pickMoment('datetime', time.value) ?? state.chosenTime
    },
    openLine: ({ ID: line }: StoredOrder['lines'][number]) => openView({ url: 'app/otherlogics/OutStorage_info', extras: { fliter: { ID: line } } }),
    async save() {
      await put(issueState.requested)
      toast('保存成功')
      close()
    },
    async issue() {
      await put(issueState.issued)
      toast('出库成功')
      await loader.load()
    },
    async reject() {
      // Created before the question, so that the check starts from the order as it was at the tap
      // and not after the dialog.
      const check = unchanged()
      if (!(await confirm('确定驳回本次出库吗?'))) return
      await save('OutStorageUpdate', sent(issueState.open), () => state.order!.OutputStatus === issueState.open, check)
      toast('驳回成功')
      goOn(orderPage({ ID, OutputStatus: issueState.open })!)
    },
    async takeBack() {
      if (await openFor({ url: 'app/common/comm_cancel', extras: { document: 'OutStorage', ID } })) close()
    },
    print: () => openView({ url: 'app/print/receipt', extras: { receipt: 'issue', fliter: { ID } } }),
  }
}
