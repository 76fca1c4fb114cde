import type { CardColumn } from '@/types/card'
import type { ResponseEnvelope } from '@/types/common'
import { useCardList } from './useCardList'
import type { PageNumber } from './usePagedList'

/** The records that belong to the one on the page, as one of its tabs lists them. */
export interface TabList<R = any> {
  /** `owner` is the id of the record on the page. */
  find: (page: PageNumber, owner: string) => Promise<Pick<ResponseEnvelope<R[]>, 'data' | 'count'>>
  /** What the cards show; rows without cards need none. */
  columns?: CardColumn[]
  /** The module whose extension fields can be on the cards, too. */
  fieldModule?: string
  /** The name under which the layout of the cards is saved. */
  cardModule?: string
  prepare?: (row: R) => R
}

/** The list on a tab. The tab may be another one at any time: `reload` asks for its records. */
export function useTabList(tab: () => TabList | undefined, owner: () => string) {
  return useCardList<any>({
    pageSize: 15,
    fetch: async page => await tab()?.find(page, owner()) ?? { data: [] },
    columns: () => tab()?.columns,
    cards: { moduleName: () => tab()?.fieldModule, cardModuleName: () => tab()?.cardModule },
    prepare: rows => rows.map(tab()?.prepare ?? (row => row)),
  })
}
