import type { CardColumn, CardLine } from '@/types/card'
import { useCardColumns } from './useCardColumns'
import type { CardSources } from './useCardColumns'
import { usePagedList } from './usePagedList'
import type { PagedListOptions, PageNumber } from './usePagedList'

export type ListRow<R> = R & { receiptItem?: CardLine[] }

interface CardListOptions<R, C extends object> extends PagedListOptions<R, C> {
  /** Available card columns. Without columns, no card lines are added to the rows. */
  columns: () => CardColumn[] | undefined
  cards: CardSources
  /** Transforms the rows of each response. */
  transformRows?: (rows: R[]) => R[]
  /** Transforms the lines of each card before they are rendered. */
  transformLines?: (lines: CardLine[]) => CardLine[]
}

/** Paged list whose rows include their card lines as `receiptItem`. */
export function useCardList<R extends object, C extends object = PageNumber>(
  { columns, cards, transformRows = rows => rows, transformLines = lines => lines, fetch, ...options }: CardListOptions<R, C>,
) {
  const { fields, loadFieldsData, loadLayout, getColumns } = useCardColumns(cards)

  const list = usePagedList<ListRow<R>, C>({
    ...options as PagedListOptions<ListRow<R>, C>,
    async fetch(condition) {
      loadFieldsData()
      const cardColumns = columns()
      const layout = cardColumns && loadLayout()
      const { data, count } = await fetch(condition)
      const rows = transformRows(data ?? [])
      if (!cardColumns)
        return { data: rows, count }
      const lines = await getColumns(rows, cardColumns, layout)
      return { data: rows.map((row, index) => ({ ...row, receiptItem: transformLines(lines[index]) })), count }
    },
  })

  return { ...list, fields, loadFieldsData }
}
