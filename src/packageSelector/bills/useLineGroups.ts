import { ref } from 'vue'
import { loadOnce } from '@/behaviors/sending'
import type { InitialState, Row, RowSource } from '@/components/selector/selectorTypes'
import { useSelector } from '@/components/selector/useSelector'
import { getContainsDisabled } from '@/components/selector/recordLines'
import { getStoredRange } from '@/components/selector/dataRange'
import { dialog } from '@/state/dialog'
import { showFormError } from '@/state/messages'

interface Options {
  find: RowSource<Row>['find']
  searchKey: string
  linesOf: (row: Row) => Promise<Row[]>
  /** Returns the line with the quantity for this number of sets. */
  toLine: (line: Row, sets: number) => Row
  hasSupplier: (line: Row) => boolean
  /** Confirmation text for purchase plans, which leave out lines without a supplier. */
  notice: () => string
  /** Takes one set without asking the user for the number. */
  isSingle?: boolean
}

/** State of the sheet that asks for the number of sets. `requestSets` opens it and resolves when the sheet calls `submitSets`. */
function useSetCount() {
  const isSheetOpen = ref(false)
  let resolveSets: (sets?: number) => void = () => {}
  return {
    isSheetOpen,
    requestSets() {
      isSheetOpen.value = true
      return new Promise<number | undefined>((resolve) => { resolveSets = resolve })
    },
    submitSets(sets?: number) {
      isSheetOpen.value = false
      resolveSets(sets)
    },
  }
}

/**
 * Selector for groups of goods, such as bills of materials. In single selection, it returns the lines of the group; in
 * multi-select, the groups themselves.
 */
export function useLineGroups({ find, searchKey, linesOf, toLine, hasSupplier, notice, isSingle }: Options) {
  const { isSheetOpen, requestSets, submitSets } = useSetCount()
  const load = loadOnce(linesOf)
  const confirmNotice = () => dialog.confirm({ title: '注意', content: notice(), confirmText: '确定' }).then(() => true, () => false)

  async function getSelectedLines(row: Row, { wareType }: InitialState) {
    const sets = isSingle ? 1 : await requestSets()
    if (sets === undefined)
      return
    if (!sets)
      return void showFormError('至少选择一套！')
    const lines = (await load(row))?.map(line => toLine(line, sets))
    const isPlan = wareType === 'purchase_plan'
    // `lines` is undefined if the request has failed or the user has left the page.
    if (lines && (!isPlan || await confirmNotice()))
      return { value: row.id, valueStr: row.name, item: isPlan ? lines.filter(hasSupplier) : lines }
  }

  const selector = useSelector<Row>({
    source: () => ({ find, kind: 'paged' }),
    params: ({ pageType, isInDel }, { keyword }, page) => ({ [searchKey]: keyword, ...page, contains_disabled: getContainsDisabled(isInDel), source: getStoredRange(pageType) }),
    textOf: ({ name }) => name,
    getSingleResult: getSelectedLines,
    getMultiResult: ({ value, valueStr, foundRows }) => ({ value, valueStr, itemList: foundRows }),
  })

  return { selector, isSheetOpen, submitSets }
}
