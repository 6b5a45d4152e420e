import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { usePage } from '../../core/page'
import type { RuleText } from '../../core/verify'
import { confirm, toast } from '../../platform/dialogs'
import { sheetKind, sheetState } from '../../records/fee'
import type { FeeExtras } from '../../records/fee-access'
import type { PaidAmounts } from '../../records/fee-amounts'
import type { FeeMove, MoveArguments } from '../../records/fee-moves'
import { useDraft } from '../../ui/draft'
import { askBeforeLoss } from '../../ui/leaving'
import { askText } from '../../ui/pick'
import type { useFeeSheet } from './fee-sheet'

interface Options {
  /** What the user is asked before a submission is withdrawn. */
  withdrawal?: string
  /** After each step the user reads the server's message. */
  tells?: boolean
  /** Closes the page. */
  leave?: () => unknown
}

/** The steps of a sheet on its way to the settlement and back, and what its page does beside them. */
export function useSheetSteps<Entered extends object = object>(
  { fee, loader, mayReceive, move, showAfter }: ReturnType<typeof useFeeSheet>,
  { withdrawal = '您确定要取消本次提交么?', tells, leave }: Options = {},
) {
  const { extras, request, openView, close } = usePage<FeeExtras>()
  const { ID } = extras.fliter
  const isPrintView = extras.Action === 2
  const isOpen = computed(() => !isPrintView && (fee.sheet?.PayFlag ?? extras.Action ?? 0) === sheetState.open)
  const lastStep = shallowRef<FeeMove>()

  /** What the user has entered and not yet sent: it outlives a reading, but no step of the sheet, whoever takes it. */
  const entered = shallowReactive<Partial<Entered> & { PayNote?: string; amounts?: PaidAmounts }>({})
  const forget = () => {
    for (const field of Object.keys(entered)) delete entered[field as keyof typeof entered]
  }
  watch(isOpen, forget)
  // Amounts don't outlive the total that they belong to.
  watch(() => [fee.total, fee.sheet?.TotalFee].join(), () => delete entered.amounts)
  useDraft(() => entered.PayNote, (PayNote) => Object.assign(entered, { PayNote }))
  askBeforeLoss(() => Object.values(entered).some((value) => value !== undefined), leave)
  const note = computed(() => entered.PayNote ?? fee.sheet?.PayNote ?? '')

  /** Afterwards the page shows what the server has. Who can't take the money is done once the sheet is submitted. */
  async function step<Move extends FeeMove>(name: Move, ...fields: MoveArguments<Move>) {
    const reply = await move(name, ...fields)
    forget()
    lastStep.value = name
    if (tells) toast(reply?.msg)
    if (name === 'submit' && !mayReceive) close()
    else await showAfter(name)
  }

  return {
    fee,
    loader,
    mayReceive,
    isOpen,
    isPrintView,
    lastStep,
    entered,
    note,
    step,

    async withdraw() {
      if (await confirm(withdrawal)) await step('withdraw')
    },

    async remove() {
      if (!(await confirm('确定要删除本记录么?'))) return
      toast((await request('FeeDelete', { ID }, { only: true })).msg)
      close()
    },

    async editNote(more: { label?: string; checktype?: RuleText; errorMsg?: string } = {}) {
      const text = await askText({ label: '备注', ...more, ParamValue: note.value })
      if (text !== undefined) Object.assign(entered, { PayNote: text })
    },

    editHead: () => openView({ url: 'app/defaultlogics/PayFee_edit', extras: { fliter: { ID }, sheet: fee.sheet! } }),
    /** With the amounts that the check-out will send. */
    print: () => openView({ url: 'app/print/receipt', extras: {
      receipt: sheetKind(fee.sheet!) === 'cardUse' ? 'cardUse' : 'fee',
      fliter: { ID },
      PreferID: fee.sheet!.PreferID,
      amounts: mayReceive ? entered.amounts : undefined,
    } }),
  }
}

export type SheetSteps = ReturnType<typeof useSheetSteps>
