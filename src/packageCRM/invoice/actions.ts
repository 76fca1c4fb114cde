import { delInvoice } from '@/api/customerInvoice'
import { askAndSend } from '@/app/sending'
import type { RecordAction } from '@/components/record/actions'
import { Enums } from '@/enums'
import { IsDeleteBack } from '@/state/changes'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/rights'
import type { CustomerInvoice } from '@/types/crm'

const { APPLY, AUDIT } = Enums.INVOICE_TYPE
const { REJECT } = Enums.CUSTOM_INVOICE_STATUS

/** What can be done with an invoice application from its card; `deleted` runs when it is gone. */
export function invoiceActions({ id, status }: CustomerInvoice, deleted: () => unknown): RecordAction[] {
  const open = (mode: string) => () => navigateTo({ url: `/packageCRM/invoice/Audit?id=${id}&page_type=${mode}` })

  async function remove() {
    if (!await askAndSend({ title: '警告', content: '真的要删除当前发票申请吗?', confirmText: '删除', done: '删除成功' }, () => delInvoice({ id })))
      return
    IsDeleteBack('customer_invoice', id)
    deleted()
  }

  if (status !== REJECT.v)
    return $auth('customerInvoice.handler') ? [{ title: '开票', icon: 'icon-tickets-two', run: open(AUDIT.v) }] : []
  return $auth('customerInvoice.apply')
    ? [{ title: '重新申请', icon: 'icon-redo', run: open(APPLY.v) }, { title: '删除', icon: 'icon-del', run: remove }]
    : []
}
