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
  /** Id of the list of items to check. Undefined until known. */
  contentId: () => number | undefined
  /** Device or product to check, and its task. Identifies the draft. */
  subject: () => { object: CheckedObject, type: MaintenanceType, taskId?: number }
  /** Further data that has to be loaded before the form opens (see `useRecord`). Default: none. */
  needs?: () => { isLoaded: boolean, failed: Failure, load: () => unknown } | undefined
  /**
   * Renders the items page by page while the user scrolls. Only rendered items are submitted. Default: renders all
   * items.
   */
  isPaged?: boolean
  kind: 'inspection_record' | 'point_inspection_record'
  /**
   * Loads the existing records for the same object and task, to find a submitted sheet whose response got lost. The
   * latest ones are enough.
   */
  records: () => Promise<ResponseEnvelope<InspectionRecord[]>>
  add: (record: Values) => Promise<ResponseEnvelope<any>>
  /** Converts form values to request parameters. */
  toRecord: (values: Values, items: CheckItem[]) => Values
  save: typeof addOrEditForPage
  /** Opens the next page after the sheet was submitted. */
  saved: () => void
}

/**
 * State of a page with a check sheet. Stores a draft on the phone. Photos that were taken offline are uploaded when the
 * user submits the sheet.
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
  /** Initial values of the form. The form only opens when they are set, so that the user can't overwrite a draft. */
  const record = shallowRef<Values>()

  const earlier = lostAnswer(records)

  function begin(held?: SheetDraft) {
    earlier.takeOver(held)
    all.value = toCheckItems(fields.value!)
    pages.value = pagesFor(all.value, held)
    record.value = toValues(all.value, held)
  }

  watch(() => Boolean(fields.value && (needs?.()?.isLoaded ?? true)), isHere => isHere && !record.value && begin(draft.find()), { immediate: true })
  // After a rejected request, the fields are loaded again and there may be new ones.
  watch(fields, (asked, before) => {
    if (before)
      all.value = toCheckItems(asked!)
  })

  /**
   * Whether the user has tapped the form. What a tap has started, such as a photo that is still loading, may not be in
   * the form values yet.
   */
  let isTouched = false
  const touch = () => { isTouched = true }
  /**
   * Set when the user submits or leaves the sheet. `lookBack` then does nothing, because `submit` or the next visit
   * does the same check.
   */
  let isTooLate = false
  onUnload(() => { isTooLate = true })

  /**
   * Notifies the user if the draft was already submitted, and clears the form for the next sheet. If the user has
   * edited the form in the meantime, it stays as it is.
   */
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
  /** Renders another page every 600 px. If the rendered items are shorter than that, `onEnd` renders the next page. */
  const onScroll = (top: number) => drawPages(Math.floor(top / 600) + 1)
  const onEnd = () => drawPages(pages.value + 1)

  /** Also checks the items that aren't rendered yet, and renders the invalid one so that the form can scroll to it. */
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
  // If the user navigates back to a submitted sheet, closes it, so that it isn't submitted again.
  onShow(() => isSent && goBack())

  /**
   * Submits the sheet. It stays on the phone as a draft until the response arrives. If the app closes before, the user
   * finds it again, and is notified if it was submitted.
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

    // Stores the uploaded files in the form and in the draft, so that the next attempt doesn't upload them again.
    const { files, failure } = await sendKeptFiles(values)
    const texts = Object.fromEntries(Object.entries(files).map(([name, list]) => [name, JSON.stringify(list)]))
    form.set(texts)
    if (!failure)
      earlier.sent()
    hold({ ...draftValues, ...texts })
    if (failure)
      throw failure

    const sent = { ...values, ...texts }
    /** If the backend has rejected the record, restores the previous draft. */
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
