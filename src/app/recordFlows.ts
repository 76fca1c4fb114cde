import type { ShallowRef } from 'vue'
import { dialog } from '@/state/dialog'
import { showFormError, showSuccess } from '@/state/messages'
import { goBack } from '@/state/navigation'
import { toastService } from '@/state/toast'
import type { FieldValue, ResponseEnvelope } from '@/types/common'
import type { Params } from '@/utils/request'
import { throttle } from '@/utils/timing'

/** What detail and edit pages of every business area do alike, with their common wording. */
export interface BaseRecord {
  id?: number | string
  fieldValueList?: FieldValue[]
  finish?: boolean
  [key: string]: any
}

type Operation<D = any> = (params: any) => Promise<ResponseEnvelope<D>>

/** Extension values become readable like the record's own keys; a selector's is its text. */
export function spreadFieldValues<T extends BaseRecord>(record: T): T {
  const values = (record.fieldValueList ?? []).map(({ field_name, the_value }) => [field_name, the_value])
  return { ...record, ...Object.fromEntries(values) }
}

export async function getDetail<T extends BaseRecord>(params: Params, fetch: Operation<T>, model?: ShallowRef<T | undefined>, then?: (record: T) => void) {
  try {
    const { success, data } = await fetch(params)
    if (!success)
      return
    const record = { ...spreadFieldValues(data), finish: true }
    if (model)
      model.value = record
    toastService.clear()
    then?.(record)
  }
  catch (reason) {
    console.log('未能加载详情', reason)
  }
}

interface SaveOptions {
  add: Operation
  edit: Operation
  /** Gets the answer, also a refusal or a broken connection: test `success`. Without it a saved page goes back. */
  then?: (answer: any) => void
}

const isStored = ({ id }: BaseRecord) => Number(id) > 0

function save(record: BaseRecord, { add, edit, then }: SaveOptions, added: string, show: (text: string, then: () => void) => void) {
  uni.showLoading({ title: '提交中...' })
  const stored = isStored(record)
  const operation = stored ? edit : add
  return operation(record).then((answer) => {
    uni.hideLoading()
    if (answer.success)
      show(stored ? '修改成功' : added, () => then ? then(answer) : goBack())
    else
      then?.(answer)
  }, (reason) => {
    console.log('未能保存', reason)
    then?.(reason)
  })
}

export const addOrEditForPage = throttle((record: BaseRecord, options: SaveOptions) =>
  save(record, options, '新增成功', showFormError), 500)

export const addOrEditForPageDifferentMsg = throttle((record: BaseRecord, options: SaveOptions) =>
  save(record, options, '提交成功', showSuccess), 500)

interface DeleteOptions {
  remove: Operation
  /** The key that holds the record's name, or the text to show when it has no such key. */
  nameKey?: string
  backCount?: number
  then?: (answer: any) => void
}

export function delForDetailPage(record: BaseRecord, { remove, nameKey = 'name', backCount = 2, then }: DeleteOptions) {
  const name = record[nameKey] ? `[${record[nameKey]}]` : nameKey
  dialog.confirm({
    title: '警告',
    content: `真的要删除 ${name} 吗?`,
    confirmText: '删除',
    async beforeClose(action) {
      if (action !== 'confirm')
        return true
      try {
        const answer = await remove({ id: record.id })
        if (answer.success) {
          showSuccess('删除成功', () => {
            then?.(answer)
            goBack(backCount)
          })
        }
        return true
      }
      catch (reason) {
        console.log('未能删除', reason)
        dialog.close()
        return false
      }
    },
  }).catch(() => {})
}
