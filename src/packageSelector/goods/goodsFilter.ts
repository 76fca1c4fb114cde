import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { produceSelect } from '@/api/dropdown'
import { useCardColumns } from '@/behaviors/useCardColumns'
import { input, radio, treeNode } from '@/components/filterPanel/items'
import { Enums } from '@/enums'

function createFilter() {
  return [
    input('goods.name', 'goods_keyword'),
    treeNode('类别', 'category_id', undefined, { searchKey: 'category', options: [] }),
    radio('goods.name&&来源', 'source', [], { options: [] }),
  ]
}

const { GOODS_SOURCE, GOODS_CATEGORY } = Enums.DROPDOWN_LIST

/** Filter items and extension fields for goods. Reloads the options of the items whenever the page is shown. */
export function useGoodsFilter() {
  const items = ref(createFilter())
  const { fields, loadFieldsData } = useCardColumns({ moduleName: 'goods', cardModuleName: 'goods' })

  async function loadOptions() {
    const { data: { goods_source = [], goods_category = [] } } = await produceSelect({ type_list: [GOODS_SOURCE.v, GOODS_CATEGORY.v] })
    const [, category, source] = items.value
    category.options = goods_category
    source.options = goods_source.map(({ v, name }) => ({ value: v, text: name }))
  }

  onShow(() => {
    loadOptions().catch(reason => console.log('Failed to load the filter options', reason))
  })

  return { items, fields, loadFieldsData }
}
