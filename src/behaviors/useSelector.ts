import { onLoad } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref, shallowReactive, shallowRef } from 'vue'
import { showFormError } from '@/state/messages'
import { goBack } from '@/state/navigation'
import { debounce } from '@/utils/timing'
import { useOpener } from './selectorChannel'
import { usePagedList } from './usePagedList'
import type { PageNumber } from './usePagedList'

export type Key = number | string
type Row = Record<string, any>

/** What an opener says about its choice. Each page reads further keys of its own. */
export interface Start extends Row {
  value?: unknown
  valueStr?: string | string[] | null
  isMulti?: boolean
  /** Deleted rows are shown, too. */
  isInDel?: boolean
  resultItems?: unknown
}

/** One way to get rows. */
export interface Source<R> {
  find: (params: any) => Promise<{ data: any, count?: number }>
  /**
   * - "paged" answers page by page, up to its `count`,
   * - "whole" answers everything each time, of which 10 more rows are shown,
   * - "kept" does so once, and the rows follow without further requests,
   * - "oneShot" answers once.
   */
  kind: 'paged' | 'whole' | 'kept' | 'oneShot'
  /** Parameters that go out as they are, even when they are empty. */
  extra?: (start: Start, keyword: string) => Row
  /** The rows of the answer. */
  rowsOf?: (data: any, start: Start) => R[]
}

/** What several rows were chosen to, by position. `rows` lacks those that were never seen. */
export interface Choice<R> {
  value: Key[]
  valueStr: (string | undefined)[]
  rows: R[]
  pairs: { key: Key, valueStr: string }[]
  /** Every row that the opener gave or that was tapped, in that order. */
  seen: R[]
  /** The rows in the list just now. */
  loaded: R[]
}

export interface SelectorOptions<R> {
  startEvent?: string
  /** Runs for the start state before anything is asked for. */
  started?: (start: Start) => void
  /** Runs for each search before anything is asked for. */
  searched?: () => void
  /** Whether several rows may be chosen; what the opener says counts unless the page says otherwise. */
  isMulti?: (start: Start) => boolean
  /** The keys of the opener's choice and what it knows of them; `value` and `resultItems` unless the page says otherwise. */
  chosen?: (start: Start) => unknown
  held?: (start: Start) => unknown
  /** One text stands for the first key ("first") or for several, joined by "," ("split"). */
  startTexts?: 'first' | 'split'
  /** What is asked for. Nothing empty, 0 or false is sent. */
  params?: (start: Start, keyword: string, page: PageNumber) => Row
  /** The way to the rows; a page without one gives none and keeps waiting. */
  source: (start: Start) => Source<R> | undefined
  keyOf?: (row: R, start: Start) => Key
  /** A row that can be seen, but not chosen. */
  isLocked?: (row: R, start: Start) => boolean
  /** The text that is kept for a row among several. */
  textOf: (row: R) => string
  /** What a tap answers where one row is chosen: its key, text and record unless the page says otherwise. */
  single?: (row: R) => Row
  /** What "确定" answers. */
  multi: (choice: Choice<R>, start: Start) => Row
  /** Taking a row out of the choice forgets what the opener said about it. */
  dropOnUntick?: boolean
  /** In place of the answer and the way back. */
  onPick?: (row: R) => void
  /** What "确定" does with the choice of this opener instead of answering it. */
  onConfirm?: (start: Start) => ((choice: Choice<R>) => void) | undefined
  /** Nothing chosen is no answer: the page stays and says this, if anything. */
  emptyText?: string
  /** A tap is answered after this time, during which another one may take its place. */
  pickWait?: number
  pageSize?: number
  /** What the start state sets off: the usual refresh, one after the wait of a search, one at once, or nothing. */
  firstLoad?: 'refresh' | 'search' | 'now' | 'none'
}

const wait = 500

/** Keys come as texts, too, and long ones must not lose digits. */
const toKey = (value: unknown): Key => /^\d{1,15}$/.test(String(value)) ? Number(value) : value as Key

