export const teams = [
  { id: 1, name: '华东服务组' },
  { id: 2, name: '华南服务组', is_enable: false },
  { id: 3, name: '华北服务组' },
  { id: 4, name: '大型离心式空气压缩机与冷冻式干燥机现场安装调试及巡回保养服务组' },
  { id: 5, name: '西南服务组' },
]

export const faults = [
  { the_key: 1, the_value: '漏油', del: false },
  { the_key: 2, the_value: '异响', del: false },
  { the_key: 3, the_value: '皮带断裂（停用）', del: true },
  { the_key: 4, the_value: '温度过高', del: false },
]

export const tags = ['重点客户', '年度保养', '华东', '出口', '代理商'].map((name, i) => ({ id: i + 1, name }))

export const departments = [
  {
    id: 1,
    name: '服务部',
    children: [
      { id: 11, name: '安装组' },
      { id: 12, name: '维修组', children: [{ id: 121, name: '白班' }, { id: 122, name: '夜班' }] },
    ],
  },
  { id: 2, name: '销售部', children: [{ id: 21, name: '直销' }, { id: 22, name: '渠道' }] },
  { id: 3, name: '财务部' },
]

export const manyNodes = Array.from({ length: 40 }, (_, i) => ({ id: i + 1, name: `设备类别 ${i + 1}` }))
