import { IsDeleteBack, IsEditBack } from '@/state/changes'
import type { RecordKind } from '@/state/changes'
import { showFormError, showSuccess } from '@/state/messages'
import { thisPage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import { trackAction } from '@/state/pendingActions'
import type { FieldValue, ResponseEnvelope } from '@/types/common'
import type { Params } from '@/utils/request'
import { confirmAndSend, sendOnce } from './sending'
import type { ConfirmOptions } from './sending'

export interface BaseRecord {
  id?: number | string
  fieldValueList?: FieldValue[]
  [key: string]: any
}

type Operation<D = any> = (params: any) => Promise<ResponseEnvelope<D>>

/**
 * Copies the values of the extension fields into the record, under their field names. For fields with options, that
 * is the text of the selected ones.
 */
export function spreadFieldValues<T extends BaseRecord>(record: T): T {
  const values = (record.fieldValueList ?? []).map(({ field_name, the_value }) => [field_name, the_value])
  return { ...record, ...Object.fromEntries(values) }
}

/** Loads a record with the values of its extension fields. Pages usually call `useRecord` instead. */
export async function getDetail<T extends BaseRecord>(params: Params, fetch: Operation<T>) {
  const { data } = await fetch(params)
  return data ? spreadFieldValues(data) : undefined
}

interface SaveOptions {
  /** Lists of these records reload when the user returns to them. */
  kind: RecordKind
  add?: Operation
  edit?: Operation
  /** Success message. Default: "新增成功" or "提交成功" for new records, "修改成功" for changes. */
  successMessage?: string
  /** Detail page that replaces the form after a new record was saved. */
  detailUrl?: string
  /** Also opens `detailUrl` after a change. For forms that weren't opened from the detail page. */
  opensDetailAfterEdit?: boolean
  /** How many pages to go back after saving. Default: 1. 0 stays on the form. */
  backCount?: number
  /**
   * Runs after saving, instead of the navigation, even if the user has left the form. If the request gets no response,
   * the user isn't warned that the new record may exist: the page has to check that itself.
   */
  then?: (response: any) => void
}

/**
 * Creates a function that saves a record, shows a message and leaves the form. Pass a promise if the record isn't
 * ready yet: the function has to be called at the tap, while the form is still the current page. Resolves with the
 * response, or with undefined if nothing was saved or, without `then`, the user has left the form.
 */
function createSaveFlow(addedMessage: string, showMessage: typeof showSuccess) {
  return sendOnce(async (
    recordOrPromise: Promise<BaseRecord | void> | BaseRecord,
    { kind, add, edit, successMessage, detailUrl, opensDetailAfterEdit, backCount = 1, then }: SaveOptions,
  ) => {
    const page = thisPage()
    const record = await recordOrPromise
    if (!record)
      return
    const isExisting = Number(record.id) > 0
    const action = { key: record, page: getContext(), text: '提交中...', isSent: true, isNew: !isExisting && !then }
    const response = await trackAction(action, () => (isExisting ? edit : add)!(record))
    const id = isExisting ? record.id : response.data?.id
    IsEditBack(kind)
    await showMessage(successMessage ?? (isExisting ? '修改成功' : addedMessage))
    if (then)
      then(response)
    else if (!page.isOnTop())
      return page.leave()
    else if (detailUrl && (opensDetailAfterEdit || !isExisting) && id)
      await page.replaceWith(`${detailUrl}?id=${id}`)
    else if (backCount)
      page.leave(backCount)
    return response
  })
}

/** Saves a record and leaves the form. Shows the success message without an icon, like form errors. */
export const addOrEditForPage = createSaveFlow('新增成功', showFormError)

/** Like `addOrEditForPage`, but shows the success message with a check mark. */
export const addOrEditForPageDifferentMsg = createSaveFlow('提交成功', showSuccess)

interface SendOptions {
  kind: RecordKind
  successMessage?: string
}

/** Sends a change to a record, such as an approval, and goes back unless the user has already left the page. */
export const sendAndLeave = sendOnce(async ({ kind, successMessage }: SendOptions, send: () => Promise<unknown>) => {
  const page = thisPage()
  await send()
  IsEditBack(kind)
  if (successMessage)
    await showSuccess(successMessage)
  page.leave()
})

interface DeleteOptions {
  kind: RecordKind
  remove: Operation
  /** Key of the record's name in the confirmation text, or a text to show if the record has no such key. */
  nameKey?: string
  /** Overrides texts and options of the confirmation dialog. */
  confirmation?: ConfirmOptions
}

/** Deletes the record after confirmation and goes back. Resolves with whether it was deleted. */
export async function delForDetailPage(record: BaseRecord, { kind, remove, nameKey = 'name', confirmation }: DeleteOptions) {
  const page = thisPage()
  const name = record[nameKey] ? `[${record[nameKey]}]` : nameKey
  const defaults = { title: '警告', content: `真的要删除 ${name} 吗?`, confirmText: '删除', successMessage: '删除成功' }
  const isDeleted = await confirmAndSend({ ...defaults, ...confirmation }, () => remove({ id: record.id }))
  if (isDeleted) {
    IsDeleteBack(kind, record.id!)
    page.leave()
  }
  return isDeleted
}
