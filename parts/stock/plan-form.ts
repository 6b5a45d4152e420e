/*
 * Supplies the shared document form with the steps, fields, reading and texts of purchase plans.
 */
import { Purchase } from '../../config/otherlogics/purchases'
import { usePage } from '../../core/page'
import { newPlanText, type PlanLine } from '../../records/purchase'
import { useDocumentForm } from './document-form'
import { readPurchase } from './stored-purchase'

/** The form of a purchase plan that hasn't been submitted. */
export function usePlanForm(ID?: number) {
  const { request } = usePage()
  return useDocumentForm<PlanLine>({
    steps: [Purchase.Purchase_add, Purchase.Purchaseinfo_plan],
    fields: ['PurchaseDetail', 'PurchaseState'],
    // A new plan has no ID, but it doesn't get here by loading or sending: loading returns early,
    // and sending creates the record without reading.
    async read() {
      const { purchase, lines } = await readPurchase(request, ID!)
      return { document: { ...purchase }, lines }
    },
    text: newPlanText,
    page: (purchase) => ({ url: 'app/otherlogics/Purchaseinfo_buy', extras: { fliter: { ID: purchase } } }),
    texts: { gone: '该采购单已提交，不能再修改', submitted: '提交成功' },
  }, ID)
}
