import type { Ref } from 'vue'
import { useCardColumns } from '@/behaviors/useCardColumns'
import { useFreshRows } from '@/behaviors/useFreshRows'
import { usePagedList } from '@/behaviors/usePagedList'
import type { Condition } from '@/components/filterPanel/types'
import { hideWages, makeCondition, tabCondition } from './listCondition'
import type { ListHandle, ListProps, ListRow } from './listTypes'

interface Question {
  me: () => ListHandle
  keyword: Ref<string>
  searchData: Ref<Condition>
  moduleName: Ref<string>
  cardModuleName: Ref<string>
  counted: (count: number) => void
  tabsCounted: (data: any) => void
  refreshed: () => void
}

/** The records of a list page, each with the lines of its card. */
export function useRecords<R extends object>(props: ListProps<R>, { me, keyword, searchData, moduleName, cardModuleName, counted, tabsCounted, refreshed }: Question) {
  const cards = useCardColumns({
    moduleName,
    moduleNameList: () => props.listModuleNameList,
    cardModuleName,
    filterViewColumns: () => props.filterViewColumns,
  })

  let tabTicket = 0
  async function countTabs(data: Condition) {
    const own = ++tabTicket
    const answer = await props.requestTabFun?.({ me: me(), data })
    if (answer && own === tabTicket)
      tabsCounted(answer.data)
  }

  async function fetch(data: Condition) {
    countTabs(tabCondition(data)).catch(reason => console.log('未能加载标签数量', reason))
    const layout = props.isMall ? undefined : cards.loadLayout()
    const answer = await props.requestFun({ me: me(), data })
    const rows = props.handleLoadSuccess?.(answer.data) ?? answer.data
    if (!layout)
      return { count: answer.count, data: rows }
    const lines = await cards.getColumns(rows, props.itemColumns, layout)
    return { count: answer.count, data: rows.map((row, at) => ({ ...row, receiptItem: hideWages(lines[at], props.role) })) }
  }

  const list = usePagedList<ListRow<R>, Condition>({
    condition: page => makeCondition({
      page,
      keyword: keyword.value,
      hook: condition => props.handleMakeCondition?.(condition, me()) ?? condition,
      searchData: () => searchData.value,
    }),
    fetch,
    received: counted,
    refreshed,
  })

  if (props.kind)
    useFreshRows(props.kind, list)

  return { ...list, fields: cards.fields, loadFieldsData: cards.loadFieldsData }
}
