import { shallowReactive } from 'vue'
import { ifGiven } from '../../core/ask'
import type { OperationName, Params } from '../../core/catalogue'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { stop, toast } from '../../platform/dialogs'
import { isTold } from '../../platform/told'
import { holdTaps } from '../../platform/waiting'
import { fee as blankSheet, feeItem as blankItem, sheetState, type FeeItem, type FeeSheet } from '../../records/fee'
import { isOwnSheet, openSheet, type FeeExtras } from '../../records/fee-access'
import { feeMoves, hasMoved, moveParams, type FeeMove, type MoveArguments, type Moved } from '../../records/fee-moves'
import { hasRight } from '../../records/rights'
import { useLoader } from '../../ui'
import { useSaves } from '../../ui/documents'

interface Options {
  /** The page does without the items. */
  headOnly?: boolean
  /** Reads what the page shows beside the sheet and its items, at the same time. */
  beside?: () => Promise<unknown>
  /** Reads what depends on the sheet. */
  more?: (sheet: FeeSheet) => Promise<unknown>
  /** Sees the sheet whenever it has been read. */
  arrived?: () => void
}

/**
 * The sheet that a page shows. A sheet that has moved on, by this page or by somebody else, takes the user to the page that
 * fits it now.
 */
export function useFeeSheet({ headOnly, beside, more, arrived }: Options = {}) {
  const { window, extras: { fliter: { ID, PreferID = 0 }, Action, pageNoEdit }, request, goOn, close } = usePage<FeeExtras>()
  const session = currentSession()
  const mayReceive = hasRight(session.rights, 'FeeReceive')
  const fee = shallowReactive({
    sheet: undefined as FeeSheet | undefined,
    items: [] as readonly FeeItem[],
    /** What the items come to. */
    total: 0,
  })

  /** An amount that the server leaves empty is none. Whoever has opened the sheet knows its card. */
  const blank = { ...blankSheet, PreferID }

  /** What one tap goes on with at once, it needn't read again. */
  let isJustRead = false

  async function read() {
    const [{ data }, list] = await Promise.all([
      request('FeeInfo', { ID }),
      headOnly ? undefined : request('FeeDetailList', { FeeID: ID }),
      beside?.(),
    ])
    const sheet = { ...blank, ...data }
    const items = (list?.data.items ?? []).map((item) => ({ ...blankItem, ...item }))
    await more?.(sheet)
    // The next step's button lies where the last one's was, and a hasty finger is still there.
    if (fee.sheet?.PayFlag !== sheet.PayFlag) setTimeout(holdTaps(), 500)
    Object.assign(fee, { sheet, items, total: list?.TotalFee ?? 0 })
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
    // Whoever was to look at what was settled doesn't write it once it is open again.
    if (sheet.PayFlag !== sheetState.settled && (pageNoEdit || !isOwnSheet(sheet, session))) leave('该收费单已取消结账')
    const next = openSheet(sheet)
    if (!next || next.url === window.address || Action === 2) return
    if (sheet.PayFlag === sheetState.paying && !mayReceive) leave('该收费单正在结账中')
    goOn(next)
  }

  const loader = useLoader(async () => {
    try {
      await read()
    } catch (error) {
      // Elsewhere old values stay on show when a reading fails. Here they would be amounts that somebody pays by.
      loader.state = 'loading'
      throw error
    }
    follow()
  })

  /** How a settled sheet was paid: that tells who has settled it. */
  let payments: Moved['payments']
  const { save } = useSaves(async () => {
    await read()
    const paid = fee.sheet!.PayFlag === sheetState.settled ? await ifGiven(request('FeePayList', { FeeID: ID }, { silent: true, quiet: true })) : undefined
    payments = paid && (paid.data.items ?? [])
  })

  /** The state and the amounts that the user has seen when he takes a step. */
  function figures() {
    const { PayFlag, TotalFee, PayMoney, LeftMoney, PayTypeRows } = fee.sheet!
    return JSON.stringify([PayFlag, TotalFee, PayMoney, LeftMoney, PayTypeRows, fee.total, fee.items.map(({ ID, Num, TotalFee }) => [ID, Num, TotalFee])])
  }

  /** The user has agreed to what he saw, and somebody else may have changed it meanwhile: nothing else goes out. */
  async function makeSure(move: FeeMove) {
    const seen = figures()
    if (!isJustRead) await loader.load()
    if (figures() !== seen || fee.sheet!.PayFlag !== feeMoves[move].from) stop('收费单有变化，请核对后重试')
  }

  return {
    fee,
    loader,
    session,
    mayReceive,
    save,

    /** Adds, changes or deletes something on the sheet, and shows what it comes to by then. `first`: what is made sure of before. */
    async change(operation: OperationName, params: Params, hasCounted: () => boolean, { done, first }: { done?: string; first?: () => Promise<unknown> } = {}) {
      const reply = await save(operation, params, hasCounted, first)
      toast(done ?? reply?.msg)
      // It has counted, even where the sheet can't be read again.
      await loader.load().catch((error: unknown) => {
        if (!isTold(error)) throw error
      })
    },

    /** Takes the sheet a step further. Then the page shows it with `showAfter()`, or closes. */
    move<Move extends FeeMove>(move: Move, ...fields: MoveArguments<Move>) {
      const sent = moveParams(ID, move, ...fields)
      return save('FeeUpdate', sent, () => hasMoved(move, sent, { ...fee.sheet, payments }, session.member.UserID), () => makeSure(move))
    },

    /** Where the step leads to another page, that one reads the sheet. */
    async showAfter(move: FeeMove) {
      const { from, to } = feeMoves[move]
      const next = fee.sheet!.PayFlag === from && openSheet({ ...fee.sheet!, PayFlag: to })
      if (next && next.url !== window.address) goOn(next)
      else await loader.load()
    },
  }
}
