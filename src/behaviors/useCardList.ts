import type { CardColumn, CardLine } from '@/types/card'
import { useCardColumns } from './useCardColumns'
import type { CardSources } from './useCardColumns'
import { usePagedList } from './usePagedList'
import type { PagedListOptions, PageNumber } from './usePagedList'

export type ListRow<R> = R & { receiptItem?: CardLine[] }

interface CardListOptions<R, C extends object> extends PagedListOptions<R, C> {
  /** What the cards can show; without columns the page draws cards of its own. */
  columns: () => CardColumn[] | undefined
  cards: CardSources
  /** Prepares the rows of each answer. */
  prepare?: (rows: R[]) => R[]
  /** Has the last word on the lines of a card. */
  trim?: (lines: CardLine[]) => CardLine[]
}

/** A paged list whose rows carry the lines of their cards. */
export function useCardList<R extends object, C extends object = PageNumber>({ columns, cards, prepare = rows => rows, trim = lines => lines, fetch, ...options }: CardListOptions<R, C>) {
  const { fields, loadFieldsData, loadLayout, getColumns } = useCardColumns(cards)

  const list = usePagedList<ListRow<R>, C>({
    ...options as PagedListOptions<ListRow<R>, C>,
    async fetch(condition) {
      loadFieldsData()
      const shown = columns()
      const layout = shown && loadLayout()
      const { data, count } = await fetch(condition)
      const rows = prepare(data ?? [])
      if (!shown)
        return { data: rows, count }
      const lines = await getColumns(rows, shown, layout)
      return { data: rows.map((row, at) => ({ ...row, receiptItem: trim(lines[at]) })), count }
    },
  })

  return { ...list, fields }
}
