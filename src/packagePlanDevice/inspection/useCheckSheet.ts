import { onShow, onUnload } from '@dcloudio/uni-app'
import { computed, nextTick, proxyRefs, ref, shallowRef, watch } from 'vue'
import type { drafts } from '@/app/drafts'
import { sendKeptFiles } from '@/app/files'
import type { addOrEditForPage } from '@/behaviors/recordFlows'
import { useFieldsForm } from '@/behaviors/useFieldsForm'
import type { Failure } from '@/behaviors/useAsyncData'
import { getNetworkType } from '@/host/network'
import { IsEditBack } from '@/state/changes'
import { showFormError, showSuccess } from '@/state/messages'
import { goBack, thisPage } from '@/state/navigation'
import type { CheckItem } from '@/types/common'
import type { CheckedObject, InspectionRecord, MaintenanceType } from '@/types/inspection'
import { Explained } from '@/utils/explained'
import { resultFlags, toCheckItems } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import type { ResponseEnvelope } from '@/utils/request'
import { firstProblem } from '@/utils/validate'
import { lostAnswer } from './lostAnswer'
import { isRecorded, pagesFor, perPage, toDraft, toValues, withFiles } from './sheet'
import type { SheetDraft } from './sheet'
import { useSheetDraft } from './useSheetDraft'

interface Options {
  draftsKey: Parameters<typeof drafts>[0]
  /** Whose items are asked; nothing as long as that is unknown. */
  contentId: () => number | undefined
  /** What the sheet is filled for. */
  subject: () => { object: CheckedObject, type: MaintenanceType, taskId?: number }
  /** What else the sheet stands on, if anything: see `useRecord`. */
  needs?: () => { isLoaded: boolean, failed: Failure, load: () => unknown } | undefined
  /** The items come a page at a time, and only those that have come are recorded. */
  isPaged?: boolean
  kind: 'inspection_record' | 'point_inspection_record'
  /** What has been recorded already where this sheet will be, the last ones at least. */
  records: () => Promise<ResponseEnvelope<InspectionRecord[]>>
  add: (record: Values) => Promise<ResponseEnvelope<any>>
  /** The record that a filled form makes. */
  toRecord: (values: Values, items: CheckItem[]) => Values
  save: typeof addOrEditForPage
  /** Opens what follows. */
  saved: () => void
}

/**
 * A sheet that somebody fills at a machine, and the draft of it that stays on the phone. Photos that were taken without
 * a network go up before the record does.
 */
