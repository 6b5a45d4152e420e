import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { usePage } from '../../core/page'
import type { RuleText } from '../../lib/verify'
import { complain, toast } from '../../platform/dialogs'
import { sheetKind, sheetState } from '../../records/fee'
import type { FeeExtras } from '../../records/fee-access'
import type { PaidAmounts } from '../../records/fee-amounts'
import type { FeeMove, MoveArguments } from '../../records/fee-moves'
import { askBeforeLoss } from '../../ui/leaving'
import { editText } from '../../ui/pick'
import type { useFeeSheet } from './fee-sheet'

interface Options {
  /** Shows the server's message after each move. */
  showsReply?: boolean
  leave?: () => unknown
}

/** An unsettled sheet with the actions of its page. */
export function useSheetActions<Entered extends object = object>(
  { fee, loader, mayReceive, move, showAfter, ...feeSheet }: ReturnType<typeof useFeeSheet>,
  { showsReply, leave }: Options = {},
) {
  const { extras, openView, close } = usePage<FeeExtras>()
  const { ID } = extras.fliter
  const isPrintView = extras.Action === 'print'
  const isOpen = computed(() => !isPrintView && (fee.sheet?.PayFlag ?? (extras.Action ? sheetState.submitted : sheetState.open)) === sheetState.open)
  const lastMove = shallowRef<FeeMove>()

  /** Values that the user has entered but not sent. They survive a reload, but not a change of the sheet's state. */
  const entered = shallowReactive<Partial<Entered> & { amounts?: PaidAmounts }>({})
  const forget = () => {
    for (const field of Object.keys(entered)) delete entered[field as keyof typeof entered]
  }
  watch(isOpen, forget)
  // The amounts belong to the total, so they are reset when it changes.
  watch(() => [fee.total, fee.sheet?.TotalFee].join(), () => {
    if (entered.amounts) complain('应付金额已变，改过的金额已取消，请核对')
    delete entered.amounts
  })
  askBeforeLoss(() => (isOpen.value && feeSheet.hasNewNote()) || Object.values(entered).some((value) => value !== undefined), leave)
  const note = computed(() => (isOpen.value ? feeSheet.note.value : fee.sheet?.PayNote ?? ''))

  /** Moves the sheet to its next state and shows the result. Users who can't receive payments are done after submitting. */
  async function moveOn<Move extends FeeMove>(name: Move, ...fields: MoveArguments<Move>) {
    const reply = await move(name, ...fields)
    forget()
    lastMove.value = name
    if (showsReply) toast(reply?.msg)
    if (name === 'submit' && !mayReceive) close()
    else await showAfter(name)
  }

  return {
    fee,
    loader,
    mayReceive,
    isOpen,
    isPrintView,
    lastMove,
    entered,
    note,
    moveOn,

    withdraw: () => moveOn('withdraw'),
    remove: feeSheet.remove,

    editNote: (more: { label?: string; checktype?: RuleText; errorMsg?: string } = {}) => editText(feeSheet.note, { label: '备注', ...more }),

    editHead: () => openView({ url: 'app/defaultlogics/PayFee_edit', extras: { fliter: { ID }, sheet: fee.sheet! } }),
    /** Prints the sheet with the amounts that the user has entered. */
    print: () => openView({ url: 'app/print/receipt', extras: {
      receipt: sheetKind(fee.sheet!) === 'cardUse' ? 'cardUse' : 'fee',
      fliter: { ID },
      PreferID: fee.sheet!.PreferID,
      amounts: mayReceive ? entered.amounts : undefined,
    } }),
  }
}

export type SheetActions = ReturnType<typeof useSheetActions>
