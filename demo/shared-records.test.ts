/*
 * Checks what happens when two people edit the same record, and when the reply to a save or
 * deletion is lost. Forms and editors run on a simulated phone against a fresh clinic for each
 * test. The colleague's changes come through `other` or are made directly in a table row. The
 * dialog function `present` is replaced, so `answer` decides which button the user taps and the
 * recorded calls show whether a question was asked.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { CasePatient } from '../config/defaultlogics/case-patient'
import { Outmade } from '../config/defaultlogics/lab-orders'
import { InStorage } from '../config/otherlogics/goods-receipts'
import { Department } from '../config/settings/charges'
import type { Step } from '../config/types'
import { usePage } from '../core/page'
import { present } from '../platform/overlay'
import { useRecordForm } from '../ui/form/record-form'
import { useEntries } from '../ui/entries'
import { readStored, textMerge } from '../ui/stored-text'
import type { Clinic } from './clinic'
import { throwComplaints } from './known'
import { phoneIn } from './phone'
import { guestForm, signInTo, testClinic } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('vant', () => ({ showToast: vi.fn() }))
// Keeps the rest of the module and replaces just the dialog.
vi.mock('../platform/overlay', async (real) => ({ ...await real<object>(), present: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

let clinic: Clinic
let phone: ReturnType<typeof phoneIn>
/** Another user on another phone. */
let other: ReturnType<typeof signInTo>
beforeEach(() => {
  // Clears the recorded calls, so questions are counted per test. A set answer survives this, so a
  // test that expects a question should set its own.
  vi.clearAllMocks()
  clinic = testClinic()
  phone = phoneIn(clinic)
  other = signInTo(clinic, 'reception')
})

/**
 * Opens the guest form for record 3 unless `own` or `ID` say otherwise, and waits until it has
 * loaded. That moment is the state against which later changes by a colleague are compared.
 * `enter` must be awaited, because a change can save at once.
 */
async function openForm(own: Partial<Step> = {}, ID = 3) {
  const record = phone.openPage(() => useRecordForm({ step: { ...guestForm, ...own } }), { fliter: { ID } })
  await vi.waitFor(() => expect(record.loader.state).toBe('ready'))
  const { form } = record
  return { ...record, data: form.data, enter: (name: string, text: string) => form.change(form.fields.find((field) => field.field_value === name)!, { [name]: text }) }
}
/**
 * The index is that of the tapped button. Without one, the dialog has been closed without a
 * choice.
 */
const answer = (index?: number) => vi.mocked(present).mockResolvedValue(index === undefined ? undefined : { index })

test('a form saves what the user changed, and keeps what others changed meanwhile', async () => {
  const { enter, save } = await openForm()
  await enter('Note', '怕疼')
  // The form was loaded before this, so it still holds the old address and must not send it back.
  other.ask('PatientUpdate', { ID: 3, Address: '桂花街5号' })
  await save()
  expect(clinic.patients.find(3)).toMatchObject({ PatientName: '李娜', Address: '桂花街5号', Note: '怕疼' })
  // Different fields don't conflict, so there is no reason to ask.
  expect(present).not.toHaveBeenCalled()
})

test.each([
  ["the colleague's text", 0, '对花粉过敏'],
  ['both texts', 1, '对花粉过敏\n怕疼'],
  ['their own text', 2, '怕疼'],
  ['neither, and nothing is saved', undefined, '对花粉过敏'],
])('if a colleague has changed the same text, the user chooses: %s', async (_what, index, Note) => {
  const { data, enter, save } = await openForm()
  await enter('Note', '怕疼')
  other.ask('PatientUpdate', { ID: 3, Note: '对花粉过敏' })
  answer(index)
  // Closing the dialog can make the save fail. The outcome is checked in the record, so the error
  // itself doesn't matter here.
  await save().catch(() => {})
  // A hasty tap on the highlighted answer loses nothing.
  const asked = { message: expect.stringMatching(/对花粉过敏[^]*怕疼/), buttons: ['用对方的', '都保留', '用我的'], primary: 1 }
  // The comparison covers the whole list of calls, so a second question would fail the test.
  expect(vi.mocked(present).mock.calls).toEqual([[expect.anything(), expect.objectContaining(asked)]])
  expect(clinic.patients.find(3)!.Note).toBe(Note)
  // The unsaved text stays in the form for another attempt.
  if (index === undefined) expect(data.Note).toBe('怕疼')
})

