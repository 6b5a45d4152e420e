/*
 * Checks that forms opened a second time hold what was entered the first time. The first test
 * gathers the configured forms that have an update operation and a textedit field, fills them
 * round by round on a simulated phone, opens them again and compares their data. The second does
 * the same for a single message kept by useEntries. The rounds run one after the other, because
 * they share the phone, the clinic and the stored drafts.
 */
import { expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { defaultlogics } from '../config/defaultlogics'
import { otherlogics } from '../config/otherlogics'
import { settings } from '../config/settings'
import type { Step, Table } from '../config/types'
import { DicUpdate } from '../core/dictionary'
import { ownStorage } from '../core/own-storage'
import { useEntries } from '../ui/entries'
import { useAddForm } from '../ui/form/add-form'
import type { Form } from '../ui/form/form'
import { useRecordForm } from '../ui/form/record-form'
import { copy } from '../lib/plain-data'
import type { Choice } from '../lib/pickers'
import { phoneIn } from './phone'
import { tableOf } from './tables'
import { testClinic } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('vant', () => ({ showToast: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

const modules: Table[] = [defaultlogics, otherlogics, settings]
const steps = modules.flatMap((module) => Object.values(module)).flatMap((area) => Object.values(area) as Step[])
  .filter(({ updateApiname, form_item = [] }) => updateApiname && form_item.some(({ showtype }) => showtype === 'textedit'))

/** The forms in rounds, because several forms of one record share its draft. */
const rounds: Step[][] = []
for (const step of steps) {
  // A step joins the first round where its updateApiname is still free: the operations A, A, B
  // give the rounds [A, B] and [A].
  const round = rounds.find((others) => others.every(({ updateApiname }) => updateApiname !== step.updateApiname))
  if (round) round.push(step)
  else rounds.push([step])
}

/** The last item of each level. */
const lastOf = ([...choices]: readonly Choice[]): Choice[] => choices.slice(-1).flatMap((choice) => [choice, ...lastOf(choice.children ?? [])])

async function fill(form: Form) {
  for (const field of form.fields) {
    const { field_value, field_text, showtype } = field
    // Takes the last item of each level. A field without choices stays as it is.
    const chosen = showtype === 'datapicker' ? lastOf(await form.choices(field)) : []
    if (chosen.length) await form.change(field, form.choose(field, chosen))
    if (showtype === 'Customerselect') await form.change(field, { [field_value]: 2, CustomerselectInfo: { ID: 2 } })
    if (showtype === 'Patientselect') await form.change(field, { [field_value]: 2, PatientselectInfo: { PatientID: 2 } })
    if (showtype === 'textedit') await form.change(field, { [field_value]: '复诊', [field_text]: '复诊' })
  }
}

test('forms that the phone restores are as the user left them', async () => {
  // Only Date is faked, because open waits with setTimeout, which has to keep running.
  vi.useFakeTimers({ toFake: ['Date'] })
  const clinic = testClinic()
  // The sample data doesn't have a record for each form.
  for (const { getinfoApiname = '' } of steps) {
    const table = clinic[tableOf(getinfoApiname)!]
    if (table && !table.find(1)) table.add({ ID: 1 })
  }
  const phone = phoneIn(clinic)
  await DicUpdate.init()
  async function open(round: readonly Step[]) {
    const forms = round.map((step): Form =>
      phone.openPage(() => (step.getinfoApiname ? useRecordForm({ step }) : useAddForm({ pagesetting: step })).form, { fliter: { ID: 1 } }))
    // Waits for the records and the choices.
    for (let asked = 0; asked < phone.requests.length;) {
      // The loop ends after 100 ms without a new request, since one reply can lead to further
      // requests.
      asked = phone.requests.length
      await new Promise((resolve) => setTimeout(resolve, 100))
    }
    // Forms with each, and forms that can't be edited, are neither filled nor compared.
    return forms.filter(({ each, state }) => !each && state.canEdit)
  }
  for (const round of rounds) {
    const left = await open(round)
    await Promise.all(left.map(fill))
    const restored = await open(round)
    expect(restored.map(({ data }) => copy(data))).toEqual(left.map(({ data }) => copy(data)))
    // Otherwise the next round could start from the drafts of this one.
    ownStorage('drafts').write(undefined)
  }
})

test('a restored SMS to members is as the user left it, whatever they have changed last', async () => {
  const phone = phoneIn(testClinic())
  const open = () => phone.openPage(() => {
    const message = reactive({ text: '', time: '', waits: false })
    useEntries(message, [{ fields: ['text', 'time', 'waits'], isLong: true }], ['CustomerMessage']).take({})
    return message
  })
  const left = open()
  for (const change of [{ text: '积分到期' }, { waits: true }, { time: '2026-03-05 09:00' }]) {
    Object.assign(left, change)
    // Vue gathers changes until the next tick, so waiting here keeps the three changes apart.
    await nextTick()
  }
  // The second message starts out empty, so equal values must have been restored.
  expect(open()).toEqual(left)
})
