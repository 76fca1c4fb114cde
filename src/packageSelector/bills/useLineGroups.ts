import { ref } from 'vue'
import { loadOnce } from '@/behaviors/sending'
import type { InitialState, Row, RowSource } from '@/components/selector/selectorTypes'
import { useSelector } from '@/components/selector/useSelector'
import { addFields, getContainsDisabled } from '@/components/selector/recordLines'
import { getStoredGoodsSource } from '@/components/selector/dataRange'
import { dialog } from '@/state/dialog'
import { showFormError } from '@/state/messages'

interface Options {
  find: RowSource<Row>['find']
  searchKey: string
  /** Loads the lines of a group. */
  linesOf: (row: Row) => Promise<Row[]>
  /** Returns the line with the quantity for this number of sets. */
  toLine: (line: Row, setCount: number) => Row
  hasSupplier: (line: Row) => boolean
  /** Confirmation text for purchase plans, which leave out lines without a supplier. */
  notice: () => string
  /** Takes one set without asking the user for the number. */
  takesOneSet?: boolean
}

/**
 * State of the sheet that asks for the number of sets. `requestSetCount` opens the sheet and resolves with the number,
 * or with undefined if the user closes the sheet.
 */
function useSetCount() {
  const isSheetOpen = ref(false)
  let resolveSetCount: (setCount?: number) => void = () => {}
  return {
    isSheetOpen,
    requestSetCount() {
      isSheetOpen.value = true
      return new Promise<number | undefined>((resolve) => { resolveSetCount = resolve })
    },
    submitSetCount(setCount?: number) {
      isSheetOpen.value = false
      resolveSetCount(setCount)
    },
  }
}

/** Separates the main category and the subcategory by "/" instead of ",". */
function formatCategory({ small_category }: Row) {
  return small_category ? { small_category: { ...small_category, name_path: small_category.name_path?.replace(',', '/') } } : {}
}

/**
 * Selector for groups of goods, such as bills of materials. In single selection, it returns the lines of the group; in
 * multi-select, the groups themselves.
 */
export function useLineGroups({ find, searchKey, linesOf, toLine, hasSupplier, notice, takesOneSet }: Options) {
  const { isSheetOpen, requestSetCount, submitSetCount } = useSetCount()
  const loadLines = loadOnce(linesOf)
  const confirmNotice = () => dialog.confirm({ title: '注意', content: notice(), confirmText: '确定' }).then(() => true, () => false)

  async function getSelectedLines(row: Row, { wareType }: InitialState) {
    const setCount = takesOneSet ? 1 : await requestSetCount()
    if (setCount === undefined)
      return
    if (!setCount)
      return void showFormError('至少选择一套！')
    const lines = (await loadLines(row))?.map(line => toLine(line, setCount))
    const isPlan = wareType === 'purchase_plan'
    // `lines` is undefined if the request has failed or the user has left the page.
    if (lines && (!isPlan || await confirmNotice()))
      return { value: row.id, valueStr: row.name, item: isPlan ? lines.filter(hasSupplier) : lines }
  }

  const selector = useSelector<Row>({
    source: () => ({ find, kind: 'paged', rowsOf: addFields(formatCategory) }),
    params: ({ pageType, isInDel }, { keyword }, page) => ({
      [searchKey]: keyword,
      ...page,
      contains_disabled: getContainsDisabled(isInDel),
      source: getStoredGoodsSource(pageType),
    }),
    textOf: ({ name }) => name,
    getSingleResult: getSelectedLines,
    getMultiResult: ({ value, valueStr, foundRows }) => ({ value, valueStr, itemList: foundRows }),
  })

  return { selector, isSheetOpen, submitSetCount }
}