test('the user is asked about a conflict even if the page has reloaded before the save', async () => {
  const { enter, loader, save } = await openForm()
  await enter('Note', '怕疼')
  other.ask('PatientUpdate', { ID: 3, Note: '对花粉过敏', Address: '桂花街5号' })
  // After the reload, the form has seen the colleague's note. It must still remember that the
  // user's text was based on an older one, or the save would replace that note without a question.
  await loader.load()
  answer(1)
  await save()
  expect(clinic.patients.find(3)).toMatchObject({ Note: '对花粉过敏\n怕疼', Address: '桂花街5号' })
})

test('a record is only deleted as the user sees it', async () => {
  const memo = clinic.patientTips.add({ PatientID: 1, TipDetail: '怕疼' })
  const { data, remove } = await openForm(CasePatient.note_registerInfo, memo.ID)
  // The note changes while the confirmation is open, so the user confirms a text that is no longer
  // the stored one.
  vi.mocked(present).mockImplementation(async () => {
    memo.TipDetail = '怕疼，对花粉过敏'
    return { index: 1 }
  })
  await expect(remove()).rejects.toThrow('请核对后再删除')
  // The first attempt deletes nothing and shows the new text. The second one then finds the record
  // as displayed and deletes it.
  expect([clinic.patientTips.find(memo.ID), data.TipDetail]).toEqual([memo, '怕疼，对花粉过敏'])
  await remove()
  expect(clinic.patientTips.find(memo.ID)).toBeUndefined()
})

test("a deletion without a reply isn't reported as successful because the server is too busy to read the record", async () => {
  const memo = clinic.patientTips.add({ PatientID: 1, TipDetail: '怕疼' })
  const { remove } = await openForm(CasePatient.note_registerInfo, memo.ID)
  answer(1)
  // Keeps the working connection for the other requests.
  const line = globalThis.fetch
  vi.stubGlobal('fetch', (address: string, init: RequestInit) => {
    if (!address.endsWith('PatientTipsDelete')) return line(address, init)
    // Refused only once the deletion is under way, since the form needs this operation to load. It
    // now can't find out whether the record still exists.
    phone.faults.refuse('PatientTipsInfo', '002', '系统繁忙')
    return Promise.reject(new TypeError('Failed to fetch'))
  })
  await expect(remove()).rejects.toThrow('请核对后再继续')
  // The deletion never reached the clinic, so success would have been a false report.
  expect(clinic.patientTips.find(memo.ID)).toBe(memo)
})

// The user's own change makes the record differ from the one first loaded, and this must not look
// like a colleague's edit. The values cover a switch, a price with a trailing zero and an emptied
// text.
test.each([['IsUsing', 0], ['CommonPrice', '12.50'], ['Note', '']])('a record can be deleted after the user has changed %s to "%s", which is saved at once', async (name, value) => {
  const { ID } = clinic.services.add({ ServiceTypeID: 1, ServiceName: '涂氟', IsUsing: 1, Note: '儿童' })
  const { form, remove } = await openForm(Department.page_info, ID)
  await form.change(form.fields.find(({ field_value }) => field_value === name)!, { [name]: value })
  answer(1)
  await remove()
  expect(clinic.services.find(ID)).toBeUndefined()
})

/** Saves a form whose reply is lost. */
async function saveUnheard({ save }: Awaited<ReturnType<typeof openForm>>) {
  // Covers the updates of guests, lab orders and their items, so the helper fits the different
  // forms below. The clinic carries out the save, and just the answer is lost.
  for (const operation of ['PatientUpdate', 'OutmadeUpdate', 'OutmadeDetailUpdate'] as const) phone.faults.loseAnswer(operation)
  await expect(save()).rejects.toThrow()
  // Later saves get their answers again.
  phone.faults.clear()
  // Lets watchers that the failed save has triggered run before the test goes on.
  await nextTick()
}

