import { computed, nextTick, onScopeDispose, ref, shallowReactive, toRaw } from 'vue'
import type { MaybeRef } from 'vue'
import { failureOf } from './useLoaded'
import type { Failure } from './useLoaded'

export interface PageNumber {
  pageNo: number
  pageSize: number
}

interface PagedAnswer<R> {
  data?: R[]
  /** The rows of all pages. */
  count?: number
}

/** What a frame draws of a paged list. */
export interface ShownList {
  rows: any[]
  /** The rows of all pages. */
  count?: MaybeRef<number>
  finish: MaybeRef<boolean>
  failed: MaybeRef<Failure>
  pulled: MaybeRef<boolean>
  next: () => void
  pull: () => void
}

export interface PagedListOptions<R, C extends object> {
  /** Asks for one page. It has told the user itself when it fails. */
  fetch: (condition: C) => Promise<PagedAnswer<R>>
  pageSize?: number
  /** Milliseconds within which the same question is asked once, and after which a burst of searches has ended. */
  pause?: number
  /** The question as it stands when the list begins anew; without it only the page is asked for. */
  condition?: (page: PageNumber) => C
  /** What tells rows apart: a row that has moved to a later page meanwhile is not shown twice. */
  keyOf?: (row: R) => unknown
}

/**
 * One question, its pages and its answers. Answers to an earlier question are dropped, a page that failed
 * is asked for again by the next `next`, and rows may be taken out of `rows` at any time.
 */
export function usePagedList<R extends object, C extends object = PageNumber>({
  fetch,
  pageSize = 5,
  pause = 500,
  condition = page => page as C,
  keyOf = row => (row as { id?: unknown }).id,
}: PagedListOptions<R, C>) {
  const rows = shallowReactive<R[]>([])
  const total = ref(0)
  /** Rows held after the last answer; there are fewer when some were deleted since. */
  const held = ref(0)
  const count = computed(() => total.value - (held.value - rows.length))
  const finish = ref(false)
  const loading = ref(false)
  const failed = ref<Failure>(false)
  const pulled = ref(false)

  /** What the first page was asked for. The others follow it, whatever is being typed meanwhile. */
  let question: C
  let lastPage = 0
  let ticket = 0
  let renewal = 0
  let askedAt = -Infinity
  let timer: ReturnType<typeof setTimeout> | undefined

  const ask = () => condition({ pageNo: 1, pageSize })

  /** Takes the page in and tells whether it brought anything new. */
  function take({ data, count }: PagedAnswer<R>, pageNo: number) {
    const page = data ?? []
    const known = new Set(toRaw(rows).map(keyOf))
    known.delete(undefined)
    const fresh = page.filter(row => !known.has(keyOf(row)))
    rows.push(...fresh)
    lastPage = pageNo
    held.value = rows.length
    total.value = count ?? rows.length
    const isLast = !fresh.length && pageNo * pageSize >= (count ?? 0)
    finish.value = !page.length || isLast || rows.length >= (count ?? Infinity)
    return fresh.length > 0
  }

  async function load(pageNo: number) {
    const own = ++ticket
    loading.value = true
    failed.value = false
    let isFresh = true
    try {
      const answer = await fetch({ ...question, pageNo })
      if (own === ticket)
        isFresh = take(answer, pageNo)
    }
    catch (reason) {
      console.log('未能加载列表', reason)
      if (own === ticket)
        failed.value = failureOf(reason)
    }
    if (own !== ticket)
      return
    // Records that were added on top have pushed known rows into this page: nothing moves on the screen, so nobody else would ask on.
    if (!isFresh && !finish.value)
      return load(pageNo + 1)
    loading.value = pulled.value = false
  }

  /** Nobody waits any longer for what was asked or planned. */
  function drop() {
    clearTimeout(timer)
    ticket++
    renewal++
  }

  /** The rows on screen never answer another question than the one that is being asked. */
  function clear() {
    drop()
    lastPage = 0
    rows.splice(0)
    held.value = 0
    finish.value = failed.value = false
    loading.value = true
  }

  function start() {
    clear()
    question = ask()
    askedAt = Date.now()
    return load(1)
  }

  function startLater(wait: number) {
    clear()
    timer = setTimeout(start, wait)
  }

  /** From page 1 again. Within a moment the same question is not repeated, and a changed one waits for further changes. */
  function refresh() {
    // The distance, because the clock may be set back.
    const since = Math.abs(Date.now() - askedAt)
    if (since >= pause)
      start()
    else if (failed.value || JSON.stringify(ask()) !== JSON.stringify(question))
      startLater(pause - since)
  }

  /** For what is typed: loads once the burst has ended. */
  const search = () => startLater(pause)

  function next() {
    if (loading.value || finish.value)
      return
    if (!lastPage)
      return start()
    // Where rows were deleted, later ones have moved up into pages that were already here.
    load(lastPage + 1 - Math.ceil((held.value - rows.length) / pageSize))
  }

  /** Asks for all rows on screen at once, and exchanges them when they are here: the person keeps their place. Resolves with whether they are. */
  async function renew() {
    if (!lastPage) {
      await start()
      return lastPage > 0
    }
    const own = ++renewal
    const shown = rows.length
    try {
      const { data, count } = await fetch({ ...question, pageSize: lastPage * pageSize })
      if (own !== renewal)
        return false
      const fresh = data ?? []
      const known = new Set(fresh.map(keyOf))
      rows.splice(0, rows.length, ...fresh, ...rows.slice(shown).filter(row => !known.has(keyOf(row))))
      held.value = rows.length
      total.value = count ?? rows.length
      finish.value = rows.length >= total.value
      return true
    }
    catch (reason) {
      console.log('未能更新列表', reason)
      return false
    }
  }

  /** A refresh by pulling the list down; `pulled` holds the indicator open. */
  async function pull() {
    pulled.value = true
    refresh()
    // An indicator only closes once it has been drawn open.
    await nextTick()
    if (!loading.value)
      pulled.value = false
  }

  onScopeDispose(drop)

  return { rows, count, finish, loading, failed, pulled, refresh, search, next, pull, renew, reload: start }
}
