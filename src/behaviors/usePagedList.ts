import { computed, nextTick, onScopeDispose, ref, shallowReactive, toRaw } from 'vue'
import type { MaybeRef } from 'vue'
import { getFailure } from './useAsyncData'
import type { Failure } from './useAsyncData'
import { useTapBlocker } from './useTapBlocker'

export interface PageNumber {
  pageNo: number
  pageSize: number
}

interface PagedResponse<R> {
  data?: R[]
  /** Total number of rows on all pages. */
  count?: number
}

/** The part of a paged list that list pages render. */
export interface ShownList {
  rows: any[]
  /** Total number of rows on all pages. */
  count?: MaybeRef<number>
  finish: MaybeRef<boolean>
  failed: MaybeRef<Failure>
  pulled: MaybeRef<boolean>
  /** Whether other rows have just taken the place of those that the user saw. */
  blocksTaps?: MaybeRef<boolean>
  next: () => void
  pull: () => void
}

export interface PagedListOptions<R, C extends object> {
  /** Loads one page. `refetch` calls it with a larger `pageSize`, to load all rows at once. */
  fetch: (condition: C) => Promise<PagedResponse<R>>
  pageSize?: number
  /** In ms: minimum time between requests of `refresh`, and how long `search` waits for more input. Default: 500. */
  interval?: number
  /** Returns the request parameters when the list reloads from page 1. Default: only the page number and size. */
  condition?: (page: PageNumber) => C
  /** Returns a unique key, so that a row that has moved to a later page isn't shown twice. Default: `id`. */
  keyOf?: (row: R) => unknown
}

/**
 * Loads a list page by page. Responses to outdated requests are ignored, and after a failure `next` retries the page.
 * The caller may remove deleted rows from `rows` at any time.
 */
