import { onLoad, onUnload } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { showFormError } from '@/state/messages'
import { getContext } from '@/state/pageStack'
import { goBack } from '@/state/navigation'
import { debounce } from '@/utils/timing'
import { useOpener } from './selectorChannel'
import type { Row, SelectorOptions, Source, Start } from './selectorTypes'
import { toKey, useChoice } from './useChoice'
import { usePagedList } from './usePagedList'
import type { PageNumber } from './usePagedList'

const wait = 500

/** An opener sends its start state at once; this leaves a slow phone time to open the page. */
const longestWait = 3000

const withoutEmpty = (params: Row) => Object.fromEntries(Object.entries(params).filter(([, value]) => value))

const textsOf = (texts: Start['valueStr'], isJoined?: boolean) => Array.isArray(texts) ? texts : !texts ? [] : isJoined ? texts.split(',') : [texts]

/** Turns one answer into the page that the list asked for. */
function toPage<R>({ kind, rowsOf = data => data ?? [] }: Source<R>, start: Start, { data, count }: { data: any, count?: number }, { pageNo, pageSize }: PageNumber) {
  const rows = rowsOf(data, start)
  if (kind === 'paged')
    return { data: rows, count: count ?? rows.length }
  if (kind === 'oneShot')
    return { data: rows, count: rows.length }
  return { data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), count: rows.length }
}

/**
 * The page on which another one lets choose records. It waits for the start state, lists, searches, holds the
 * choice over all searches and answers it.
 */
export function useSelector<R extends Row>(options: SelectorOptions<R>) {
  const {
    startEvent = 'channelValue',
    isMulti: decide = start => Boolean(start.isMulti),
    chosen = start => start.value,
    held = start => start.resultItems,
    params = (_, keyword, page) => ({ keyword, ...page }),
    keyOf: readKey = row => row.id,
    single = row => ({ value: row.id, valueStr: options.textOf(row), item: row }),
    firstLoad = 'refresh',
    pageSize = 10,
  } = options
  const opener = useOpener()

  const start = shallowRef<Start>({})
  const isStarted = ref(false)
  const isMulti = ref(false)
  const searchText = ref('')

  const keyOf = (row: R) => toKey(readKey(row, start.value))
  const { result, begin: beginChoice, toggle, choice } = useChoice(keyOf, options.textOf)

  /** Further pages of a "kept" list are cut from the answer to its first one. */
  let answered: ReturnType<Source<R>['find']>

  const { rows, finish, failed, pulled, search: refresh, refresh: loadNow, next, pull } = usePagedList<R>({
    pageSize,
    pause: options.pause,
    async fetch(page) {
      const state = start.value
      const source = options.source(state)
      if (!source)
        return new Promise(() => {})
      if (source.kind !== 'kept' || page.pageNo === 1)
        answered = source.find({ ...withoutEmpty(params(state, searchText.value, page)), ...source.extra?.(state, searchText.value) })
      return toPage(source, state, await answered, page)
    },
  })

  function onSearch(text: string) {
    searchText.value = text
    options.searched?.()
    refresh()
  }
  // What the keyboard's search key has asked for already is not asked again.
  const onChange = debounce((text: string) => text === searchText.value || onSearch(text), wait)

  const firstLoads = { refresh, search: () => setTimeout(refresh, wait), now: loadNow }

  function begin(given: Start | undefined) {
    start.value = given ?? {}
    isStarted.value = true
    isMulti.value = decide(start.value)
    options.started?.(start.value)
    if (isMulti.value)
      beginChoice(chosen(start.value), textsOf(start.value.valueStr, options.splitsTexts), held(start.value))
    firstLoads[firstLoad]()
  }

  let isLeft = false
  onUnload(() => { isLeft = true })

  onLoad(() => {
    opener.on(startEvent, begin)
    const page = getContext()
    // Nobody waits for a page that was reloaded, or that the browser went forward to.
    setTimeout(() => {
      if (isStarted.value || getContext() !== page)
        return
      showFormError('没有等待选择的页面，请重新打开')
      goBack()
    }, opener.hasOpener() ? longestWait : 0)
  })

  /** Answers once: a second tap, or one right before the way back, would close the opener as well. */
  function answer(payload: Row) {
    if (isLeft)
      return
    isLeft = true
    opener.emit('changeBack', payload)
    goBack()
  }

  const pick = options.onPick ?? ((row: R) => answer(single(row)))
  const singleToggle = options.pickWait ? debounce(pick, options.pickWait) : pick

  const isLocked = (row: R) => options.isLocked?.(row, start.value) ?? false

  function onTap(row: R) {
    if (isLocked(row))
      return
    if (isMulti.value)
      toggle(row, options.dropOnUntick)
    else
      singleToggle(row)
  }

  let isSaving = false

  async function onSubmit() {
    if (isSaving)
      return
    if (options.emptyText !== undefined && !result.value.length)
      return options.emptyText && showFormError(options.emptyText)
    const saving = options.save?.(choice(), start.value)
    if (!saving)
      return answer(options.multi(choice(), start.value, [...rows]))
    isSaving = true
    await saving.catch(reason => console.log('未能保存选择', reason))
    isSaving = false
  }

  return proxyRefs({
    start,
    isStarted,
    isMulti,
    searchText,
    rows,
    finish,
    failed,
    pulled,
    count: computed(() => result.value.length),
    isChosen: (row: R) => isMulti.value && result.value.includes(keyOf(row)),
    isLocked,
    isHidden: (row: R) => Number(row.del) === 1 && !start.value.isInDel,
    onTap,
    onSubmit,
    onCancel: () => goBack(),
    onSearch,
    onChange,
    onRefresh: refresh,
    /** The next page, or the one that failed. */
    next: () => isStarted.value && next(),
    pull: () => isStarted.value && pull(),
    answer,
    opener,
  })
}

export type Selector<R extends Row = any> = ReturnType<typeof useSelector<R>>
