import { IsDeleteBack, IsEditBack } from '@/state/changes'
import type { RecordKind } from '@/state/changes'
import { showFormError, showSuccess } from '@/state/messages'
import { thisPage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import { during } from '@/state/running'
import type { FieldValue, ResponseEnvelope } from '@/types/common'
import type { Params } from '@/utils/request'
import { askAndSend, sendOnce } from './sending'
import type { Question } from './sending'

/** What detail and edit pages of every business area do alike, with their common wording. */
export interface BaseRecord {
  id?: number | string
  fieldValueList?: FieldValue[]
  [key: string]: any
}

type Operation<D = any> = (params: any) => Promise<ResponseEnvelope<D>>

/** Extension values become readable like the record's own keys; a selector's is its text. */
export function spreadFieldValues<T extends BaseRecord>(record: T): T {
  const values = (record.fieldValueList ?? []).map(({ field_name, the_value }) => [field_name, the_value])
  return { ...record, ...Object.fromEntries(values) }
}

/** Asks for one record. A page that shows the record has `useRecord`. */
export async function getDetail<T extends BaseRecord>(params: Params, fetch: Operation<T>) {
  const answer = await fetch(params)
  return answer.success && answer.data ? spreadFieldValues(answer.data) : undefined
}

interface SaveOptions {
  /** The lists of this kind show the change when the person comes back to them. */
  kind: RecordKind
  add?: Operation
  edit?: Operation
  /** What is said when it has worked, where that is not the usual. */
  done?: string
  /** The page of one record of this kind: it takes the place of the form when a new one was saved. */
  detailUrl?: string
  /** It does so after a change, too: it is not below the form. */
  opensStored?: boolean
  /** How many pages a saved page goes back; with 0 it stays. */
  backCount?: number
  /** Decides in place of these what follows. Its page finds out by itself whether what got no answer has arrived. */
  then?: (answer: any) => void
}

/**
 * The save flows take the record, or the promise of one that is still made ready: only at the tap do they know which page is
 * the form's. Without a record nothing is saved. They resolve with the answer; with nothing when the record was not saved, or
 * its page was left meanwhile.
 */
function saving(added: string, show: typeof showSuccess) {
  return sendOnce(async (given: Promise<BaseRecord | void> | BaseRecord, { kind, add, edit, done, detailUrl, opensStored, backCount = 1, then }: SaveOptions) => {
    const page = thisPage()
    const record = await given
    if (!record)
      return
    const isStored = Number(record.id) > 0
    const step = { run: record, page: getContext(), text: '提交中...', isSent: true, isNew: !isStored && !then }
    const answer = await during(step, () => (isStored ? edit : add)!(record))
    if (!answer.success)
      return
    const id = isStored ? record.id : answer.data?.id
    IsEditBack(kind)
    await show(done ?? (isStored ? '修改成功' : added))
    if (then)
      then(answer)
    else if (!page.isOnTop())
      return page.leave()
    else if (detailUrl && (opensStored || !isStored) && id)
      await page.replaceWith(`${detailUrl}?id=${id}`)
    else if (backCount)
      page.leave(backCount)
    return answer
  })
}

export const addOrEditForPage = saving('新增成功', showFormError)

export const addOrEditForPageDifferentMsg = saving('提交成功', showSuccess)

interface Decision {
  kind: RecordKind
  /** What is said when it has worked. */
  done?: string
}

/** Sends what was decided on a record, and goes back, unless the page was left meanwhile. */
export const decideForPage = sendOnce(async ({ kind, done }: Decision, send: () => Promise<unknown>) => {
  const page = thisPage()
  await send()
  IsEditBack(kind)
  if (done)
    await showSuccess(done)
  page.leave()
})

interface DeleteOptions {
  kind: RecordKind
  remove: Operation
  /** The key that holds the record's name, or the text to show when it has no such key. */
  nameKey?: string
  /** Asks in words of its own. */
  question?: Question
}

/** Asks, deletes and goes back. Resolves with whether the record is gone. */
export async function delForDetailPage(record: BaseRecord, { kind, remove, nameKey = 'name', question }: DeleteOptions) {
  const page = thisPage()
  const name = record[nameKey] ? `[${record[nameKey]}]` : nameKey
  const usual = { title: '警告', content: `真的要删除 ${name} 吗?`, confirmText: '删除', done: '删除成功' }
  const isDeleted = await askAndSend({ ...usual, ...question }, () => remove({ id: record.id }))
  if (isDeleted) {
    IsDeleteBack(kind, record.id!)
    page.leave()
  }
  return isDeleted
}