export function usePagedList<R extends object, C extends object = PageNumber>({
  fetch,
  pageSize = 5,
  interval = 500,
  condition = page => page as C,
  keyOf = row => (row as { id?: unknown }).id,
}: PagedListOptions<R, C>) {
  const rows = shallowReactive<R[]>([])
  const total = ref(0)
  /** Number of rows after the last response. `rows` has fewer if rows have been deleted in the meantime. */
  const loadedCount = ref(0)
  const count = computed(() => total.value - (loadedCount.value - rows.length))
  const finish = ref(false)
  const loading = ref(false)
  const failed = ref<Failure>(false)
  const pulled = ref(false)
  const { blocksTaps, blockTaps } = useTapBlocker()

  /**
   * Parameters with which page 1 was loaded. Later pages use them too, even if the user is typing a new search text.
   */
  let params: C
  let lastPage = 0
  let lastRequest = 0
  let lastRefetch = 0
  let startedAt = -Infinity
  let timer: ReturnType<typeof setTimeout> | undefined

  const getFirstPageParams = () => condition({ pageNo: 1, pageSize })

  /** Adds a page to the rows and returns whether it had any new ones. */
  function addPage({ data, count }: PagedResponse<R>, pageNo: number) {
    const page = data ?? []
    const knownKeys = new Set(toRaw(rows).map(keyOf))
    knownKeys.delete(undefined)
    const newRows = page.filter(row => !knownKeys.has(keyOf(row)))
    rows.push(...newRows)
    lastPage = pageNo
    loadedCount.value = rows.length
    total.value = count ?? rows.length
    const isLast = !newRows.length && pageNo * pageSize >= (count ?? 0)
    // `rows` may also contain rows that other users have removed, so the page has to be the last one, too.
    const reachedCount = Math.min(rows.length, (pageNo - 1) * pageSize + page.length)
    finish.value = !page.length || isLast || reachedCount >= (count ?? Infinity)
    return newRows.length > 0
  }

  /** Returns the page to load instead of `pageNo`, because removed rows have shifted later ones to earlier pages. */
  const getShiftedPage = (pageNo: number, removedCount: number) => Math.max(1, pageNo - Math.ceil(removedCount / pageSize))

  /**
   * If the response has a smaller total than `knownCount`, rows have been removed, usually by other users. `knownCount`
   * never increases between automatic requests. Otherwise, a backend that reports another total for each page would
   * cause a loop.
   */
  async function load(pageNo: number, knownCount = count.value) {
    const requestId = ++lastRequest
    loading.value = true
    failed.value = false
    let hasNewRows = true
    try {
      const response = await fetch({ ...params, pageNo })
      if (requestId === lastRequest) {
        const removedCount = knownCount - (response.count ?? Infinity)
        if (pageNo > 1 && removedCount > 0)
          return load(getShiftedPage(pageNo, removedCount), response.count)
        hasNewRows = addPage(response, pageNo)
      }
    }
    catch (reason) {
      console.log('Failed to load the list', reason)
      if (requestId === lastRequest)
        failed.value = getFailure(reason)
    }
    if (requestId !== lastRequest)
      return
    // All rows of this page are already in the list, for example because new records have shifted them. Load the next
    // page, because without new rows, the user has nothing to scroll that would trigger it.
    if (!hasNewRows && !finish.value)
      return load(pageNo + 1, Math.min(knownCount, total.value))
    loading.value = pulled.value = false
  }

  /** Cancels the timer and ignores pending responses. */
  function cancel() {
    clearTimeout(timer)
    lastRequest++
    lastRefetch++
  }

  /** Empties the list, so that it never shows rows of the previous request. */
  function clear() {
    cancel()
    lastPage = 0
    rows.splice(0)
    loadedCount.value = 0
    finish.value = failed.value = false
    loading.value = true
  }

  function start() {
    clear()
    params = getFirstPageParams()
    startedAt = Date.now()
    return load(1)
  }

  function startLater(delay: number) {
    clear()
    timer = setTimeout(start, delay)
  }

  /**
   * Reloads from page 1. If the last reload started less than `interval` ms ago, the call is ignored, or delayed if
   * that reload has failed or the parameters have changed.
   */
  function refresh() {
    // Absolute value, because the phone's clock may have been set back.
    const elapsed = Math.abs(Date.now() - startedAt)
    if (elapsed >= interval)
      start()
    else if (failed.value || JSON.stringify(getFirstPageParams()) !== JSON.stringify(params))
      startLater(interval - elapsed)
  }

  /** Reloads when the user has stopped typing. */
  const search = () => startLater(interval)

  function next() {
    if (loading.value || finish.value)
      return
    if (!lastPage)
      return start()
    load(getShiftedPage(lastPage + 1, loadedCount.value - rows.length))
  }

  /**
   * Reloads all rows with one request and replaces them when it returns, so that the scroll position is kept. Resolves
   * with whether it succeeded.
   */
  async function refetch() {
    if (!lastPage) {
      await start()
      return lastPage > 0
    }
    const requestId = ++lastRefetch
    const shownCount = rows.length
    try {
      const { data, count } = await fetch({ ...params, pageSize: Math.max(lastPage * pageSize, rows.length) })
      if (requestId !== lastRefetch)
        return false
      const newRows = data ?? []
      const knownKeys = new Set(newRows.map(keyOf))
      if (newRows.some((row, index) => rows[index] && keyOf(row) !== keyOf(rows[index])))
        blockTaps()
      // Rows from `shownCount` on were loaded in the meantime. Keep them.
      rows.splice(0, rows.length, ...newRows, ...rows.slice(shownCount).filter(row => !knownKeys.has(keyOf(row))))
      loadedCount.value = rows.length
      total.value = count ?? rows.length
      finish.value = rows.length >= total.value
      // The backend may limit the number of rows per request. Then continue after the rows that it has returned.
      if (!finish.value)
        lastPage = Math.floor(newRows.length / pageSize) || 1
      return true
    }
    catch (reason) {
      console.log('Failed to refetch the list', reason)
      return false
    }
  }

  /** Handles pull-to-refresh. `pulled` controls the loading indicator. */
  async function pull() {
    pulled.value = true
    refresh()
    // The indicator only closes if it has been rendered open before.
    await nextTick()
    if (!loading.value)
      pulled.value = false
  }

  onScopeDispose(cancel)

  return { rows, count, finish, loading, failed, pulled, blocksTaps, refresh, search, next, pull, refetch, reload: start }
}
