import { onLoad } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { find as findGoods } from '@/api/goods'
import { goodsBomSelector, goodsStockFind, inspectionPlanGoodsBomSelector } from '@/api/selector'
import type { InitialState, Row, RowSource } from '@/components/selector/selectorTypes'
import { useSelector } from '@/components/selector/useSelector'
import { Enums } from '@/enums'
import { showFormError } from '@/state/messages'
import { toPartLine } from './lineTotals'

const addResultIds = (data: Row[]) => data.map(row => ({ ...row, resultId: row.id }))

/**
 * Returns where to load the parts from: the bill of materials of goods, of a device or of a product, the goods catalog,
 * or the stock.
 */
function getPartSource(initialState: InitialState, from: string, filter: Row): RowSource<Row> {
  const { pageType, goodsIdList, pageNodeId, deviceId, type } = initialState
  const createSource = (find: RowSource<Row>['find'], extraParams: Row): RowSource<Row> => ({
    find,
    kind: 'paged',
    rowsOf: addResultIds,
    extra: () => extraParams,
  })
  // Openers send "boom" for "bill of materials" (BOM).
  if (pageType === 'boom') {
    return createSource(goodsBomSelector, {
      goods_id_list: goodsIdList,
      ...(pageNodeId && { new_work_order_node_id: pageNodeId }),
      ...filter,
    })
  }
  // For products, `deviceId` is the ID of their goods.
  if (pageType === 'device') {
    return createSource(inspectionPlanGoodsBomSelector, {
      [Number(type) === Enums.MAINTENANCE_TYPE.MAINTENANCE.v ? 'device_id' : 'goods_id']: deviceId,
      ...filter,
    })
  }
  return from === 'node' ? createSource(findGoods, {}) : createSource(goodsStockFind, filter)
}

/** Selector for spare parts. With `hasInitialRows`, the opener passes the initial rows as `productList`. */
export function usePartSelector(hasInitialRows = false) {
  const from = ref('')
  const moduleName = ref('')
  const showsFilter = ref(false)

  onLoad((query) => {
    from.value = query?.from ?? ''
    moduleName.value = query?.moduleName ?? ''
    showsFilter.value = Boolean(query?.isShowFilter)
  })

  const selector = useSelector<Row>({
    convertInitialState: initialState => ({ ...initialState, isMulti: true }),
    source(initialState, { filter, isInitialSearch }) {
      if (hasInitialRows && isInitialSearch)
        return { find: () => Promise.resolve({ data: initialState.productList }), kind: 'singlePage' }
      return getPartSource(initialState, from.value, filter)
    },
    params: (_, { keyword }, page) => ({ goods_keyword: keyword, goods_is_enable: Enums.BOOL.YES.v, ...page }),
    keyOf: ({ resultId }) => resultId,
    textOf: ({ goods }) => goods?.name ?? '',
    discardOnDeselect: true,
    getMultiResult: ({ value, valueStr, rows }) =>
      value.length ? { value, valueStr, item: rows.map(toPartLine) } : showFormError('请选择配件！'),
  })

  return { selector, from, moduleName, showsFilter }
}
