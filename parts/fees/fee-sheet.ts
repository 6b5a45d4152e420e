import { reactive, shallowReactive, toRef } from 'vue'
import { ifGiven } from '../../core/ask'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { confirm, stop, toast } from '../../platform/dialogs'
import { isHandled } from '../../platform/handled'
import { holdTaps } from '../../platform/waiting'
import { catalogue, orderOf, type OperationName, type Params } from '../../records/catalogue'
import { fee as blankSheet, feeItem as blankItem, sheetKind, sheetState, type FeeItem, type FeeSheet } from '../../records/fee'
import { isOwnSheet, sheetPage, type FeeExtras } from '../../records/fee-access'
import { feeMoves, hasMoved, moveParams, type FeeMove, type MoveArguments, type Moved } from '../../records/fee-moves'
import { hasRight } from '../../records/rights'
import { useLoader } from '../../ui'
import { useSaves, type HasCounted } from '../../ui/documents'
import { useEntries } from '../../ui/entries'

/** Asked before the sheet moves. */
const questions: Partial<Record<FeeMove, string>> = {
  withdraw: '您确定要取消本次提交么?',
  useCard: '是否确认使用本优惠卡？',
  stopPaying: '您确定要取消本次支付么?',
  reopen: '您确定要取消本次结账么?',
}

interface Options {
  /** The page doesn't need the items. */
  headOnly?: boolean
  /** Reads further data at the same time. */
  beside?: () => Promise<unknown>
  /** Reads data that depends on the sheet. */
  more?: (sheet: FeeSheet) => Promise<unknown>
  /** Called whenever the sheet has loaded. */
  arrived?: () => void
}

/**
 * The sheet of a page. If its state changes, by this page or by another user, the page for the new state replaces this one.
 */
export function useFeeSheet({ headOnly, beside, more, arrived }: Options = {}) {
  const { window, extras: { fliter: { ID, PreferID = 0 }, Action, pageNoEdit }, request, goOn, close } = usePage<FeeExtras>()
  const session = currentSession()
  const mayReceive = hasRight(session.rights, 'FeeReceive')
  const fee = shallowReactive({
    sheet: undefined as FeeSheet | undefined,
    items: [] as readonly FeeItem[],
    /** The total of the items. */
    total: 0,
  })

  /** Values for missing amounts, and the card from the page's parameters. */
  const blank = { ...blankSheet, PreferID }

  /** The note, which the user can change before the sheet is submitted, and at the payment. */
  const entered = reactive({ PayNote: '' })
  const note = useEntries(entered, [{ label: '备注', fields: ['PayNote'], isLong: true }], ['FeeUpdate', { ID }])

  /** The sheet was read a moment ago, so the next move needn't read it again. */
  let isJustRead = false

  async function read() {
    const [{ data }, list] = await Promise.all([
      request('FeeInfo', { ID }),
      headOnly ? undefined : request('FeeDetailList', { ...orderOf('FeeDetailList'), FeeID: ID }),
      beside?.(),
    ])
    const sheet = { ...blank, ...data }
    const items = (list?.data.items ?? []).map((item) => ({ ...blankItem, ...item }))
    await more?.(sheet)
    // Ignores taps for a moment, because the next button is in the same place.
    if (fee.sheet?.PayFlag !== sheet.PayFlag) setTimeout(holdTaps(), 500)
    Object.assign(fee, { sheet, items, total: list?.TotalFee ?? 0 })
    note.take({ PayNote: sheet.PayNote }, sheet.PayFlag === sheetState.open || sheet.PayFlag === sheetState.paying)
    arrived?.()
    isJustRead = true
    setTimeout(() => (isJustRead = false))
  }

  function leave(why: string): never {
    close()
    stop(why)
  }

  function follow() {
    const sheet = fee.sheet!
    // A read-only page of a settled sheet closes if the sheet is reopened.
    if (sheet.PayFlag !== sheetState.settled && (pageNoEdit || !isOwnSheet(sheet, session))) leave('该收费单已取消结账')
    const next = sheetPage(sheet)
    if (!next || next.url === window.address || Action === 'print') return
    if (sheet.PayFlag === sheetState.paying && !mayReceive) leave('该收费单正在结账中')
    goOn(next)
  }

  const loader = useLoader(async () => {
    try {
      await read()
    } catch (error) {
      // Hides the old amounts while reloading, because somebody could pay by them if it fails.
      loader.state = 'loading'
      throw error
    }
    follow()
  })

  /** The payments of a settled sheet, which show who settled it. */
  let payments: Moved['payments']
  const { save, makeSure, remove } = useSaves(async () => {
    await read()
    const paid = fee.sheet!.PayFlag === sheetState.settled ? await ifGiven(request('FeePayList', { ...catalogue.FeePayList.data, FeeID: ID }, { quiet: true })) : undefined
    payments = paid && (paid.data.items ?? [])
  })

  /** The state and the amounts that the user sees. */
  function figures() {
    const { PayFlag, TotalFee, PayMoney, LeftMoney, PayTypeRows } = fee.sheet!
    return [PayFlag, TotalFee, PayMoney, LeftMoney, PayTypeRows, fee.total, fee.items.map(({ ID, Num, TotalFee }) => [ID, Num, TotalFee])]
  }

  return {
    fee,
    loader,
    session,
    mayReceive,
    save,
    /** Takes note of what the user sees. Call it at the tap. The returned check stops the save if somebody else has changed that. */
    unchanged: (seen: () => unknown) => makeSure(seen, '收费单有变化，请核对后重试'),

    async remove() {
      if (await remove('FeeDelete', { ID }, figures)) close()
    },

    /** Changes the sheet's items and updates the total. `check` runs before. */
    async change(operation: OperationName, params: Params, hasCounted: HasCounted, { done, check }: { done?: string; check?: () => Promise<unknown> } = {}) {
      const reply = await save(operation, params, hasCounted, check)
      toast(done ?? reply?.msg)
      // The change has succeeded even if reloading fails.
      await loader.load().catch((error: unknown) => {
        if (!isHandled(error)) throw error
      })
    },

    note: toRef(entered, 'PayNote'),
    hasNewNote: note.isChanged,

    /** Moves the sheet to its next state, after a question if the move has one. Call `showAfter()` or close the page afterwards. */
    async move<Move extends FeeMove>(move: Move, ...fields: MoveArguments<Move>) {
      const readAgain = async () => isJustRead || loader.load()
      const unchanged = makeSure(() => fee.sheet!.PayFlag === feeMoves[move].from && figures(), '收费单有变化，请核对后重试', readAgain)
      const question = move === 'withdraw' && sheetKind(fee.sheet!) === 'cardUse' ? '您确定要取消么？' : questions[move]
      if (question && !(await confirm(question))) stop('', true)
      const sent: Params = moveParams(ID, move, ...fields)
      if ('PayNote' in sent) {
        await note.merge(() => readAgain().then(() => ({ PayNote: fee.sheet!.PayNote })))
        Object.assign(sent, entered)
      }
      return save('FeeUpdate', sent, () => hasMoved(move, sent, { ...fee.sheet, payments }, session.user.UserID), unchanged)
    },

    /** Opens the page for the new state, or reloads this one. */
    async showAfter(move: FeeMove) {
      const { from, to } = feeMoves[move]
      const next = fee.sheet!.PayFlag === from && sheetPage({ ...fee.sheet!, PayFlag: to })
      if (next && next.url !== window.address) goOn(next)
      else await loader.load()
    },
  }
}
