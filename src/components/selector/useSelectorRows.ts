import { computed, ref, shallowRef, watch } from 'vue'
import type { Ref } from 'vue'
import { debounce } from '@/utils/timing'
import type { InitialState, Key, Row, RowSource, SelectorOptions } from './selectorTypes'
import { usePagedList } from '@/behaviors/usePagedList'
import type { PageNumber } from '@/behaviors/usePagedList'

const withoutEmpty = (params: Row) => Object.fromEntries(Object.entries(params).filter(([, value]) => value))

/** Returns the rows of the requested page from those of a response, which may contain all rows. */
function toPage<R>(kind: RowSource<R>['kind'], { rows, count }: { rows: R[], count?: number }, { pageNo, pageSize }: PageNumber) {
  if (kind === 'paged')
    return { data: rows, count }
  if (kind === 'singlePage')
    return { data: rows, count: rows.length }
  return { data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), count: rows.length }
}

interface Context<R> {
  initialState: Ref<InitialState>
  keyOf: (row: R) => Key
  /** Called with the rows of each loaded page. */
  addListedRows: (rows: R[]) => void
}

/** Loads the rows of a selector, depending on the initial state, the search text and the filter. */
export function useSelectorRows<R extends Row>(options: SelectorOptions<R>, { initialState, keyOf, addListedRows }: Context<R>) {
  const { source, params = (_, { keyword }, page) => ({ keyword, ...page }), pageSize = 10, interval } = options
  const searchText = ref('')
  const filter = shallowRef<Row>(options.filter ?? {})
  const isInitialSearch = ref(true)

  /** The rows of the latest response. Sources that return all rows use them for all further pages. */
  let lastResponse: Promise<{ rows: R[], count?: number }>

  async function fetch(page: PageNumber) {
    const searchInput = { keyword: searchText.value, filter: filter.value, isInitialSearch: isInitialSearch.value }
    const rowSource = source(initialState.value, searchInput)
    // Without a source, the list keeps showing the loading indicator.
    if (!rowSource)
      return new Promise<never>(() => {})
    const { kind, find, extra, rowsOf = data => data } = rowSource
    if (kind === 'paged' || page.pageNo === 1) {
      lastResponse = find({ ...withoutEmpty(params(initialState.value, searchInput, page)), ...extra?.(initialState.value, searchInput) })
        .then(({ data, count }) => ({ rows: rowsOf(data ?? [], initialState.value), count }))
    }
    const result = toPage(kind, await lastResponse, page)
    addListedRows(result.data)
    return result
  }

  const { rows: loadedRows, loading, finish, failed, pulled, search, reload, next, pull } = usePagedList<R>({
    fetch,
    pageSize,
    interval,
    // Combine the ID and the key, because neither is unique: lines of one document can have the same ID, and lines of
    // different documents the same key.
    keyOf: row => `${row.id} ${keyOf(row)}`,
  })

  const rows = computed(() => loadedRows.filter(({ del }) => initialState.value.isInDel || Number(del) !== 1))

  // Deleted rows are hidden. If a page has too few rows left to fill the screen, load the next one, because the user
  // can't scroll to trigger it.
  let previousCount = 0
  watch(loading, (isLoading) => {
    if (isLoading)
      previousCount = rows.value.length
    else if (!failed.value && rows.value.length < previousCount + pageSize / 2)
      next()
  })

  function onSearch(text: string) {
    searchText.value = text
    isInitialSearch.value = false
    search()
  }

  function onFilter(conditions: Row) {
    filter.value = conditions
    isInitialSearch.value = false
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
