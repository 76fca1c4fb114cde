import { delInvoice } from '@/api/customerInvoice'
import { confirmAndSend } from '@/behaviors/sending'
import type { RecordAction } from '@/components/record/actions'
import { Enums } from '@/enums'
import { IsDeleteBack } from '@/state/changes'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/permissions'
import type { CustomerInvoice } from '@/types/crm'

const { APPLY, AUDIT } = Enums.INVOICE_TYPE
const { REJECT } = Enums.CUSTOM_INVOICE_STATUS

/**
 * Returns the action that changes the status: resubmit the request if it was rejected, otherwise issue the invoice.
 * Issued invoices still have the action "开票", because it opens the page on which accountants can also reject them.
 */
export function getStatusActions({ id, status }: CustomerInvoice): RecordAction[] {
  const action = status === REJECT.v
    ? { permission: 'customerInvoice.apply', title: '重新申请', icon: 'icon-redo', mode: APPLY.v } as const
    : { permission: 'customerInvoice.handler', title: '开票', icon: 'icon-tickets-two', mode: AUDIT.v } as const
  const { permission, title, icon, mode } = action
  return $auth(permission) ? [{ title, icon, run: () => navigateTo({ url: `/packageCRM/invoice/Audit?id=${id}&page_type=${mode}` }) }] : []
}

export const canDelete = ({ status }: CustomerInvoice) => status === REJECT.v && $auth('customerInvoice.apply')

/** Returns the actions on the card of an invoice request. `onDeleted` is called after a deletion. */
export function getCardActions(invoice: CustomerInvoice, onDeleted: () => unknown): RecordAction[] {
  async function remove() {
    const texts = { title: '警告', content: '真的要删除当前发票申请吗?', confirmText: '删除', successMessage: '删除成功' }
    if (!await confirmAndSend(texts, () => delInvoice({ id: invoice.id })))
      return
    IsDeleteBack('customer_invoice', invoice.id)
    onDeleted()
  }

  return [...getStatusActions(invoice), ...canDelete(invoice) ? [{ title: '删除', icon: 'icon-del' as const, run: remove }] : []]
}
