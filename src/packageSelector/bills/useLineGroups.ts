import { ref } from 'vue'
import { loadOnce } from '@/behaviors/sending'
import type { Row, Source, Start } from '@/components/selector/selectorTypes'
import { useSelector } from '@/components/selector/useSelector'
import { disabledToo } from '@/components/selector/rows'
import { storedRange } from '@/components/selector/dataRange'
import { dialog } from '@/state/dialog'
import { showFormError } from '@/state/messages'

interface Options {
  find: Source<Row>['find']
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

/** State of the sheet that asks for the number of sets. `ask` opens it and resolves when the sheet calls `answer`. */
function useSetCount() {
  const isAsked = ref(false)
  let settle: (sets?: number) => void = () => {}
  return {
    isAsked,
    ask() {
      isAsked.value = true
      return new Promise<number | undefined>((resolve) => { settle = resolve })
    },
    answer(sets?: number) {
      isAsked.value = false
      settle(sets)
    },
  }
}

/**
 * Selector for groups of goods, such as bills of materials. In single selection, it returns the lines of the group; in
 * multi-select, the groups themselves.
 */
export function useLineGroups({ find, searchKey, linesOf, toLine, hasSupplier, notice, isSingle }: Options) {
  const { isAsked, ask, answer } = useSetCount()
  const load = loadOnce(linesOf)
  const agree = () => dialog.confirm({ title: '注意', content: notice(), confirmText: '确定' }).then(() => true, () => false)

  async function take(row: Row, { wareType }: Start) {
    const sets = isSingle ? 1 : await ask()
    if (sets === undefined)
      return
    if (!sets)
      return void showFormError('至少选择一套！')
    const lines = (await load(row))?.map(line => toLine(line, sets))
    const isPlan = wareType === 'purchase_plan'
    // `lines` is undefined if the request has failed or the user has left the page.
    if (lines && (!isPlan || await agree()))
      return { value: row.id, valueStr: row.name, item: isPlan ? lines.filter(hasSupplier) : lines }
  }

  const selector = useSelector<Row>({
    source: () => ({ find, kind: 'paged' }),
    params: ({ pageType, isInDel }, { keyword }, page) => ({ [searchKey]: keyword, ...page, contains_disabled: disabledToo(isInDel), source: storedRange(pageType) }),
    textOf: ({ name }) => name,
    single: take,
    multi: ({ value, valueStr, seen }) => ({ value, valueStr, itemList: seen }),
  })

  return { selector, isAsked, answer }
}
