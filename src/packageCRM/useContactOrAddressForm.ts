import { onLoad } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { addOrEditForPage, delForDetailPage, sendAndLeave } from '@/behaviors/recordFlows'
import type { BaseRecord } from '@/behaviors/recordFlows'
import { useEditRecord } from '@/behaviors/useEditRecord'
import type { RecordAction } from '@/components/record/actions'
import { Enums } from '@/enums'
import { IsEditBack } from '@/state/changes'
import type { Bool, ResponseEnvelope } from '@/types/common'
import type { Values } from '@/utils/extFields'

interface Operations<T> {
  detail: (params: { id: string }) => Promise<ResponseEnvelope<T>>
  add: (params: any) => Promise<ResponseEnvelope<T>>
  edit: (params: any) => Promise<ResponseEnvelope<T>>
  del: (params: { id: string }) => Promise<ResponseEnvelope>
  setDefault: (params: { id: string }) => Promise<ResponseEnvelope>
}

interface Options<T> {
  kind: 'linkman' | 'address'
  /** Name of the record type in titles, for example "联系人". */
  typeLabel: string
  customer: Operations<T>
  supplier: Operations<T>
  /** Whether the records have extension fields. Default: false. */
  hasFields?: boolean
  /** See `useEditRecord`. */
  toRequestValues?: (stored: T) => Values
  /** Returns the name of the record for the confirmation before deleting. */
  getName: (record: Partial<T>) => string
}

/**
 * Manages the form of a contact or an address. The page's query contains the ID of the customer or supplier to which
 * the record belongs.
 */
export function useContactOrAddressForm<T extends BaseRecord & { is_default: Bool }>(
  { kind, typeLabel, customer, supplier, hasFields = false, toRequestValues, getName }: Options<T>,
) {
  /** The customer or supplier. */
  const owner = ref<{ isSupplier: boolean, id: string }>()
  onLoad((query = {}) => {
    const isSupplier = Number(query.isSupplier) === 1
    owner.value = { isSupplier, id: (isSupplier ? query.supplierId : query.customerId) ?? '' }
  })
  const isSupplier = computed(() => Boolean(owner.value?.isSupplier))
  const operations = () => isSupplier.value ? supplier : customer

  const { id, record, fields, failed, load, mergeLatest } = useEditRecord<T>({
    module: () => hasFields && owner.value ? `${isSupplier.value ? 'supplier_' : ''}${kind}` : '',
    detail: params => operations().detail(params),
    toRequestValues,
  })

  /** Reports the customer or supplier as changed, because its card shows the default contact and address. */
  const notifyOwnerChange = () => IsEditBack(isSupplier.value ? 'supplier' : 'customer')

  async function save(values: object) {
    const ownerId = { [isSupplier.value ? 'supplier_id' : 'customer_id']: owner.value?.id }
    const response = await addOrEditForPage(mergeLatest({ ...values, ...ownerId, id: id.value }), { kind, ...operations() })
    if (response)
      notifyOwnerChange()
    return response
  }

  const setDefault = () => sendAndLeave({ kind, successMessage: '设置成功' }, async () => {
    await operations().setDefault({ id: id.value })
    notifyOwnerChange()
  })

  async function remove() {
    const isDeleted = await delForDetailPage({ id: id.value, name: getName(record.value!) }, { kind, remove: operations().del })
    if (isDeleted)
      notifyOwnerChange()
  }

  const more = computed<RecordAction[]>(() => id.value
    ? [
        ...(record.value?.is_default === Enums.BOOL.NO.v
          ? [{ title: `默认${typeLabel}`, icon: 'icon-star' as const, run: setDefault }]
          : []),
        { title: '删除', icon: 'icon-del', run: remove },
      ]
    : [])

  return { title: computed(() => `${id.value ? '修改' : '新增'}${typeLabel}`), isSupplier, record, fields, failed, load, save, more }
}
