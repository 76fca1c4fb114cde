import { onLoad } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { addOrEditForPage, decideForPage, delForDetailPage } from '@/behaviors/recordFlows'
import type { BaseRecord } from '@/behaviors/recordFlows'
import { useEditRecord } from '@/behaviors/useEditRecord'
import type { RecordAction } from '@/components/record/actions'
import { IsEditBack } from '@/state/changes'
import type { Bool, ResponseEnvelope } from '@/types/common'

interface Operations<T> {
  detail: (params: { id: string }) => Promise<ResponseEnvelope<T>>
  add: (params: any) => Promise<ResponseEnvelope<T>>
  edit: (params: any) => Promise<ResponseEnvelope<T>>
  del: (params: { id: string }) => Promise<ResponseEnvelope>
  setDefault: (params: { id: string }) => Promise<ResponseEnvelope>
}

interface Options<T> {
  kind: 'linkman' | 'address'
  /** What the person calls such a record. */
  noun: string
  customer: Operations<T>
  supplier: Operations<T>
  /** The enterprise may add fields of its own. */
  hasFields?: boolean
  /** How the question before deleting calls it. */
  nameOf: (record: Partial<T>) => string
}

/** Contacts and addresses: a customer or a supplier has several, of which one is the default. The page's address says whose they are. */
export function useOwnedRecord<T extends BaseRecord & { is_default: Bool }>({ kind, noun, customer, supplier, hasFields = false, nameOf }: Options<T>) {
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
  })

  /** The owner's card shows the default one. */
  const tellOwner = () => IsEditBack(isSupplier.value ? 'supplier' : 'customer')

  async function save(values: object) {
    const ownerId = { [isSupplier.value ? 'supplier_id' : 'customer_id']: owner.value?.id }
    const answer = await addOrEditForPage(mergeLatest({ ...values, ...ownerId, id: id.value }), { kind, ...operations() })
    if (answer)
      tellOwner()
    return answer
  }

  const setDefault = () => decideForPage({ kind, done: '设置成功' }, async () => {
    await operations().setDefault({ id: id.value })
    tellOwner()
  })

  async function remove() {
    const isGone = await delForDetailPage({ id: id.value, name: nameOf(record.value!) }, { kind, remove: operations().del })
    if (isGone)
      tellOwner()
  }

  const more = computed<RecordAction[]>(() => id.value
    ? [
        ...(record.value?.is_default === 2 ? [{ title: `默认${noun}`, icon: 'icon-star' as const, run: setDefault }] : []),
        { title: '删除', icon: 'icon-del', run: remove },
      ]
    : [])

  return { title: computed(() => `${id.value ? '修改' : '新增'}${noun}`), isSupplier, record, fields, failed, load, save, more }
}
