import type { CardLine } from '@/types/card'

const longText = '三号车间冷却塔循环水泵联轴器防护罩松动，运行三十分钟后出现异响并伴随轻微振动，现场已临时紧固。'
const location = JSON.stringify({ address: '江苏省苏州市吴中区吴中大道 2588 号', location: { latitude: 31.26, longitude: 120.63 } })
const users = [{ real_name: '周子昂' }, { real_name: '徐建华' }]
const crafts = ['下料', '粗车', '精车', '铣键槽', '热处理', '外圆磨', '动平衡', '表面处理', '装配', '试机', '检验', '入库']

/** Returns two cards with lines of many types: the first card with values, the second without. */
export function createCards(imgRoot: string): { title: string, items: CardLine[] }[] {
  const imageUrls = [`${imgRoot}machines/machiningCenter.png`, `${imgRoot}machines/pump.png`]
  const filled: CardLine[] = [
    { label: '故障描述', type: 'txt', value: longText.repeat(3) },
    { label: '处理意见', type: 'txt-ellipsis', value: longText.repeat(2) },
    { label: '联系人', type: 'txt', value: '林晓雯', children: { label: '', value: '13800000001', type: 'btn' } },
    { label: '来源', type: 'txt', value: '扫码报修', children: { label: '', value: '客户', type: 'tag' } },
    { label: '紧急程度', type: 'tag', value: '特急', tag_color: 'red' },
    { label: '标签', type: 'tags', value: ['重点客户', '保修期内', '需夜间施工', '需登高作业证', '停机中'].map((name, index) => ({ name, color_tag_class: String(index + 1) })) },
    { label: '报修方式', type: 'enums_tag', value: '电话', tag_color: '2' },
    { label: '电话', type: 'phone', value: '0512-68881234' },
    { label: '值班电话', type: 'txt-phone-array', value: [{ name: '白班', phone: '13800000002' }, { name: '夜班', phone: '13800000003' }] },
    { label: '快递单号', type: 'express_number', value: 'SF1390000000001' },
    { label: '工单编号', type: 'order_number', value: 'WX2024030100017' },
    { label: '位置', type: 'location', value: location },
    { label: '负责人', type: 'user', value: users[0] },
    { label: '处理人', type: 'userChildArr', value: users },
    { label: '协助人', type: 'userArr', value: users },
    { label: '部门', type: 'department', value: { name: '华东服务部' } },
    { label: '检测报告', type: 'look', value: '1' },
    { label: '维保进度', type: 'progress', value: [60, 3, 5] },
    { label: '现场照片', type: 'banner', value: imageUrls },
    { label: '附件', type: 'attachments', value: [{ id: 1, url: '/img/铭牌.png', full_url: `${imgRoot}铭牌.png`, original_name: '铭牌.png' }, { id: 2, url: '/img/a.pdf', full_url: `${imgRoot}a.pdf`, original_name: '维修手册.pdf' }] },
  ]
  const empty = filled.map(({ label, type }): CardLine => ({
    label,
    type,
    value: ['progress', 'tags', 'userChildArr'].includes(type) ? [] : '',
  }))
  return [{ title: 'WX2024030100017', items: filled }, { title: '没有值', items: empty }]
}

export const productionLines: CardLine[] = [
  { type: 'plan_num', value: { num: 1200, total_valid_num: 640.5, waste_num: 3, percent_circle: 0.53, finish_craft_percent: 53 } },
  { type: 'craft_list', value: crafts.map((name, index) => ({ craft_percent: Math.max(0, 100 - index * 20), craft_percent_circle: 1 - index * 0.2, pub_craft: { name } })) },
  { label: '完成', type: 'progress', value: [100, 3, 3] },
]

export const finishedProductionLines: CardLine[] = [
  { type: 'plan_num', value: { num: 80, total_valid_num: 80, percent_circle: 1, finish_craft_percent: 100 } },
]