export function useCheckSheet({ draftsKey, contentId, subject, needs, isPaged, kind, records, add, toRecord, save, saved }: Options) {
  const module = computed(() => contentId() ? `INSPECTION_CONTENT_ITEM_${contentId()}` : '')
  const { fields, failed: isWithoutItems, load: loadItems } = useFieldsForm(module)

  const draft = useSheetDraft(draftsKey, () => {
    const { object, type, taskId } = subject()
    return { moduleName: `${module.value}${taskId ?? ''}${object.code}`, type, objectId: object.id, contentId: contentId(), taskId }
  })

  const all = shallowRef<CheckItem[]>([])
  const pages = ref(1)
  const items = computed(() => isPaged ? all.value.slice(0, pages.value * perPage) : all.value)
  /** What the form starts with. Until it is here nothing can be entered, and so no draft be overwritten. */
  const record = shallowRef<Values>()

  const earlier = lostAnswer(records)

  function begin(held?: SheetDraft) {
    earlier.takeOver(held)
    all.value = toCheckItems(fields.value!)
    pages.value = pagesFor(all.value, held)
    record.value = toValues(all.value, held)
  }

  watch(() => Boolean(fields.value && (needs?.()?.isLoaded ?? true)), isHere => isHere && !record.value && begin(draft.find()), { immediate: true })
  // After a refusal there may be further items.
  watch(fields, (asked, before) => {
    if (before)
      all.value = toCheckItems(asked!)
  })

  /** What somebody begins with a tap may not be among the sheet's values yet: a photo on its way, parts that are being chosen. */
  let isTouched = false
  const touch = () => { isTouched = true }
  /** Whoever has sent the sheet has looked by themselves, and whoever has left it is told when they come again. */
  let isTooLate = false
  onUnload(() => { isTooLate = true })

  /** The draft may have arrived when it was sent: then the next sheet begins. What somebody has begun meanwhile is that one. */
  async function lookBack(entered: () => Values) {
    const held = draft.find()
    const arrived = held && await earlier.news(held)
    if (!arrived || isTooLate)
      return
    earlier.marks.toldOf = arrived.id
    if (!isTouched && isRecorded(toDraft(items.value, entered()), arrived)) {
      draft.put()
      record.value = undefined
      await nextTick()
      begin()
    }
    showFormError('上次的检查单已提交')
  }

  const failed = computed(() => isWithoutItems.value || needs?.()?.failed || false)

  function load() {
    if (isWithoutItems.value)
      loadItems()
    if (needs?.()?.failed)
      needs()!.load()
  }

  const drawPages = (count: number) => { pages.value = Math.max(pages.value, Math.min(count, Math.ceil(all.value.length / perPage))) }
  /** A page comes with every 600 pixels, or where the sheet ends before. */
  const onScroll = (top: number) => drawPages(Math.floor(top / 600) + 1)
  const onEnd = () => drawPages(pages.value + 1)

  /** Also what has not been drawn yet may be missing: it is drawn to be found. */
  function check(values: Values) {
    const problem = firstProblem(values, [], all.value)
    if (problem)
      drawPages(Math.floor(all.value.findIndex(({ name }) => name === problem.name) / perPage) + 1)
    return problem
  }

  const hold = (values: Values) => draft.put({ ...toDraft(items.value, values), ...earlier.marks })

  async function keep(values: Values) {
    if (!hold(values))
      throw new Explained('暂存失败，本机存储空间不足')
    await showSuccess('暂存成功')
  }

  let isSent = false
  // Whoever comes back to a sheet that has been sent is done here, and shall not send it again.
  onShow(() => isSent && goBack())

  /**
   * The sheet lies on the phone until its answer takes it away: whoever closes the app before finds it again, and learns
   * whether it has arrived.
   */
  async function submit(values: Values, form: { draftValues: () => Values, set: (changes: Values) => void }) {
    const page = thisPage()
    const draftValues = form.draftValues()
    isTooLate = true
    if (await getNetworkType().catch(() => 'unknown') === 'none')
      throw new Explained('当前没有网络，请先点“暂存”保留检查单，联网后再提交')

    const arrived = await earlier.instead(toDraft(items.value, draftValues))
    const before = draft.find()
    hold(draftValues)

    // The form and the draft learn at once what has gone up: a second attempt does not send it again.
    const { files, failure } = await sendKeptFiles(values)
    const texts = Object.fromEntries(Object.entries(files).map(([name, list]) => [name, JSON.stringify(list)]))
    form.set(texts)
    if (!failure)
      earlier.sent()
    hold({ ...draftValues, ...texts })
    if (failure)
      throw failure

    const sent = { ...values, ...texts }
    /** What was refused leaves the phone as it was. */
    function unsent(reason: any): never {
      if (reason?.success === false) {
        earlier.refused()
        draft.put(before && withFiles({ ...before, toldOf: earlier.marks.toldOf }, sent))
      }
      throw reason
    }
    await save({ ...toRecord(sent, items.value), id: '', ...resultFlags(items.value) }, {
      kind,
      add: async record => arrived ? { success: true, data: arrived } : add(record).catch(unsent),
      done: arrived && '已提交',
      then() {
        isSent = true
        draft.put()
        IsEditBack('inspection_task')
        if (page.isOnTop())
          saved()
      },
    })
  }

  return proxyRefs({ all, items, record, failed, load, touch, lookBack, onScroll, onEnd, check, keep, submit })
}

export type CheckSheet = ReturnType<typeof useCheckSheet>