// Each case runs twice: with the same form, and with one opened anew that has to bring back what
// the user had entered.
describe.each([false, true])('after a lost reply (restart: %s)', (restarts) => {
  // The columns are the text of the lost save, the colleague's later text, the user's later text
  // and the expected result. In the third case both continue the lost text, so the common start
  // appears once: the colleague's version, then just the user's addition.
  test.each([
    ['怕疼', undefined, '很怕疼', '很怕疼'],
    ['怕疼', undefined, '', ''],
    ['怕疼', '怕疼，对花粉过敏', '怕疼，复诊', '怕疼，对花粉过敏\n复诊'],
    ['怕疼', '对花粉过敏', '很怕疼', '对花粉过敏\n很怕疼'],
    ['怕疼', '怕疼，对花粉过敏', undefined, '怕疼，对花粉过敏'],
  ])('"%s", which a colleague changes to "%s" and the user to "%s", becomes "%s"', async (sent, theirs, mine, stored) => {
    let form = await openForm()
    await form.enter('Note', sent)
    await saveUnheard(form)
    if (theirs) other.ask('PatientUpdate', { ID: 3, Note: theirs })
    if (mine !== undefined) await form.enter('Note', mine)
    // Gives watchers a turn before the form may be opened again.
    await nextTick()
    if (restarts) form = await openForm()
    answer(1)
    await form.save()
    expect(clinic.patients.find(3)!.Note).toBe(stored)
    // The lost text is the user's own, so finding it stored is no conflict. A question comes only
    // if both have changed it since.
    expect(present).toHaveBeenCalledTimes(theirs && mine ? 1 : 0)
  })
})

test("after a lost reply, a state whose time the server has set isn't shown as a colleague's", async () => {
  const order = clinic.labOrders.rows.find(({ OutmadeState }) => OutmadeState === 1)!
  const form = await openForm(Outmade.OutmadeStatus_edit, order.ID)
  await form.enter('OutmadeState', '2')
  // The clinic has stored state 2 and a time of its own, so the record now differs from what the
  // form sent.
  await saveUnheard(form)
  await form.enter('OutmadeState', '4')
  await form.save()
  // The calls of the dialog are compared with an empty list: the state moved on to 4 without a
  // question.
  expect([order.OutmadeState, present]).toEqual([4, expect.objectContaining({ mock: expect.objectContaining({ calls: [] }) })])
})

test("after a lost reply, a colleague's tooth stays in the chart that the user has changed", async () => {
  const order = clinic.labOrders.rows.find(({ OutmadeState }) => OutmadeState === 1)!
  const item = clinic.labOrderItems.add({ OutMadeID: order.ID, ToothMadeDetail: '全瓷冠' })
  const form = await openForm(Outmade.OutmadeDetail_edit, item.ID)
  await form.enter('TopRight', '6')
  await saveUnheard(form)
  // Set directly in the row, as if a colleague had added a tooth after the lost save.
  item.BottomLeft = '7'
  await form.save()
  // The quarters of the chart are separate fields, so the save must not send back an old, empty
  // one.
  expect(item).toMatchObject({ TopRight: '6', BottomLeft: '7' })
})

test('after a lost reply, a field that is saved immediately shows what is stored', async () => {
  // With 'single', entering a value saves it, so there is no separate call of `save`.
  const { data, enter, loader } = await openForm({ updateType: 'single' })
  phone.faults.loseAnswer('PatientUpdate')
  await expect(enter('Address', '桂花街5号')).rejects.toThrow()
  // The address was stored although the entry failed, and the reload has to show it.
  await loader.load()
  expect(data.Address).toBe('桂花街5号')
})

test('the question about a selected guest names both guests', async () => {
  const guest = { label: '客人', field_value: 'PatientID', field_text: 'PatientName', showtype: 'Patientselect' } as const
  // The ID is 3 because `openForm` opens that record by default.
  clinic.patientTips.add({ ID: 3, PatientID: 1 })
  const { form, save } = await openForm({ getinfoApiname: 'PatientTipsInfo', updateApiname: 'PatientTipsUpdate', form_item: [guest] })
  // A selection changes the guest's number and name together.
  await form.change(form.fields[0]!, { PatientID: 5, PatientName: '陈静', PatientselectInfo: { PatientName: '陈静' } })
  // The row gets just a number, so the name for the question has to be looked up.
  clinic.patientTips.find(3)!.PatientID = 4
  answer(0)
  await save()
  expect(present).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ message: '对方改为：\n刘洋\n\n您填写的是：\n陈静' }))
})

/** The service of a visit, after the user has changed `seen` to `text` in the editor. */
async function written(text: string, seen = '') {
  // `seen` must be in place when the page opens, because the editor takes it as the text it
  // started from. The new text is set afterwards.
  const visit = reactive<Record<string, unknown>>({ Problem: seen })
  const { request, merge } = phone.openPage(() => ({ ...usePage(), ...useEntries(visit, [{ label: '服务内容', fields: ['Problem'], isLong: true }]) }))
  visit.Problem = text
  // Merging leaves its result in `visit` and doesn't save it to the clinic, so a later call meets
  // the same stored text.
  await merge(() => readStored(request, 'ServiceRecordUpdate', { ID: 1 }) as Promise<typeof visit>)
  return visit.Problem
}

