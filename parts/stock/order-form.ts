import { computed, watch } from 'vue'
import { OutStorage } from '../../config/otherlogics/stock-issue'
import type { Params } from '../../core/catalogue'
import { looseEq } from '../../core/lists'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { today } from '../../core/today'
import { confirm, stop, toast } from '../../platform/dialogs'
import { issueState, newOrderText, orderPage, type OrderLine } from '../../records/stock-issue'
import type { FormData } from '../../screens/form-fields'
import { addForm, recordForm } from '../../screens/form-page'
import { useLoader } from '../../ui'
import { useSaves } from '../../ui/documents'
import { useDraft } from '../../ui/draft'
import { useForm } from '../../ui/form'
import { useOrderLines } from './order-lines'
import { readOrder, type StoredOrder } from './stored-order'

/** An order of goods while it is written: a new one, or one that hasn't been submitted. */
export function useOrderForm(ID?: number) {
  const { request, newRecord, onBack, close, goOn } = usePage()
  const session = currentSession()
  const isNew = ID === undefined
  const model = isNew
    ? addForm({ pagesetting: OutStorage.OutStorage_add }, session)
    : recordForm({ pagesetting: OutStorage.OutStorage_edit, fliter: { ID } }, session)
  const form = useForm(model)
  form.state.canEdit = true

  const lines = computed({
    get: () => (form.data.OutStorageDetail ?? []) as readonly OrderLine[],
    set: (now) => (form.data.OutStorageDetail = now),
  })
  const goods = useOrderLines(lines)

  let stored: StoredOrder
  const read = async () => (stored = await readOrder(request, ID!))
  const valuesOf = ({ order, lines: OutStorageDetail }: StoredOrder) => ({ ...(model as ReturnType<typeof recordForm>).load({ ...order }).data, OutStorageDetail })
  const isOpen = ({ order }: StoredOrder) => order.OutputStatus === issueState.open

  const loader = useLoader(async () => {
    if (isNew) return
    const now = await read()
    if (!isOpen(now) && !form.isChanged()) return goOn(orderPage(now.order)!)
    form.start(valuesOf(now))
    Object.assign(form.data, draft)
    draft = undefined
  })
  const begin = () => 'start' in model && !form.isChanged() && form.start({ ...model.start(), OutStorageDetail: [] })
  begin()
  // Who comes back to an empty form the next morning doesn't date the order yesterday.
  watch(today, begin)

  onBack(async () => {
    if (await form.mayLeave()) close()
  })
  /** What the phone cut short, until the stored order is there. */
  let draft: FormData | undefined
  useDraft<FormData>(`stock-issue:${ID ?? 'new'}`, () => (form.isChanged() && lines.value.length ? { ...form.data } : undefined), (kept) => {
    if (isNew) Object.assign(form.data, kept)
    else draft = kept
  })

  const { save } = useSaves(read)
  const make = isNew ? newRecord('OutStorageNew') : undefined

  const filled = (OutputStatus: number): Params => ({ ...form.checked(model.save(form.data)), OrgID: session.member.CurrentOrgID, OutputStatus })

  async function update(OutputStatus: number) {
    filled(OutputStatus)
    const now = await read()
    if (!isOpen(now)) stop('该出库单已提交，不能再修改')
    await form.settle(valuesOf(now))
    const { OutStorageDetail, ...fields } = filled(OutputStatus)
    const wanted = newOrderText(lines.value)
    const hasCounted = () => {
      const { order, lines: arrived } = stored
      return newOrderText(arrived) === wanted && Object.entries(fields).every(([name, value]) => looseEq(order[name as keyof typeof order] ?? '', value ?? ''))
    }
    await save('OutStorageUpdate', { ...fields, OutStorageDetail }, hasCounted)
    return ID!
  }

  async function send(OutputStatus: 0 | 1) {
    await goods.settled()
    await form.started()
    return make ? (await make(filled(OutputStatus))).ID : update(OutputStatus)
  }

  return {
    title: model.title,
    isNew,
    form,
    loader,
    lines,
    goods,
    async keep() {
      await send(issueState.open)
      toast('保存成功')
      close()
    },
    async submit() {
      const order = await send(issueState.requested)
      toast('提交成功')
      goOn(orderPage({ ID: order, OutputStatus: issueState.requested })!)
    },
    async remove() {
      if (!(await confirm('确定要删除本出库单么?'))) return
      toast((await request('OutStorageDelete', { ID }, { only: true })).msg)
      close()
    },
  }
}
