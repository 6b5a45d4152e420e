import { computed, shallowReactive, type WritableComputedRef } from 'vue'
import { signedIn } from '../../core/user'
import { usePage } from '../../core/page'
import { NoAnswer } from '../../core/request'
import { complain, stop, toast } from '../../platform/dialogs'
import { waitFor } from '../../platform/overlay'
import { scan } from '../../platform/scanner'
import { asChosen, chosenLines, orderLine, requested, type OrderLine } from '../../records/stock-issue'
import { pickIssueLines } from '../../ui/pick'

interface Scanned {
  code: string
  /** The code couldn't be looked up because of a connection failure. */
  isLost: boolean
}

/** Adds, changes and removes the goods of an order that is being edited. */
export function useOrderLines(lines: WritableComputedRef<readonly OrderLine[]>) {
  const { request, openFor } = usePage()

  /** Scanned codes that are still being looked up. The user can continue to scan. */
  const scanned = shallowReactive<Scanned[]>([])
  /** The number of additional scans of goods that are on the order already. They don't change the quantity. */
  const repeated = shallowReactive(new Map<number, number>())
  /** Looks up the codes one by one, in the order of scanning. */
  let arrivals: Promise<unknown> = Promise.resolve()
  /** The open scanner. Selecting a product for an unknown code waits until it closes. */
  let scanning: Promise<unknown> | undefined

  async function scanProduct() {
    const opened = scanning = scan()
    const code = await opened
    if (scanning === opened) scanning = undefined
    if (code) lookUp(code)
  }

  function lookUp(code: string) {
    const one = { code, isLost: false }
    scanned.push(one)
    const reply = request('StockInfo', { QRCodeKK: code, OrgID: signedIn().CurrentOrgID }, { quiet: true, timeout: 30_000 })
    const found = reply.then(({ data }) => data, (error: unknown) => (error instanceof NoAnswer ? 'lost' : 'unknown'))
    arrivals = arrivals.then(async () => {
      const goods = await found
      const at = scanned.indexOf(one)
      if (goods === 'lost') return void scanned.splice(at, 1, { code, isLost: true })
      scanned.splice(at, 1)
      if (goods === 'unknown') return void chooseInstead()
      const line = orderLine(goods)
      const same = lines.value.find(({ ProductID }) => ProductID === line.ProductID)
      if (!same) return void (lines.value = [...lines.value, line])
      toast(`项目中已有【${line.ProductName}】`)
      repeated.set(same.StockID, (repeated.get(same.StockID) ?? 0) + 1)
    })
  }

  function lookUpAgain(one: Scanned) {
    scanned.splice(scanned.indexOf(one), 1)
    lookUp(one.code)
  }

  async function chooseInstead() {
    while (scanning) await scanning
    complain('没有找到相关产品,请人工选择产品')
    await choose()
  }

  /** Resolves when all scanned codes have been added. Stops with a message if one hasn't. */
  async function allAdded() {
    for (const one of scanned.filter(({ isLost }) => isLost)) lookUpAgain(one)
    if (scanned.length) await arrivals
    if (scanned.length) stop('网络不通，扫描的产品还没有加入，请稍后重试')
  }

  let choosing = false
  async function choose() {
    if (choosing) return
    choosing = true
    try {
      await waitFor(arrivals)
      const chosen = await pickIssueLines(asChosen(lines.value))
      if (!chosen) return
      lines.value = chosenLines(lines.value, chosen)
      repeated.clear()
    } finally {
      choosing = false
    }
  }

  async function change(line: OrderLine) {
    const { StockID, Num } = line
    const changed = await openFor({ url: 'app/otherlogics/OutStorage_info', extras: { wanted: { StockID, Num } } })
    if (!changed) return
    repeated.delete(StockID)
    lines.value = lines.value.flatMap((one) => (one.StockID !== StockID ? one : changed.Num ? requested(one, changed.Num) : []))
  }

  return { scanned: computed(() => [...scanned]), repeated, scanProduct, lookUpAgain, allAdded, choose, change }
}