test('the text editor asks about a conflict, and can keep both texts', async () => {
  expect(await written('左下牙疼')).toBe('左下牙疼')
  other.ask('ServiceRecordUpdate', { ID: 1, Problem: '要求洁牙' })
  answer(1)
  expect(await written('左下牙疼')).toBe('要求洁牙\n左下牙疼')
  // The stored text is the one that the user saw, so theirs replaces it without a question.
  expect(await written('左下牙疼', '要求洁牙')).toBe('左下牙疼')
  // Both users have added text.
  other.ask('ServiceRecordUpdate', { ID: 1, Problem: '要求洁牙，有牙石' })
  // The common start '要求洁牙' is kept once, and the user's punctuation after it goes as well.
  expect(await written('要求洁牙。左下牙疼', '要求洁牙')).toBe('要求洁牙，有牙石\n左下牙疼')
  throwComplaints(clinic)
})

// Shared text is cut only where this leaves something readable. '复诊 18' and '复诊 8' stay whole,
// since a lone 8 would lose its meaning, and '头孢' stays although the other text begins with it.
// Equal texts appear once, and a text that continues the other replaces it. In the last case the
// common first line appears once, followed by both new lines.
test.each([
  ['复诊', '复诊 18', '复诊 8', '复诊 18\n复诊 8'],
  ['', '头孢不过敏', '头孢', '头孢不过敏\n头孢'],
  ['洁牙', '洁牙，拍片', '洁牙，拍片', '洁牙，拍片'],
  ['洁牙', '洁牙，拍片', '洁牙，拍片，复诊', '洁牙，拍片，复诊'],
  ['2026-12-01 拔牙', '2026-12-01 拔牙\n2027-01-02 复诊', '2026-12-01 拔牙\n2027-01-03 拆线', '2026-12-01 拔牙\n2027-01-02 复诊\n2027-01-03 拆线'],
])('both texts are kept, with their common part once: "%s", "%s" and "%s"', async (seen, theirs, mine, both) => {
  clinic.visits.find(1)!.Problem = theirs
  answer(1)
  expect(await written(mine, seen)).toBe(both)
})

test('a conflict in a long text shows it from the first line that differs', async () => {
  clinic.visits.find(1)!.Problem = '12-01 拔牙\n12-08 拆线\n01-02 复诊'
  answer(1)
  await written('12-01 拔牙\n12-08 拆线\n01-03 洁牙', '12-01 拔牙\n12-08 拆线')
  // The first two lines are the same in both texts, so an ellipsis stands for them and the
  // difference is visible at once.
  expect(present).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ message: '对方改为：\n…\n01-02 复诊\n\n您填写的是：\n…\n01-03 洁牙' }))
})

test('an age that follows from the birthday is never asked about', async () => {
  const { form, loader, save } = phone.openPage(() => useRecordForm({ step: CasePatient.PatientInfo }), { fliter: { ID: 3 } })
  await vi.waitFor(() => expect(loader.state).toBe('ready'))
  await form.change(form.fields.find(({ field_value }) => field_value === 'Birthday')!, { Birthday: '1990-05-01' })
  // The colleague's birthday changes the age too, so two stored fields differ from what the form
  // had loaded.
  other.ask('PatientUpdate', { ID: 3, Birthday: '1980-05-01', RegAge: 46 })
  answer(1)
  await save()
  // Just one question is asked, about the birthday, since the answer to it settles the age.
  expect(vi.mocked(present).mock.calls.map(([, props]) => (props as { title: string }).title)).toEqual(['“出生日期”刚被他人修改'])
  // Two dates can't be joined, so index 1 means the user's own value here.
  expect(clinic.patients.find(3)).toMatchObject({ Birthday: '1990-05-01' })
})

