/*
 * Connects the general document form with the handling of an order's goods. Each needs the other:
 * the goods change the form's `lines`, and the form waits for scanned goods before sending and
 * counts them as unsaved.
 */
import { OutStorage } from '../../config/otherlogics/stock-issue'
import { usePage } from '../../core/page'
import { issueState, newOrderText, orderPage, writtenLine, type OrderLine } from '../../records/stock-issue'
import { useDocumentForm } from './document-form'
import { useOrderLines } from './order-lines'
import { readOrder } from './stored-order'

/** The form of an order of goods that hasn't been submitted. */
export function useOrderForm(ID?: number) {
  const { request } = usePage()
  const document = useDocumentForm<OrderLine>({
    steps: [OutStorage.OutStorage_add, OutStorage.OutStorage_edit],
    fields: ['OutStorageDetail', 'OutputStatus'],
    async read() {
      const { order, lines } = await readOrder(request, ID!)
      return { document: { ...order }, lines: lines.map(writtenLine) }
    },
    text: newOrderText,
    // `goods` is declared further down, so it may only be read inside functions that run later.
    allAdded: () => goods.allAdded(),
    awaits: () => goods.scanned.value.length > 0,
    page: (order) => orderPage({ ID: order, OutputStatus: issueState.requested })!,
    texts: { question: '确定要删除本出库单么?', gone: '该出库单已提交，不能再修改', submitted: '提交成功' },
  }, ID)
  const goods = useOrderLines(document.lines)
  return { ...document, goods }
}
