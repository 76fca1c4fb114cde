import { onLoad } from '@dcloudio/uni-app'
import { ref, shallowRef } from 'vue'
import { find } from '@/api/goods'
import { goodsBomSelector, goodsStockFind, inspectionPlanGoodsBomSelector } from '@/api/selector'
import { useSelector } from '@/behaviors/useSelector'
import type { Source, Start } from '@/behaviors/selectorTypes'
import type { FilterItem } from '@/components/filterPanel/types'
import type { Line, RecordLines } from '@/components/selector/rows'
import { Enums } from '@/enums'
import { parseFloatBySystem } from '@/utils/number'
import { read } from '@/utils/storage'
import { priceOf, toPartPickRow } from './serviceLines'

type Row = Record<string, any>

const withKeys = (data: Row[]) => (data ?? []).map(row => ({ ...row, resultId: row.id }))

/** Parts of a bill of materials, of a machine's maintenance, of the catalogue or of the stock. */
function sourceOf(start: Start, from: string, filter: Row): Source<Row> {
  const { pageType, goodsIdList, pageNodeId, deviceId, type } = start
  const source = (find: Source<Row>['find'], own: Row): Source<Row> => ({ find, kind: 'paged', rowsOf: withKeys, extra: () => own })
  if (pageType === 'boom')
    return source(goodsBomSelector, { goods_id_list: goodsIdList, ...(pageNodeId && { new_work_order_node_id: pageNodeId }), ...filter })
  if (pageType === 'device')
    return source(inspectionPlanGoodsBomSelector, { [Number(type) === 1 ? 'device_id' : 'goods_id']: deviceId, ...filter })
  return from === 'node' ? source(find, {}) : source(goodsStockFind, filter)
}

/** Spare parts, each answered with how many are used. With `given` the opener brings the first rows itself. */
export function usePartSelector(given = false) {
  const from = ref('')
  const moduleName = ref('')
  const isShowFilter = ref(false)
  const isAsked = ref(!given)
  const conditions = shallowRef<Row>({})

  onLoad((query) => {
    from.value = query?.from ?? ''
    moduleName.value = query?.moduleName ?? ''
    isShowFilter.value = Boolean(query?.isShowFilter)
  })

  const first = ({ productList }: Start): Source<Row> => ({ find: () => Promise.resolve({ data: productList ?? [] }), kind: 'oneShot' })
  const asked = (start: Start): Source<Row> => {
    const source = sourceOf(start, from.value, conditions.value)
    return given ? { ...source, kind: 'oneShot' } : source
  }

  const selector = useSelector<Row>({
    source: start => isAsked.value ? asked(start) : first(start),
    params: (_, keyword, page) => ({ goods_keyword: keyword, goods_is_enable: Enums.BOOL.YES.v, ...page }),
    searched: () => { isAsked.value = true },
    isMulti: () => true,
    keyOf: ({ resultId }) => resultId,
    textOf: ({ goods }) => goods?.name ?? '',
    dropOnUntick: true,
    emptyText: '请选择配件！',
    multi: ({ value, valueStr, rows }) => ({ value, valueStr, item: rows.map(toPartPickRow) }),
    firstLoad: given ? 'now' : 'refresh',
  })

  return {
    selector,
    from,
    moduleName,
    isShowFilter,
    conditions,
    onFilter(filter: Row) {
      conditions.value = filter
      isAsked.value = true
      selector.onRefresh()
    },
  }
}

export function filterPanelConfig(): FilterItem[] {
  return [
    {
      title: '库存',
      dataIndex: 'has_stock',
      searchKey: 'has_stock',
      type: 'radio-button',
      default: true,
      options: [{ value: 0, text: '全部' }, { value: 1, text: '只看有库存' }],
      value: 0,
    },
  ]
}

/** Whether the enterprise keeps its stock in batches. */
export const hasBatches = () => Number((read('enterprise') as Row | undefined)?.enable_batch) === Enums.BOOL.YES.v

function stockLines(row: Row): Line[] {
  return [
    ['当前库存：', String(parseFloatBySystem(row.stock_num, 8))],
    ['可用库存：', String(parseFloatBySystem(row.stock_available_num, 8))],
  ]
}

export function describePart(row: Row, from: string): RecordLines {
  const goods = row.goods ?? row
  const category = goods.category_path_names || row.category_path_names
  return {
    title: goods.name,
    tags: category ? [{ text: category, color: Enums.TAG_COLOR.GREEN.v }] : [],
    lines: [
      ['规格：', goods.standard, row.ware && { text: row.ware.name, color: Enums.TAG_COLOR.BLUE.v }],
      ...from === 'node' ? [] : stockLines(row),
      ['编号：', goods.code],
      ['单价：', `${parseFloatBySystem(priceOf(row), 8)}元${goods.unit?.name ? `/${goods.unit.name}` : ''}`],
    ],
  }
}