test('a selected supplier stays selected when the receipt reloads', async () => {
  const receipt = clinic.receipts.add({ ProductID: 1, Num: 1, InPrice: 2, TotalPrice: 2, InStatus: 1 })
  const { form, loader, save } = phone.openPage(() => useRecordForm({ step: InStorage.InStorage_edit }), { fliter: { ID: receipt.ID } })
  await vi.waitFor(() => expect(loader.state).toBe('ready'))
  const provider = form.fields.find(({ field_value }) => field_value === 'Provider')!
  // `choose` turns the picked option into the values that the form stores for this field.
  await form.change(provider, form.choose(provider, [{ value: 1, text: '康达医疗器械' }]))
  await loader.load()
  // The choices arrive after the record.
  await form.choices(provider)
  // The receipt in the clinic still has no supplier, so neither reload, before or after the
  // choices, may clear the selection.
  await loader.load()
  await save()
  expect(receipt.Provider).toBe(1)
  throwComplaints(clinic)
})

test('the user is asked before a commission rate replaces that of a colleague', async () => {
  const { request } = phone.openPage(usePage)
  // The returned function remembers earlier values between calls, so the steps below must share
  // it.
  const merged = textMerge(request, 'PrepayVIPCommission', '0.05')
  const [setting] = clinic.businessSettings.rows
  setting!.PrepayVIPCommission = 0.05
  // The stored 0.05 is what the user started from, so the new rate passes without a question.
  expect(await merged('SettingUpdate', {}, '0.10')).toBe('0.10')
  // The reply to the first save is lost, and the user corrects the rate.
  setting!.PrepayVIPCommission = 0.1
  expect(await merged('SettingUpdate', {}, '0.12')).toBe('0.12')
  // The second one never arrives.
  expect(await merged('SettingUpdate', {}, '0.15')).toBe('0.15')
  expect(present).not.toHaveBeenCalled()
  // The user has never entered or seen 0.08, so it can only come from a colleague. Index 0 keeps
  // it.
  setting!.PrepayVIPCommission = 0.08
  answer(0)
  expect(await merged('SettingUpdate', {}, '0.12')).toBe('0.08')
  throwComplaints(clinic)
})

test("a field that is saved immediately doesn't undo the changes of others", async () => {
  const { data, enter } = await openForm({ updateType: 'single' })
  // The second changed field, the note, is one that the user doesn't touch.
  other.ask('PatientUpdate', { ID: 3, Address: '桂花街5号', Note: '对花粉过敏' })
  answer(0)
  await enter('Address', '桂花街8号')
  expect(clinic.patients.find(3)).toMatchObject({ Address: '桂花街5号', Note: '对花粉过敏' })
  // The form takes over both of the colleague's values, so it doesn't go on showing old ones.
  expect(data).toMatchObject({ Address: '桂花街5号', Note: '对花粉过敏' })
})

// The receipt starts as 2 × 3 = 6. Whoever wins, the three values come from one side: if the user
// keeps a total of 5.5, the colleague's quantity of 3 goes back to 2. In the last case the user's
// quantity of 5 gives 5 × 3 = 15, with the old price and not the colleague's 4. Mixing both sides
// would store a total that fits neither.
test.each<[entered: object, colleague: object, isMine: boolean, saved: object]>([
  [{ TotalPrice: '5.5' }, { Num: 3, TotalPrice: 9 }, true, { Num: 2, InPrice: 3, TotalPrice: 5.5 }],
  [{ TotalPrice: '5.5' }, { Num: 3, TotalPrice: 9 }, false, { Num: 3, InPrice: 3, TotalPrice: 9 }],
  [{ TotalPrice: '5.5' }, { InPrice: 4, TotalPrice: 8 }, true, { Num: 2, InPrice: 3, TotalPrice: 5.5 }],
  [{ Num: '5' }, { InPrice: 4, TotalPrice: 8 }, true, { Num: 5, InPrice: 3, TotalPrice: 15 }],
])('quantity, price and total of a receipt stay together: %j entered, %j saved by a colleague, the user keeps theirs: %s', async (entered, colleague, isMine, saved) => {
  const receipt = clinic.receipts.add({ ProductID: 1, Num: 2, InPrice: 3, TotalPrice: 6, InStatus: 1 })
  const { form, loader, save } = phone.openPage(() => useRecordForm({ step: InStorage.InStorage_edit }), { fliter: { ID: receipt.ID } })
  await vi.waitFor(() => expect(loader.state).toBe('ready'))
  await form.change(form.fields.find(({ field_value }) => field_value in entered)!, { ...entered })
  // Changes the row directly, and the reload then brings these values to the form before the user
  // saves.
  Object.assign(receipt, colleague)
  await loader.load()
  // Numbers have no button for keeping both, so 0 is the colleague's version and 1 the user's.
  answer(Number(isMine))
  await save()
  expect(receipt).toMatchObject(saved)
})
