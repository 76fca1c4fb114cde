import type { FieldDefinition, FieldType, FieldValue } from '@/types/common'

const longText = '主轴在 8000 转以上有周期性异响，停机后轴承温度 72℃，已临时降速运行。\n更换联轴器防护罩后复测，仍有轻微振动 🔧'

function field(id: number, label: string, type: FieldType, more: Partial<FieldDefinition> = {}): FieldDefinition {
  return { id, name: `e___${id}`, label, type, module: 'device', must_fill: 2, ...more }
}

const customerAttribute = (has_fields: string, me_type: FieldType) => ({ data: JSON.stringify({ top_fields: 12, has_fields, me_type }) })

/** Sample extension fields of different types. */
export const fields: FieldDefinition[] = [
  field(1, '出厂编号', 'text_ipt'),
  field(2, '故障现象', 'multi_text_ipt', { describe: '写明何时发生、有无异响' }),
  field(3, '累计停机小时', 'num_ipt', { describe: '上限 24 小时' }),
  field(4, '现场联系电话', 'mobile'),
  field(5, '备件快递单号', 'express_number'),
  field(6, '安装位置', 'location'),
  field(7, '客户签字', 'sign'),
  field(8, '检测报告', 'file'),
  field(9, '现场照片', 'shot'),
  field(10, '年折旧额', 'formula'),
  field(12, '所属客户', 'association_object', { data: '{"module":"customer"}' }),
  field(13, '客户编号', 'association_attr', customerAttribute('code', 'text_ipt')),
  field(14, '客户厂区图片', 'association_attr', customerAttribute('pictures', 'banner')),
]

/** Returns a record with values for `fields`. */
export function createRecord(imgRoot: string) {
  const imageUrl = `${imgRoot}machines/machiningCenter.png`
  const file = (id: number, name: string) => ({ id, url: `/img/${name}`, full_url: imgRoot + name, original_name: name })
  const values: [id: number, value: string][] = [
    [1, '00123'],
    [2, longText],
    [3, '36.5'],
    [4, '13800138000'],
    [5, 'SF1234567890123'],
    [6, JSON.stringify({ address: '江苏省苏州市工业园区星湖街 328 号创意产业园 3 号厂房', location: { latitude: 31.26, longitude: 120.73 } })],
    [7, JSON.stringify([{ ...file(1, '签名.png'), full_url: imageUrl }])],
    [8, JSON.stringify([file(2, '第三方检测机构出具的主轴动平衡检测报告（2024 年第一季度）.pdf'), file(3, '振动数据.xlsx')])],
    [9, JSON.stringify([{ ...file(4, '铭牌.png'), full_url: imageUrl }])],
    [10, '128000.00'],
    [12, '苏州恒远精密制造有限公司'],
  ]
  const fieldValueList = values.map(([id, the_value]): FieldValue => ({
    field_name: `e___${id}`,
    the_value,
    field: fields.find(field => field.id === id),
    is_exception: id === 3 ? 1 : 2,
    association_data: id === 12 ? { id: 1, code: '000860', pictures: [imageUrl, `${imageUrl}?2`] } : null,
  }))
  return { ...Object.fromEntries(fieldValueList.map(({ field_name, the_value }) => [field_name, the_value])), fieldValueList }
}

/**
 * Returns the record in the format of customer pages. They have no separate list of fields, so `fieldValueList` also
 * contains the association attributes, which have no value of their own.
 */
export function createScannedRecord(imgRoot: string) {
  const { fieldValueList } = createRecord(imgRoot)
  const attributes = fields.filter(({ type }) => type === 'association_attr')
  return { fieldValueList: [
    ...fieldValueList,
    ...attributes.map((field): FieldValue => ({ field_name: field.name, the_value: '', field })),
  ] }
}
