import type { FieldValue, StoredRecord } from '../../src/types/common'
import { createAbnormalRule, createOptions } from './fieldSeed'
import type { FieldSeed } from './fieldSeed'

interface GalleryRecord extends StoredRecord {
  fieldValueList?: FieldValue[]
}

/** ID of the first field in this file. Each file with fields has its own range of IDs. */
export const firstGalleryFieldId = 9001

/** Returns the settings of a field that shows an attribute of the device in the first field. */
function createDeviceAttribute(has_fields: string, me_type: string) {
  return { data: JSON.stringify({ top_fields: firstGalleryFieldId, has_fields, me_type, me_label: '报修设备' }) }
}

/** Fields for the forms in the component gallery: all field types, a check sheet, and an additional table. */
export const galleryFields: FieldSeed[] = [
  ['gallery', '报修设备', 'association_object', { data: JSON.stringify({ module: 'device' }) }],
  ['gallery', '设备编号', 'association_attr', createDeviceAttribute('code', 'text_ipt')],
  ['gallery', '设备图片', 'association_attr', createDeviceAttribute('avatars', 'banner')],
  ['gallery', '铭牌编号', 'text_ipt', { must_fill: 1, describe: '如 00123' }],
  ['gallery', '额定功率 kW', 'num_ipt'],
  ['gallery', '每月预计电费', 'formula'],
  ['gallery', '购置日期', 'date'],
  ['gallery', '预约上门时间', 'datetime'],
  ['gallery', '紧急程度', 'selector', { must_fill: 1, ...createOptions(['停产', '影响生产', '不影响生产'], '未评估') }],
  ['gallery', '涉及部件', 'multi_selector', createOptions(['主轴', '导轨', '电气柜', '液压站', '冷却系统'], '其他')],
  ['gallery', '联系电话', 'mobile'],
  ['gallery', '电子邮箱', 'email'],
  ['gallery', '备件快递单号', 'express_number'],
  ['gallery', '故障现象与已经采取的措施', 'multi_text_ipt', { describe: '什么时候发生，有什么声音或报警' }],
  ['gallery', '随机资料', 'file'],
  ['gallery', '现场照片', 'shot'],
  ['gallery', '客户签字', 'sign'],
  ['gallery', '安装位置', 'location'],

  ['gallery_sheet', '主轴温度 ℃', 'num_ipt', { must_fill: 1, describe: '空转 10 分钟以后在前轴承处测量', ...createAbnormalRule(10, 65) }],
  ['gallery_sheet', '导轨润滑', 'selector', { ...createOptions(['充足', '偏少', '缺油']), ...createAbnormalRule(null, null, '偏少,缺油') }],
  ['gallery_sheet', '报警记录', 'multi_selector', { ...createOptions(['无', '过载', '超程', '通讯']), ...createAbnormalRule(null, null, '过载,超程,通讯') }],
  ['gallery_sheet', '异响', 'text_ipt', { describe: '没有请填“无”' }],
  ['gallery_sheet', '油位照片', 'shot'],
  ['gallery_sheet', '检查人签字', 'sign'],
  ['ATTACH_MODULE_12', '检测项目', 'text_ipt', { must_fill: 1 }],
  ['ATTACH_MODULE_12', '检测结果', 'selector', createOptions(['合格', '让步接收', '不合格'])],
  ['ATTACH_MODULE_12', '检测日期', 'date'],
]

export const seedGallery = () => ({ gallery: [] as GalleryRecord[], gallery_sheet: [] as GalleryRecord[] })