const withoutEmpty = (params: Row) => Object.fromEntries(Object.entries(params).filter(([, value]) => value))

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
    params = (_, keyword, page) => ({ keyword, ...page }),
    held = start => start.resultItems,
    keyOf: readKey = row => row.id as Key,
    single = row => ({ value: row.id, valueStr: options.textOf(row), item: row }),
    firstLoad = 'refresh',
    pageSize = 10,
  } = options
  const opener = useOpener()

  const start = shallowRef<Start>({})
  const isStarted = ref(false)
  const isMulti = ref(false)
  const searchText = ref('')
  const result = ref<Key[]>([])
  const pairs = shallowReactive<Choice<R>['pairs']>([])
  let seen: R[] = []
  let lastAnswer: { data: any, count?: number } | undefined

  const keyOf = (row: R) => toKey(readKey(row, start.value))

  const { rows, finish, failed, pulled, search: refresh, refresh: loadNow, next, pull: reload } = usePagedList<R>({
    pageSize,
    keyOf: row => options.source(start.value)?.kind === 'oneShot' ? undefined : keyOf(row),
    async fetch(page) {
      const state = start.value
      const source = options.source(state)
      if (!source)
        return new Promise(() => {})
      const asked = { ...withoutEmpty(params(state, searchText.value, page)), ...source.extra?.(state, searchText.value) }
      const answer = source.kind === 'kept' && page.pageNo > 1 ? lastAnswer! : await source.find(asked)
      lastAnswer = answer
      return toPage(source, state, answer, page)
    },
  })

  function onSearch(text: string) {
    searchText.value = text
    options.searched?.()
    refresh()
  }
  const onChange = debounce(onSearch, wait)
  const refreshLater = debounce(refresh, wait)

  function begin(given: Start) {
    const state = given ?? {}
    start.value = state
    isStarted.value = true
    isMulti.value = decide(state)
    options.started?.(state)
    searchText.value = ''
    if (isMulti.value) {
      const keys = chosen(state)
      result.value = (Array.isArray(keys) ? keys : keys ? [keys] : []).map(toKey)
      const { valueStr } = state
      const texts = Array.isArray(valueStr) ? valueStr : !valueStr ? [] : options.startTexts === 'split' ? valueStr.split(',') : [valueStr]
      pairs.splice(0, Infinity, ...texts.slice(0, result.value.length).map((text, at) => ({ key: result.value[at], valueStr: text })))
      const known = held(state)
      seen = Array.isArray(known) ? [...known] : []
    }
    if (firstLoad === 'search')
      refreshLater()
    else if (firstLoad === 'now')
      loadNow()
    else if (firstLoad === 'refresh')
      refresh()
  }

  onLoad(() => {
    opener.on(startEvent, begin)
    if (!opener.hasOpener()) {
      showFormError('没有等待选择的页面，请重新打开')
      goBack()
    }
  })

  const isLocked = (row: R) => options.isLocked?.(row, start.value) ?? false
  const isChosen = (row: R) => isMulti.value && result.value.includes(keyOf(row))

  function answer(payload: Row) {
    opener.emit('changeBack', payload)
    goBack()
  }

  function pick(row: R) {
    if (options.onPick)
      options.onPick(row)
    else
      answer(single(row))
  }
  const singleToggle = options.pickWait ? debounce(pick, options.pickWait) : pick

  function multiToggle(row: R) {
    const key = keyOf(row)
    pairs.push({ key, valueStr: options.textOf(row) })
    if (result.value.includes(key)) {
      result.value = result.value.filter(held => held !== key)
      if (options.dropOnUntick)
        seen = seen.filter(known => keyOf(known) !== key)
    }
    else {
      result.value = [...result.value, key]
      seen.push(row)
    }
  }

  const choice = (): Choice<R> => ({
    value: [...result.value],
    // The opener's own text comes first and so stays.
    valueStr: result.value.map(key => pairs.find(pair => pair.key === key)?.valueStr),
    rows: result.value.flatMap(key => seen.find(row => keyOf(row) === key) ?? []),
    pairs: [...pairs],
    seen: [...seen],
    loaded: [...rows],
  })

  function onSubmit() {
    if (options.emptyText !== undefined && !result.value.length)
      return options.emptyText && showFormError(options.emptyText)
    const confirm = options.onConfirm?.(start.value)
    if (confirm)
      confirm(choice())
    else
      answer(options.multi(choice(), start.value))
  }

  return proxyRefs({
    start,
    isStarted,
    isMulti,
    searchText,
    rows,
    result,
    finish,
    failed,
    pulled,
    count: computed(() => result.value.length),
    isChosen,
    isLocked,
    isHidden: (row: R) => Number(row.del) === 1 && !start.value.isInDel,
    onTap: (row: R) => isLocked(row) || (isMulti.value ? multiToggle(row) : singleToggle(row)),
    onSubmit,
    onCancel: () => goBack(),
    onSearch,
    onChange,
    onRefresh: refresh,
    /** The next page, or the one that failed. */
    next: () => isStarted.value && next(),
    pull: () => isStarted.value && reload(),
    answer,
    opener,
  })
}

export type Selector<R extends Row = any> = ReturnType<typeof useSelector<R>>

/** The rows of the keys, in their order; a key without a row gives none. */
export function rowsOfKeys<R extends Row>(keys: Key[], rows: R[], keyOf: (row: R) => unknown = row => row.id) {
  return keys.flatMap(key => rows.find(row => String(keyOf(row)) === String(key)) ?? [])
}
