import { onShow } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref, shallowRef, watch } from 'vue'
import { drafts } from '@/app/drafts'
import { sendKeptFiles } from '@/app/files'
import { getLocationAddress } from '@/app/photos'
import { useFieldsForm } from '@/behaviors/useFieldsForm'
import { removeStored } from '@/host/fileStore'
import { showSuccess } from '@/state/messages'
import { goBack, thisPage } from '@/state/navigation'
import type { CheckItem } from '@/types/common'
import { resultFlags, toCheckItems } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { firstProblem } from '@/utils/validate'
import { keptPaths, pagesFor, perPage, toDraft, withFiles } from './sheet'
import type { SheetDraft } from './sheet'
import { Explained } from '@/utils/explained'

interface Options {
  draftsKey: Parameters<typeof drafts>[0]
  /** Whose items are asked; nothing as long as that is unknown. */
  contentId: () => number | undefined
  /** Tells the draft from those of other sheets with the same content. */
  subject: () => string
  /** What else the sheet stands on, if anything: see `useRecord`. */
  needs?: () => { isLoaded: boolean, failed: boolean, load: () => unknown } | undefined
  /** The items come a page at a time, and only those that have come are recorded. */
  isPaged?: boolean
  /** Asks where the phone is even if there are no photos to write it on. */
  alwaysLocates?: boolean
  /** Sends the record, and hands the answer to `then`. */
  save: (record: Values, items: CheckItem[], then: (answer: { success?: boolean }) => void) => Promise<unknown>
  /** Opens what follows. */
  saved: () => void
}

/**
 * A sheet that somebody fills at a machine, and the draft of it that stays on the phone. Photos that were taken without
 * a network go up before the record does.
 */
export function useCheckSheet({ draftsKey, contentId, subject, needs, isPaged, alwaysLocates, save, saved }: Options) {
  const module = computed(() => contentId() ? `INSPECTION_CONTENT_ITEM_${contentId()}` : '')
  const { fields, failed: isWithoutItems, load: loadItems } = useFieldsForm(module)
  const store = drafts<SheetDraft>(draftsKey)
  const draftName = () => module.value + subject()

  const all = shallowRef<CheckItem[]>([])
  const pages = ref(1)
  const items = computed(() => isPaged ? all.value.slice(0, pages.value * perPage) : all.value)
  /** What the form starts with. Until it is here nothing can be entered, and so no draft be overwritten. */
  const record = shallowRef<Values>()

  watch(() => Boolean(fields.value && (needs?.()?.isLoaded ?? true)), (isHere) => {
    if (!isHere || record.value)
      return
    const draft = store.find(draftName())
    all.value = toCheckItems(fields.value!)
    pages.value = pagesFor(all.value, draft)
    record.value = { ...draft?.fieldValue, fieldValueList: draft?.fieldValueList, goods_list: draft?.goodsList }
  }, { immediate: true })

  const failed = computed(() => isWithoutItems.value || Boolean(needs?.()?.failed))

  function load() {
    if (isWithoutItems.value)
      loadItems()
    if (needs?.()?.failed)
      needs()!.load()
  }

  /** A page comes with every 600 pixels, or where the sheet ends before. */
  function onScroll(top: number) {
    pages.value = Math.max(pages.value, Math.min(Math.floor(top / 600) + 1, Math.ceil(all.value.length / perPage)))
  }
  const onEnd = () => onScroll(pages.value * 600)

  /** Also what has not been drawn yet may be missing. */
  const check = (values: Values, intent?: string) => intent === 'draft' ? undefined : firstProblem(values, [], all.value)

  /** Puts another draft, or none, in the place of the last one. Files go with the last draft that named them. */
  function replaceDraft(draft?: SheetDraft, copies: string[] = []) {
    const before = new Set([...copies, ...keptPaths(store.find(draftName())?.fieldValue)])
    if (draft)
      store.keep(draftName(), draft)
    else
      store.drop(draftName())
    keptPaths(draft?.fieldValue).forEach(path => before.delete(path))
    before.forEach(path => removeStored(path).catch(reason => console.log('未能删除本机文件', reason)))
  }

  async function keep(values: Values) {
    try {
      replaceDraft(toDraft(items.value, values))
    }
    catch (reason) {
      console.log('未能暂存', reason)
      throw new Explained('暂存失败，本机存储空间不足')
    }
    await showSuccess('暂存成功')
  }

  /** The form and the draft learn at once what has gone up: a second attempt does not send it again. */
  async function sendFiles(values: Values, set: (changes: Values) => void) {
    const hasKept = keptPaths(values).length > 0
    const locating = alwaysLocates || hasKept ? getLocationAddress() : ''
    // Between machines a position takes its time: nobody waits for one that is written nowhere.
    const address = hasKept ? await locating : ''
    const { files, copies, failure } = await sendKeptFiles(values, address)
    const texts = Object.fromEntries(Object.entries(files).map(([name, list]) => [name, JSON.stringify(list)]))
    const sent = { ...values, ...texts }
    set(texts)
    const draft = store.find(draftName())
    replaceDraft(draft && withFiles(draft, sent), copies)
    if (failure)
      throw failure
    return sent
  }

  let isSent = false
  // Whoever comes back to a sheet that has been sent is done here, and shall not send it again.
  onShow(() => isSent && goBack())

  /** `set` puts values into the form. */
  async function submit(values: Values, set: (changes: Values) => void) {
    const page = thisPage()
    const sent = await sendFiles(values, set)
    await save({ ...sent, id: '', ...resultFlags(items.value) }, items.value, ({ success }) => {
      if (!success)
        return
      isSent = true
      replaceDraft()
      if (page.isOnTop())
        saved()
    })
  }

  return proxyRefs({ items, record, failed, load, onScroll, onEnd, check, keep, submit })
}

export type CheckSheet = ReturnType<typeof useCheckSheet>
