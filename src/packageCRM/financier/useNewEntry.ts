import { onLoad, onShow } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref } from 'vue'
import { customerContractDetail } from '@/api/customerContract'
import { addOrEditForPageDifferentMsg } from '@/behaviors/recordFlows'
import { useFieldsForm } from '@/behaviors/useFieldsForm'
import { useRecord } from '@/behaviors/useRecord'
import type { CellLine } from '@/components/record/cells'
import type { CustomerContract } from '@/types/crm'
import type { Values } from '@/utils/extFields'
import type { customerFinancierExpend, customerFinancierIncome } from '@/api/customerFinancier'

/**
 * Manages the form for a new income or expense of the contract in the page's query. `getContractRow` returns a row
 * about the contract to show above the form.
 */
export function useNewEntry(
  add: typeof customerFinancierIncome | typeof customerFinancierExpend,
  getContractRow: (contract: Partial<CustomerContract>) => CellLine,
) {
  const id = ref('')
  const { fields, failed, load } = useFieldsForm('customer_financier')
  /** The contract is only shown above the form, so the user can save the entry even if the contract fails to load. */
  const contract = useRecord(() => customerContractDetail({ id: id.value }))

  const contractRows = computed((): CellLine[] => {
    const rows = [{ label: '合同编号', value: contract.data?.code }, getContractRow(contract.data ?? {})]
    const placeholder = contract.failed === true ? '加载失败' : contract.failed || '加载中...'
    return contract.data ? rows : rows.map(({ label }) => ({ label, value: placeholder }))
  })

  onLoad((query) => { id.value = query?.id ?? '' })
  onShow(contract.load)

  return proxyRefs({
    fields,
    failed,
    load,
    // Empty, because the entry is new. `EditPage` renders the form as soon as `record` is set.
    record: computed(() => fields.value && {}),
    contractRows,
    save: (values: Values) =>
      addOrEditForPageDifferentMsg({ ...values, contract_id: id.value }, { kind: 'customer_financier', add, successMessage: '保存成功' }),
  })
}
