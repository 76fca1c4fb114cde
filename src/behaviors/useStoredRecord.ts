import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { getFieldList } from '@/app/fields'
import type { FieldDefinition, ResponseEnvelope } from '@/types/common'
import { onRecordNews } from './onNews'
import type { BaseRecord } from './recordFlows'
import { useRecord } from './useRecord'

/** The record that the page's address names, new at every show, and the extension fields of its kind. */
export function useStoredRecord<T extends BaseRecord>(detail: (params: { id: string }) => Promise<ResponseEnvelope<T>>, module?: string) {
  const id = ref('')
  const fields = shallowRef<FieldDefinition[]>()
  const record = useRecord(() => detail({ id: id.value }))

  onLoad((query) => {
    id.value = query?.id ?? ''
    if (module)
      getFieldList({ module }, fields)
  })
  onRecordNews(record.load)

  /** The mini program works out what stands in a page's frame before the record is here. */
  const data = computed((): Partial<T> => record.data ?? {})

  return { id, fields, record, data }
}
