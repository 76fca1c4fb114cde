import type { CardColumn } from '@/types/card'
import type { ResponseEnvelope } from '@/types/common'
import { useCardList } from './useCardList'
import type { PageNumber } from './usePagedList'

/** List of related records on a tab of a detail page. */
export interface TabList<R = any> {
  /** `recordId` is the ID of the detail page's record. */
  find: (page: PageNumber, recordId: string) => Promise<Pick<ResponseEnvelope<R[]>, 'data' | 'count'>>
  /** Card columns. Omit them if `transformRow` adds the card lines as `receiptItem`, or the tab has its own cards. */
  columns?: CardColumn[]
  /** Module whose extension fields the cards can show. */
  fieldModule?: string
  /** Module name of the saved card layout. */
  cardModule?: string
  transformRow?: (row: R) => R
}

/** Paged list of the tab that `tab` returns. Call `reload` when it returns another tab. */
export function useTabList(tab: () => TabList | undefined, recordId: () => string) {
  return useCardList<any>({
    pageSize: 15,
    fetch: async page => await tab()?.find(page, recordId()) ?? { data: [] },
    columns: () => tab()?.columns,
    cards: { moduleName: () => tab()?.fieldModule, cardModuleName: () => tab()?.cardModule },
    transformRows: rows => rows.map(tab()?.transformRow ?? (row => row)),
  })
}
