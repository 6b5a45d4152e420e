import fc from 'fast-check'
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { present } from '../platform/overlay'
import { Handled } from '../platform/handled'
import { useRecordForm } from '../ui/form/record-form'
import { phoneIn } from './phone'
import { guestForm, manyDays, signInTo, testClinic } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('vant', () => ({ showToast: vi.fn() }))
vi.mock('../platform/overlay', async (real) => ({ ...await real<object>(), present: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})
vi.spyOn(console, 'log').mockImplementation(() => {})

const names = ['Address', 'SourceNote', 'Note'] as const
type Name = (typeof names)[number]

const texts = ['', '怕疼', '12', '012', '2026-12-01', '2026-12-01 10:00', '2026-12-01 拔除右下8', '2026-12-01 拔除右下8\n2027-01-02 复诊'] as const
const entry = { name: fc.constantFrom(...names), text: fc.constantFrom(...texts) }
const events = fc.array(fc.oneof(
  fc.record({ what: fc.constant('the user enters'), ...entry }),
  fc.record({ what: fc.constantFrom('the user enters', 'a colleague saves'), ...entry }),
  fc.record({
    what: fc.constantFrom('the page reloads', 'a save is refused', 'a save never arrives', 'the reply to a save is lost', 'the app restarts', 'the user saves'),
    name: fc.constant('Note' as const), text: fc.constant(''),
  }),
), { minLength: 2, maxLength: 12 })
/** Whether a text continues another one with more lines. */
const continues = (text: string, start: string) => !start || `${text}\n`.startsWith(`${start}\n`)
/** The user's answer to a question, and what a colleague saves in the meantime. */
const answers = fc.infiniteStream(fc.record({ isMine: fc.boolean(), isBusy: fc.boolean(), ...entry }))

test("a form saves exactly the user's changes, despite reloads, refusals, restarts and colleagues", async () => {
  await fc.assert(fc.asyncProperty(events, answers, fc.boolean(), async (day, said, isDeleted) => {
    const clinic = testClinic()
    const phone = phoneIn(clinic)
    const colleague = signInTo(clinic)
    const stored = (name: Name) => String(clinic.patients.find(3)![name] ?? '')
    const all = () => Object.fromEntries(names.map((name) => [name, stored(name)])) as Record<Name, string>
    /** What the phone has read last. */
    let seen = all()
    const line = globalThis.fetch
    vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
      if (address.includes('PatientInfo') && !isGone()) seen = all()
      return line(address, init)
    })
    const isGone = () => !clinic.patients.find(3)

    /** The user's changes: what each began from, what was entered, and what the last save has sent, if it had no reply. */
    const changes = new Map<Name, { from: string; mine: string; sent: string }>()
    function note(name: Name, from: string, mine: string, sent = from) {
      if (from === mine && sent === mine) changes.delete(name)
      else changes.set(name, { from, mine, sent })
    }
    /** The page has read the record. Where it contains what was sent, the change continues from there. What both have entered is no change any more. */
    const read = () => changes.forEach(({ from, mine, sent }, name) => {
      const isSent = seen[name] === sent || (name === 'Note' && continues(sent, from) && continues(seen[name], sent))
      const start = isSent ? sent : from
      if ([start, seen[name]].includes(mine)) changes.delete(name)
      else note(name, start, mine, sent)
    })

    async function open() {
      const page = phone.openPage(() => useRecordForm({ step: guestForm, saved: () => {} }), { fliter: { ID: 3 } })
      await vi.waitFor(() => expect(page.loader.state).toBe('ready'), { interval: 1 })
      read()
      return page
    }
    let page = await open()

    /** Saves the form. Returns what was stored before. */
    async function save() {
      let before = all()
      vi.mocked(present).mockImplementation(async (_dialog, props) => {
        read()
        const { title, buttons } = props as { title: string; buttons: string[] }
        const name = guestForm.form_item.find(({ label }) => title.includes(label!))!.field_value as Name
        const { from, mine, sent } = changes.get(name)!
        expect([from, sent], 'a question about a change of both').not.toContain(seen[name])
        const { isMine, isBusy, name: other, text } = said.next().value!
        // A user who takes the colleague's text has no change of their own left.
        if (isMine) note(name, seen[name], mine)
        else changes.delete(name)
        if (isBusy) colleague.ask('PatientUpdate', { ID: 3, [other]: text })
        before = all()
        return { index: isMine ? buttons.length - 1 : 0 }
      })
      await page.save().finally(read)
      return before
    }
    async function saveWell() {
      const before = await save()
      for (const name of names) {
        const { from, mine } = changes.get(name) ?? { from: before[name], mine: before[name] }
        // A long text that contains the colleague's one replaces nothing.
        const containsBoth = name === 'Note' && continues(before[name], from) && continues(mine, before[name])
        expect([containsBoth || before[name] === from, stored(name)], `${name}: nothing is replaced that the user hasn't seen`).toEqual([true, mine])
      }
      changes.clear()
      await page.loader.load()
    }

    for (const { what, name, text } of day) {
      if (what === 'the user enters') {
        const { from = String(page.form.data[name]), sent } = changes.get(name) ?? {}
        await page.form.change(page.form.fields.find((field) => field.field_value === name)!, { [name]: text })
        note(name, from, text, sent)
      }
      if (what === 'a colleague saves') colleague.ask('PatientUpdate', { ID: 3, [name]: text })
      if (what === 'the page reloads') {
        await page.loader.load()
        read()
      }
      if (what === 'a save is refused' || what === 'a save never arrives' || what === 'the reply to a save is lost') {
        if (what === 'a save is refused') phone.faults.refuse('PatientUpdate', '002', '系统繁忙')
        else if (what === 'a save never arrives') phone.faults.unreachable('PatientUpdate')
        else phone.faults.loseAnswer('PatientUpdate')
        await expect(save()).rejects.toThrow(Handled)
        phone.faults.clear()
        // The user has seen the stored texts.
        changes.forEach(({ mine }, changed) => note(changed, seen[changed], mine, what === 'a save is refused' ? seen[changed] : mine))
      }
      if (what === 'the app restarts') {
        await nextTick()
        // The phone keeps the changes of a form with a long text.
        if (!changes.has('Note')) changes.clear()
        page = await open()
      }
      if (what === 'the user saves') await saveWell()
    }
    if (!isDeleted) return saveWell()
    // The page may still have to reload after a refusal.
    await new Promise((resolve) => setTimeout(resolve))
    await page.loader.load()
    const entered = { ...page.form.data }
    clinic.patients.remove(3)
    await expect(page.save()).rejects.toThrow(Handled)
    expect([isGone(), page.form.data]).toEqual([true, entered])
  }), manyDays)
})
