import { onShow } from '@dcloudio/uni-app'
import { computed, onScopeDispose, proxyRefs, ref, shallowRef, watch } from 'vue'
import type { DraftsKey } from '@/app/drafts'
import { uploadStoredFiles } from '@/app/files'
import type { addOrEditForPage } from '@/behaviors/recordFlows'
import { useFieldsForm } from '@/behaviors/useFieldsForm'
import type { Failure } from '@/behaviors/useAsyncData'
import { getNetworkType } from '@/host/network'
import { IsEditBack } from '@/state/changes'
import { showError, showSuccess } from '@/state/messages'
import { goBack, thisPage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import { isSending } from '@/state/pendingActions'
import type { CheckItem } from '@/types/common'
import type { CheckedTarget, MaintenanceType } from '@/types/inspection'
import { formatChinaTime, getBackendNow } from '@/utils/backendTime'
import { UserError } from '@/utils/userError'
import { toCheckItems, toResultParams } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import type { ResponseEnvelope } from '@/utils/request'
import { getFirstProblem } from '@/utils/validate'
import { getLostLabels, getPageCount, itemsPerPage, toDraft, toValues } from './sheet'
import type { SheetDraft } from './sheet'
import { findSubmissionTime, requestConfirmation } from './submissionCheck'
import type { LoadRecords } from './submissionCheck'
import { useSheetDraft } from './useSheetDraft'

/** In ms. `getBackendNow` is an estimate and may be ahead of the backend's clock. */
const clockTolerance = 2 * 60_000

interface Options {
  draftsKey: DraftsKey
  /** ID of the check sheet. Undefined until known. */
  contentId: () => number | undefined
  /** Device or product to check, and its task. Identifies the draft. */
  subject: () => { target: CheckedTarget, type: MaintenanceType, taskId?: number }
  /** Further data that has to be loaded before the form opens (see `useRecord`). Default: none. */
  dependency?: () => { isLoaded: boolean, failed: Failure, load: () => unknown } | undefined
  /**
   * Renders the items page by page while the user scrolls. Only rendered items are submitted. Default: renders all
   * items.
   */
  isPaged?: boolean
  kind: 'inspection_record' | 'point_inspection_record'
  /**
   * Loads the existing records of the same device or product in the same task or plan, to find a submitted sheet whose
   * response got lost. Records from before `since` aren't needed.
   */
  loadRecords: LoadRecords
  add: (record: Values) => Promise<ResponseEnvelope<any>>
  /** Converts form values to request parameters. */
  toRecord: (values: Values, items: CheckItem[]) => Values
  save: typeof addOrEditForPage
  /** Opens the next page after the sheet was submitted. */
  onSaved: () => void
}

interface SheetForm {
  draftValues: () => Values
  set: (changes: Values) => void
}

/**
 * State of a page with a check sheet. Stores a draft on the phone. Photos that were taken offline are uploaded when the
 * user submits the sheet.
 */
export function useCheckSheet(
  { draftsKey, contentId, subject, dependency, isPaged, kind, loadRecords, add, toRecord, save, onSaved }: Options,
) {
  const module = computed(() => contentId() ? `INSPECTION_CONTENT_ITEM_${contentId()}` : '')
  const { fields, failed: itemsFailed, load: loadItems } = useFieldsForm(module)

  const draft = useSheetDraft(draftsKey, () => {
    const { target, type, taskId } = subject()
    return { moduleName: `${module.value}${taskId ?? ''}${target.code}`, type, objectId: target.id, contentId: contentId(), taskId }
  })

  const allItems = shallowRef<CheckItem[]>([])
  const pages = ref(1)
  const items = computed(() => isPaged ? allItems.value.slice(0, pages.value * itemsPerPage) : allItems.value)
  /** Initial values of the form. The form only opens when they are set, so that the user can't overwrite a draft. */
  const record = shallowRef<Values>()

  /** Copy of the draft's `unansweredSince`, because the draft may not fit into the storage. */
  let unansweredSince: string | undefined
  let isSent = false

  /** Sets the items and their values. Shows which values are lost, so that the user doesn't overlook them. */
  function fillIn(entered?: SheetDraft) {
    allItems.value = toCheckItems(fields.value!)
    pages.value = getPageCount(allItems.value, entered)
    record.value = toValues(allItems.value, entered)
    const lostLabels = entered ? getLostLabels(allItems.value, entered, record.value) : []
    if (lostLabels.length)
      showError(`检查项已更新，请重新填写：${lostLabels.join('、')}`)
  }

  let isClosed = false
  onScopeDispose(() => { isClosed = true })
  const formClosed = new Promise<void>(onScopeDispose)

  /**
   * Opens the form with the draft. If its submission got no response, asks first, because this may be the next check.
   * The draft stays until the user saves or submits a new sheet.
   */
  async function openForm() {
    unansweredSince = draft.find()?.unansweredSince
    const submittedAt = await findSubmissionTime(loadRecords, unansweredSince).catch(() => '')
    const isNew = unansweredSince
      && !isClosed
      && await requestConfirmation(submittedAt, '要填写新的吗?', '填写新的', '继续填写').then(() => true, () => false)
    if (isNew)
      unansweredSince = undefined
    if (!isClosed)
      fillIn(isNew ? undefined : draft.find())
  }

  watch(() => Boolean(fields.value && (dependency?.()?.isLoaded ?? true)), isReady => isReady && openForm())

  /** The latest fields. They don't change while the sheet is being submitted, or after that. */
  const formFields = computed<typeof fields.value>(previous => previous && (isSent || isSending(getContext())) ? previous : fields.value)

  /** Applies `formFields` to the open form, because the enterprise may have changed them in the meantime. */
  function updateItems(form: SheetForm) {
    const entered = toDraft(items.value, form.draftValues())
    fillIn(entered)
    const changes = Object.entries(record.value!)
      .filter(([name, value]) => name in entered.fieldValue && value !== entered.fieldValue[name])
    form.set(Object.fromEntries(changes))
  }

  const failed = computed(() => itemsFailed.value || dependency?.()?.failed || false)

  function load() {
    if (itemsFailed.value)
      loadItems()
    if (dependency?.()?.failed)
      dependency()!.load()
  }

  const renderPages = (count: number) => {
    pages.value = Math.max(pages.value, Math.min(count, Math.ceil(allItems.value.length / itemsPerPage)))
  }
  /** Renders another page every 600 px. If the rendered items are shorter than that, `onEnd` renders the next page. */
  const onScroll = (top: number) => renderPages(Math.floor(top / 600) + 1)
  const onEnd = () => renderPages(pages.value + 1)

  /** Also checks the items that aren't rendered yet, and renders the invalid one so that the form can scroll to it. */
  function check(values: Values) {
    const problem = getFirstProblem(values, [], allItems.value)
    if (problem)
      renderPages(Math.floor(allItems.value.findIndex(({ name }) => name === problem.name) / itemsPerPage) + 1)
    return problem
  }

  const storeDraft = (values: Values) => draft.save({ ...toDraft(items.value, values), unansweredSince })

  async function saveDraft(values: Values) {
    if (!storeDraft(values))
      throw new UserError('暂存失败，本机存储空间不足')
    await showSuccess('暂存成功')
  }

  // If the user navigates back to a submitted sheet, closes it, so that it isn't submitted again.
  onShow(() => isSent && goBack())

  async function submit(values: Values, form: SheetForm) {
    const page = thisPage()
    // While photos are uploaded, the page may still scroll and render more items.
    const submittedItems = items.value
    const draftValues = form.draftValues()
    if (await getNetworkType().catch(() => 'unknown') === 'none')
      throw new UserError('当前没有网络，请先点“暂存”保留检查单，联网后再提交')

    // Stores a draft before the first request, so that nothing is lost if the app closes or the user leaves the page.
    const previousDraft = draft.find()
    // After "填写新的", the stored draft is still that of the previous check.
    const isSameCheck = previousDraft?.unansweredSince === unansweredSince
    const isStored = storeDraft(draftValues)
    const submittedAt = await findSubmissionTime(loadRecords, unansweredSince)
    if (submittedAt !== undefined && page.isOnTop()) {
      await requestConfirmation(submittedAt, '要再提交一份吗?', '再提交一份', '不用')
      unansweredSince = submittedAt || unansweredSince
    }

    const uploads = await Promise.race([uploadStoredFiles(values, { formClosed }), formClosed])
    // In WeChat, the user can leave during a long upload.
    if (!uploads || !page.isOnTop())
      throw new UserError(`已离开页面，检查单未提交${isStored ? '，已暂存在本机' : ''}`)
    // Stores the uploaded files in the form and in the draft, so that the next attempt doesn't upload them again.
    const uploadedFiles = Object.fromEntries(Object.entries(uploads.files).map(([name, list]) => [name, JSON.stringify(list)]))
    form.set(uploadedFiles)
    const storeUploaded = () => storeDraft({ ...draftValues, ...uploadedFiles })
    if (uploads.error) {
      storeUploaded()
      throw uploads.error
    }

    const previousSince = unansweredSince
    unansweredSince ??= formatChinaTime(getBackendNow() - clockTolerance)
    storeUploaded()
    const newRecord = { ...toRecord({ ...values, ...uploadedFiles }, submittedItems), id: '', ...toResultParams(submittedItems) }
    const addRecord = (record: Values) => add(record).catch((reason) => {
      // If the form is still open, only keeps a draft if there was one before. Otherwise, the next check would start
      // with the rejected values.
      if (reason?.success === false && page.isOnTop()) {
        unansweredSince = previousSince
        if (!previousDraft)
          draft.remove()
        else
          isSameCheck ? storeUploaded() : draft.save(previousDraft)
      }
      throw reason
    })
    await save(newRecord, {
      kind,
      add: addRecord,
      then() {
        isSent = true
        draft.remove()
        IsEditBack('inspection_task')
        if (page.isOnTop())
          onSaved()
      },
    })
  }

  return proxyRefs({ formFields, items, record, failed, load, onScroll, onEnd, check, saveDraft, submit, updateItems })
}

export type CheckSheet = ReturnType<typeof useCheckSheet>
