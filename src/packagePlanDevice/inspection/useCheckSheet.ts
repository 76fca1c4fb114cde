import { onShow, onUnload } from '@dcloudio/uni-app'
import { computed, nextTick, onScopeDispose, proxyRefs, ref, shallowRef, watch } from 'vue'
import type { DraftsKey } from '@/app/drafts'
import { uploadStoredFiles } from '@/app/files'
import type { addOrEditForPage } from '@/behaviors/recordFlows'
import { useFieldsForm } from '@/behaviors/useFieldsForm'
import type { Failure } from '@/behaviors/useAsyncData'
import { getEditCount } from '@/components/extField/useExtensionFields'
import { getNetworkType } from '@/host/network'
import { IsEditBack } from '@/state/changes'
import { showError, showFormError, showSuccess } from '@/state/messages'
import { goBack, thisPage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import { isSending } from '@/state/pendingActions'
import type { CheckItem } from '@/types/common'
import type { CheckedTarget, InspectionRecord, MaintenanceType } from '@/types/inspection'
import { UserError } from '@/utils/userError'
import { hasOptions, toCheckItems, toResultParams } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import type { ResponseEnvelope } from '@/utils/request'
import { getFirstProblem } from '@/utils/validate'
import { createSubmissionCheck } from './submissionCheck'
import { getLostLabels, getPageCount, itemsPerPage, pickValues, toDraft, toValues, updateFiles } from './sheet'
import type { SheetDraft } from './sheet'
import { useSheetDraft } from './useSheetDraft'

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
  loadRecords: (since: string) => Promise<ResponseEnvelope<InspectionRecord[]>>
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
export function useCheckSheet({ draftsKey, contentId, subject, dependency, isPaged, kind, loadRecords, add, toRecord, save, onSaved }: Options) {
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

  const submissionCheck = createSubmissionCheck(loadRecords)
  let isSent = false

  /** Shows which items have lost their values. Otherwise, optional ones would be submitted as normal. */
  function reportLostValues(previous: Values, current: Values) {
    const labels = getLostLabels(allItems.value, previous, current)
    if (labels.length)
      showError(`检查项已更新，请重新填写：${labels.join('、')}`)
  }

  function startSheet(storedDraft?: SheetDraft) {
    submissionCheck.restore(storedDraft)
    allItems.value = toCheckItems(fields.value!)
    pages.value = getPageCount(allItems.value, storedDraft)
    record.value = toValues(allItems.value, storedDraft)
  }

  watch(() => Boolean(fields.value && (dependency?.()?.isLoaded ?? true)), isReady => isReady && !record.value && startSheet(draft.find()), { immediate: true })

  /** The latest fields. They don't change while the sheet is being submitted, or after that. */
  const formFields = computed<typeof fields.value>(previous => previous && (isSent || isSending(getContext())) ? previous : fields.value)

  /** Applies `formFields` to the open form, because the enterprise may have changed them in the meantime. */
  function updateItems(form: SheetForm) {
    const entered = toDraft(items.value, form.draftValues())
    allItems.value = toCheckItems(fields.value!)
    // New items may have moved rendered ones to a later page. Render it, too, otherwise they would lose their values.
    pages.value = Math.max(pages.value, getPageCount(allItems.value, entered))
    const values = toValues(allItems.value, entered)
    const changedItems = allItems.value.filter(item => entered.fieldValueList.some(({ name, type }) => name === item.name && (type !== item.type || hasOptions(item))))
    const changedValues = pickValues(changedItems, values)
    form.set(changedValues)
    // Items with a new type start again with the value and the result from the record.
    record.value = { ...record.value, ...changedValues, fieldValueList: entered.fieldValueList }
    reportLostValues(entered.fieldValue, values)
  }

  /**
   * Whether the user has tapped the form. What a tap has started, such as a photo that is still loading, may not be in
   * the form values yet.
   */
  let hasTapped = false
  const markTapped = () => { hasTapped = true }
  /**
   * Set when the user submits or leaves the sheet. `checkEarlierSubmission` then does nothing, because `submit` or the
   * next visit does the same check.
   */
  let skipsEarlierCheck = false
  onUnload(() => { skipsEarlierCheck = true })

  /**
   * If the draft was already submitted, notifies the user and clears the form for the next sheet, unless the user has
   * edited it in the meantime. Otherwise, shows which values of the draft are lost.
   */
  async function checkEarlierSubmission() {
    const storedDraft = draft.find()
    if (!storedDraft)
      return
    const editsBefore = getEditCount()
    const submitted = await submissionCheck.findUnreported(storedDraft)
    if (skipsEarlierCheck)
      return
    const isEdited = hasTapped || editsBefore !== getEditCount()
    if (!submitted || isEdited)
      reportLostValues(storedDraft.fieldValue, record.value!)
    if (!submitted)
      return
    submissionCheck.state.toldOf = submitted.id
    if (!isEdited) {
      draft.remove()
      record.value = undefined
      await nextTick()
      startSheet()
    }
    showFormError('上次的检查单已提交')
  }

  const failed = computed(() => itemsFailed.value || dependency?.()?.failed || false)

  function load() {
    if (itemsFailed.value)
      loadItems()
    if (dependency?.()?.failed)
      dependency()!.load()
  }

  const renderPages = (count: number) => { pages.value = Math.max(pages.value, Math.min(count, Math.ceil(allItems.value.length / itemsPerPage))) }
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

  const storeDraft = (values: Values) => draft.save({ ...toDraft(items.value, values), ...submissionCheck.state })

  async function saveDraft(values: Values) {
    if (!storeDraft(values))
      throw new UserError('暂存失败，本机存储空间不足')
    await showSuccess('暂存成功')
  }

  // If the user navigates back to a submitted sheet, closes it, so that it isn't submitted again.
  onShow(() => isSent && goBack())

  const formClosed = new Promise<void>(onScopeDispose)

  /**
   * Submits the sheet. It stays on the phone as a draft until the response arrives. If the app closes before, the user
   * finds it again, and is notified if it was submitted.
   */
  async function submit(values: Values, form: SheetForm) {
    const page = thisPage()
    // While photos are uploaded, the page may still scroll and render more items.
    const submittedItems = items.value
    const draftValues = form.draftValues()
    skipsEarlierCheck = true
    if (await getNetworkType().catch(() => 'unknown') === 'none')
      throw new UserError('当前没有网络，请先点“暂存”保留检查单，联网后再提交')

    const previousDraft = draft.find()
    // Before the requests, so that the sheet and its photos aren't lost if the user leaves the page.
    const isStored = storeDraft(draftValues)
    const submitted = await submissionCheck.findExisting(toDraft(submittedItems, draftValues))

    // Stores the uploaded files in the form and in the draft, so that the next attempt doesn't upload them again.
    const uploads = await Promise.race([uploadStoredFiles(values, { formClosed }), formClosed])
    // In WeChat, the user can leave during a long upload.
    if (!uploads || !page.isOnTop())
      throw new UserError(`已离开页面，检查单未提交${isStored ? '，已暂存在本机' : ''}`)
    const { files, error } = uploads
    const uploadedFiles = Object.fromEntries(Object.entries(files).map(([name, list]) => [name, JSON.stringify(list)]))
    form.set(uploadedFiles)
    if (!error)
      submissionCheck.markSent()
    storeDraft({ ...draftValues, ...uploadedFiles })
    if (error)
      throw error

    const sent = { ...values, ...uploadedFiles }
    /** If the backend has rejected the record, restores the previous draft, unless the user has left the form. */
    function handleRejection(reason: any): never {
      if (reason?.success === false && page.isOnTop()) {
        submissionCheck.markRejected()
        previousDraft ? draft.save(updateFiles({ ...previousDraft, toldOf: submissionCheck.state.toldOf }, sent)) : draft.remove()
      }
      throw reason
    }
    await save({ ...toRecord(sent, submittedItems), id: '', ...toResultParams(submittedItems) }, {
      kind,
      add: async record => submitted ? { success: true, data: submitted } : add(record).catch(handleRejection),
      successMessage: submitted && '已提交',
      then() {
        isSent = true
        draft.remove()
        IsEditBack('inspection_task')
        if (page.isOnTop())
          onSaved()
      },
    })
  }

  return proxyRefs({ formFields, items, record, failed, load, markTapped, checkEarlierSubmission, onScroll, onEnd, check, saveDraft, submit, updateItems })
}

export type CheckSheet = ReturnType<typeof useCheckSheet>
