import { onLoad } from '@dcloudio/uni-app'
import { ref, shallowRef } from 'vue'
import { getByModule } from '@/api/commonConfig'
import { getFieldList } from '@/app/fields'
import type { FieldDefinition } from '@/types/common'

/**
 * Loads the extension fields of contracts or quotations. `lineFields` has those of the goods and of the goods lines.
 */
export function useDocumentFields(module: 'customer_contract' | 'contract_quotation_bill') {
  const fields = shallowRef<FieldDefinition[]>()
  const lineFields = shallowRef<FieldDefinition[]>()

  onLoad(async () => {
    getFieldList({ module }, fields)
    await getFieldList({ module: 'goods' }, lineFields)
    getFieldList({ module: `${module}_item` }, lineFields)
  })

  return { fields, lineFields }
}

/**
 * Loads whether the enterprise calculates the amount of contracts and quotations from their lines. Otherwise users
 * enter it.
 */
export function useTotalSetting() {
  const isTotalOfLines = ref(false)
  getByModule({ module: 'enterprise_config' })
    .then(({ data }) => { isTotalOfLines.value = Boolean(data?.enterprise_config?.is_automatic_calculate_customer_contract_money) })
    .catch(reason => console.log('Failed to load the contract settings', reason))
  return isTotalOfLines
}
