import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { getFieldList } from '@/app/fields'
import type { FieldDefinition, ResponseEnvelope } from '@/types/common'
import { reloadOnShow } from './onShowOrChange'
import type { BaseRecord } from './recordFlows'
import { useRecord } from './useRecord'

/** Loads the record with the `id` in the page's query on every show, and the extension fields of `module`. */
export function useStoredRecord<T extends BaseRecord>(detail: (params: { id: string }) => Promise<ResponseEnvelope<T>>, module?: string) {
  const id = ref('')
  const fields = shallowRef<FieldDefinition[]>()
  const record = useRecord(() => detail({ id: id.value }))

  onLoad((query) => {
    id.value = query?.id ?? ''
    if (module)
      getFieldList({ module }, fields)
  })
  reloadOnShow(record.load)

  /** Never undefined, because mini programs evaluate slot content before the record is loaded. */
  const data = computed((): Partial<T> => record.data ?? {})

  return { id, fields, record, data }
}
