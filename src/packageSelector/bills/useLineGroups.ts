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
  /** A line as often as there are sets. */
  toLine: (line: Row, sets: number) => Row
  hasSupplier: (line: Row) => boolean
  /** What is said before lines without a supplier are left out. */
  notice: () => string
  /** Nobody is asked how many sets it shall be. */
  isSingle?: boolean
}

/** How many sets are taken; the sheet that asks tells of it here. */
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

/** Goods that are taken together: one group is answered with its lines, several as they are listed. */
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
    // Whoever has gone back meanwhile has chosen nothing.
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
