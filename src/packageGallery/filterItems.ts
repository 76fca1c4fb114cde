import type { FilterItem, FilterType } from '@/components/filterPanel/types'
import type { ExtField } from '@/types/common'

const toOptions = (...texts: string[]) => texts.map((text, value) => ({ value, text }))

const itemSettings: [FilterType, string, Partial<FilterItem>?][] = [
  ['radio-button', '显示范围', { options: toOptions('全部', '我负责的', '团队负责而且名字特别长的') }],
  ['only-data-radio-button', '最近', { options: toOptions('全部', '一周', '一个月', '三个月', '一年') }],
  ['data', '创建时间', { searchKey: 'createDate' }],
  ['check-box', '标签', { checkData: [{ id: 4, text: '重点客户' }, { id: 5, text: '新客户' }] }],
  ['input', 'customer.name&&名', { placeholder: 'customer.name&&名/简拼' }],
  ['number', '手机号'],
  ['number-range', '金额'],
  ['date_time_picker', '开始时间'],
  ['date_time_picker_minute', '到场时间'],
  ['time_picker', '执行时间'],
  ['address', '地址'],
  ['my-picker', '出入库', { options: [{ id: 1, name: '入库' }, { id: 2, name: '出库' }, { id: 3, name: '已停用', del: 1 }], associatedItem: 'kind' }],
  ['my-picker', '单据类别', { dataIndex: 'kind', isAssociated: true, options: [], inWareType: [{ id: 11, name: '采购入库' }], outWareType: [{ id: 21, name: '销售出库' }] }],
  ['multi-picker', '商品分类', { options: [{ id: 1, name: '机床', children: [{ id: 12, name: '加工中心', children: [] }] }, { id: 2, name: '刀具', children: [] }] }],
  ['multi-select', '颜色', { options: [{ the_key: 1, the_value: '红' }, { the_key: 2, the_value: '蓝' }] }],
  ['work-chat-user-name', '负责人'],
  ['customer-name', 'customer.name'],
  ['goods-name', 'goods.name'],
  ['data-radio-button', '报工时间', { filter_module_name: 'report_work_record', options: toOptions('全部', '近7天', '近30天', '近90天') }],
]

/**
 * Returns a filter item of each type. Only `association-object-selector` is missing: `FilterPanel` creates it from the
 * last of the `fields`.
 */
export function createFilterItems(): FilterItem[] {
  return itemSettings.map(([type, title, more]) => {
    const key = more?.dataIndex ?? type.replace(/-/g, '_')
    return { type, title, dataIndex: key, searchKey: key, startK: `${key}_start`, endK: `${key}_end`, default: true, ...more }
  })
}

function field(name: string, label: string, type: ExtField['type'], more: Partial<ExtField> = {}): ExtField {
  return { id: 1, name, label, type, module: 'gallery', must_fill: 2, ...more }
}

/** Extension fields that `FilterPanel` converts to filter items. */
export const fields = [
  field('e___1', '合同原件编号', 'text_ipt'),
  field('e___2', '保修年限', 'num_ipt'),
  field('e___3', '关联合同', 'association_object', { data: '{"module":"customer_contract"}' }),
]
