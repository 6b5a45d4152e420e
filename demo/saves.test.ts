import fc from 'fast-check'
import { expect, test, vi } from 'vitest'
import { usePage } from '../core/page'
import { present } from '../platform/overlay'
import { Handled } from '../platform/handled'
import { phoneIn } from './phone'
import { manyDays, testClinic } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('vant', () => ({ showToast: vi.fn() }))
vi.mock('../platform/overlay', async (real) => ({ ...await real<object>(), present: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})
vi.spyOn(console, 'log').mockImplementation(() => {})

/** A tap on the button that recharges a member's account. */
interface Tap {
  member: number
  money: number
  fate: 'fine' | 'refused' | 'its answer is lost' | 'never arrives' | 'arrives late' | 'the app ends before it arrives' | 'the app ends after it arrived'
  /** Whether the phone has a line to look what became of it. */
  canLook: boolean
  /** Whether the user has left the form and opened it again. */
  isReopened: boolean
  /** The user's answer where the app asks whether the entries are to be submitted, too. */
  wantsMore: boolean
  /** Whether the phone ends the app while it asks something. */
  endsAsking: boolean
}

const taps = fc.array(fc.record<Tap>({
  member: fc.constantFrom(1, 2),
  money: fc.constantFrom(100, 200),
  fate: fc.constantFrom('fine', 'refused', 'its answer is lost', 'never arrives', 'arrives late', 'the app ends before it arrives', 'the app ends after it arrived'),
  canLook: fc.boolean(),
  isReopened: fc.boolean(),
  wantsMore: fc.boolean(),
  endsAsking: fc.boolean(),
}), { minLength: 1, maxLength: 8 })

test('members have exactly the recharges that the app has reported, despite lost and late requests', async () => {
  await fc.assert(fc.asyncProperty(taps, async (day) => {
    const clinic = testClinic()
    vi.setSystemTime(clinic.now())
    const phone = phoneIn(clinic)
    const line = globalThis.fetch
    const recharges = () => clinic.prepaySales.rows.map(({ CustomerID, PrepayMoney }) => `${CustomerID}: ${Number(PrepayMoney)}`).toSorted()
    const reported = recharges()
    const forms = new Map<number, ReturnType<typeof open>>()
    /** The members whose last recharge has arrived. */
    const arrived = new Set<number>()
    const open = (member: number) => phone.openPage(usePage).newRecord('PrepaySaleNew', { CustomerID: member })

    async function recharge({ member, money, fate, canLook, isReopened, wantsMore, endsAsking }: Tap) {
      const make = (!isReopened && forms.get(member)) || open(member)
      forms.set(member, make)
      await new Promise((resolve) => setTimeout(resolve))

      let isSent = false
      let arrivesLate: (() => unknown) | undefined
      let end = (_what: 'the end') => {}
      const ended = new Promise<'the end'>((resolve) => (end = resolve))
      vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
        if (isSent && !canLook) throw new TypeError('Failed to fetch')
        if (!address.includes('PrepaySaleNew')) return line(address, init)
        isSent = true
        arrived.delete(member)
        const arrive = () => {
          arrived.add(member)
          return line(address, init)
        }
        if (fate === 'fine') return arrive()
        if (fate === 'refused') return Response.json({ code: '002', msg: '系统繁忙' })
        if (fate === 'arrives late') arrivesLate = arrive
        if (fate === 'its answer is lost' || fate === 'the app ends after it arrived') await arrive()
        if (!fate.startsWith('the app ends')) throw new TypeError('Failed to fetch')
        end('the end')
        return new Promise(() => {})
      })
      /** An earlier recharge that the app has found. */
      let earlier = 0
      vi.mocked(present).mockImplementation(async (_dialog, props) => {
        const { message } = props as { message: string }
        if (endsAsking) {
          end('the end')
          return new Promise(() => {})
        }
        // The user knows by the record's time whether it is the last one.
        if (message.includes('这是您刚才提交的吗')) return { index: Number(arrived.has(member)) }
        earlier = Number(/￥(\d+)/.exec(message)?.[1])
        reported.push(`${member}: ${earlier}`)
        return { index: Number(wantsMore) }
      })
      const sent = { CustomerID: member, PrepayIO: 0, PrepayMoney: money, FreeMoney: 0, PayType: 2, Discount: 1 }
      const outcome = await Promise.race([make(sent), ended]).catch((error: unknown) => {
        if (!(error instanceof Handled)) throw error
      })
      if (outcome === 'the end') forms.clear()
      // A user who only wanted the earlier recharge doesn't count the same amount twice.
      else if (outcome && (!earlier || wantsMore || money !== earlier)) reported.push(`${member}: ${money}`)
      await arrivesLate?.()
    }

    for (const tap of day) await recharge(tap)
    // The next recharge of each member finds out what became of the last one.
    for (const member of [1, 2]) await recharge({ member, money: 300, fate: 'fine', canLook: true, isReopened: true, wantsMore: true, endsAsking: false })
    expect(recharges()).toEqual(reported.toSorted())
  }), manyDays)
})
