import type { CellLine } from '@/components/record/cells'
import { Enums } from '@/enums'
import { label } from '@/state/terms'
import type { FieldValue, FileRecord } from '@/types/common'
import type { ScannedGoods } from '@/types/portal'
import { parseFloatBySystem } from '@/utils/number'
import type { VisibleField } from './product'

/**
 * Line of the goods' card. `files` is only set for attachments. `extension` is only set for extension fields: it also
 * contains their label, so `label` is empty.
 */
export interface GoodsLine extends CellLine {
  key: string
  files?: FileRecord[]
  extension?: FieldValue
}

/** Returns "" for 0, which means that the price isn't set. */
const formatPrice = (value?: number | string) => Number(value) ? String(parseFloatBySystem(value!, 8)) : ''

const { BLUE, RED } = Enums.TAG_COLOR

const standardLines: Record<string, (goods: ScannedGoods) => Omit<GoodsLine, 'key'>> = {
  'name': ({ name }) => ({ label: label('goods.name&&名'), value: name }),
  'code': ({ code }) => ({ label: label('goods.name&&编号'), value: code }),
  'standard': ({ standard }) => ({ label: '规格', value: standard }),
  'category_path_names': ({ category_path_names }) => ({ label: '类别', value: category_path_names }),
  'unit.name': ({ unit }) => ({ label: '单位', value: unit?.name }),
  'selling_money': ({ selling_money }) => ({ label: '销售单价', value: formatPrice(selling_money) }),
  'cost_money': ({ cost_money }) => ({ label: '成本单价', value: formatPrice(cost_money) }),
  'outsource_money': ({ outsource_money }) => ({ label: '外协单价', value: formatPrice(outsource_money) }),
  'is_enable': ({ is_enable }) =>
    is_enable === Enums.BOOL.YES.v ? { label: '状态', value: '启用', tag: BLUE.v } : { label: '状态', value: '禁用', tag: RED.v },
  'source_name': ({ source_name, source_tag_class }) => ({ label: '来源', value: source_name, tag: source_tag_class }),
  'supplier.name': ({ supplier_relation_list }) => ({
    label: '供应商',
    value: supplier_relation_list?.find(({ is_default }) => is_default === Enums.BOOL.YES.v)?.supplier?.name,
  }),
  'remark': ({ remark }) => ({ label: '备注', value: remark }),
  'attachments': ({ attachments }) => ({ label: '附件', files: attachments }),
}

export function getGoodsLines(goods: ScannedGoods, visibleFields: VisibleField[]): GoodsLine[] {
  return visibleFields.flatMap(({ dataIndex, isExtField }) => {
    if (standardLines[dataIndex])
      return [{ key: dataIndex, ...standardLines[dataIndex](goods) }]
    const extension = isExtField && goods.fieldValueList?.find(({ field_name }) => field_name === dataIndex)
    return extension ? [{ key: dataIndex, label: '', extension }] : []
  })
}
