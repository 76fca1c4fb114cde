import { computed, ref, shallowRef, watch } from 'vue'
import type { Ref } from 'vue'
import { debounce } from '@/utils/timing'
import type { Key, Row, SelectorOptions, Source, Start } from './selectorTypes'
import { usePagedList } from '@/behaviors/usePagedList'
import type { PageNumber } from '@/behaviors/usePagedList'

const withoutEmpty = (params: Row) => Object.fromEntries(Object.entries(params).filter(([, value]) => value))

/** Returns the rows of the requested page from a response, which may contain all rows. */
function toPage<R>({ kind, rowsOf = data => data }: Source<R>, start: Start, { data, count }: { data: any, count?: number }, { pageNo, pageSize }: PageNumber) {
  const rows = rowsOf(data ?? [], start)
  if (kind === 'paged')
    return { data: rows, count: count ?? rows.length }
  if (kind === 'oneShot')
    return { data: rows, count: rows.length }
  return { data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), count: rows.length }
}

interface Context<R> {
  start: Ref<Start>
  keyOf: (row: R) => Key
  /** Called with the rows of each loaded page. */
  see: (rows: R[]) => void
}

/** Loads the rows of a selector, depending on the initial state, the search text and the filter. */
export function useSelectorRows<R extends Row>(options: SelectorOptions<R>, { start, keyOf, see }: Context<R>) {
  const { source: sourceOf, params = (_, { keyword }, page) => ({ keyword, ...page }), pageSize = 10, pause } = options
  const searchText = ref('')
  const filter = shallowRef<Row>(options.filter ?? {})
  const isFirst = ref(true)

  /** The latest response. "kept" sources use it for all further pages. */
  let answered: ReturnType<Source<R>['find']>

  async function fetch(page: PageNumber) {
    const question = { keyword: searchText.value, filter: filter.value, isFirst: isFirst.value }
    const source = sourceOf(start.value, question)
    if (!source)
      return new Promise<never>(() => {})
    if (source.kind !== 'kept' || page.pageNo === 1)
      answered = source.find({ ...withoutEmpty(params(start.value, question, page)), ...source.extra?.(start.value, question) })
    const answer = toPage(source, start.value, await answered, page)
    see(answer.data)
    return answer
  }

  const { rows: all, loading, finish, failed, pulled, search, reload, next, pull } = usePagedList<R>({
    fetch,
    pageSize,
    pause,
    // Neither is unique: lines of one document can have the same ID, and lines of different documents the same key.
    keyOf: row => `${row.id} ${keyOf(row)}`,
  })

  const rows = computed(() => all.filter(({ del }) => start.value.isInDel || Number(del) !== 1))

  // Deleted rows are hidden. If a page has too few rows left to fill the screen, load the next one, because the user
  // can't scroll to trigger it.
  let before = 0
  watch(loading, (isLoading) => {
    if (isLoading)
      before = rows.value.length
    else if (!failed.value && rows.value.length < before + pageSize / 2)
      next()
  })

  function onSearch(text: string) {
    searchText.value = text
    isFirst.value = false
    search()
  }

  function onFilter(conditions: Row) {
    filter.value = conditions
    isFirst.value = false
    search()
  }

  return {
    searchText,
    filter,
    rows,
    finish,
    failed,
    pulled,
    onSearch,
    // Ignores text that the user has already searched for with the search key of the keyboard.
    onChange: debounce((text: string) => text === searchText.value || onSearch(text), 500),
    onFilter,
    onRefresh: search,
    load: reload,
    next,
    pull,
  }
}
