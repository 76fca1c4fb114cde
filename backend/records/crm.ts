import type { NamedOption } from '../../src/types/common'
import type { Address, ContractItem, ContractQuotationBill, Customer, CustomerContract, CustomerRemind, FilterView, Linkman, Supplier } from '../../src/types/crm'
import type { Goods } from '../../src/types/goods'
import { dayAgo, daysAgo } from '../core/time'
import { optionValue, textValue } from './fields'
import { regionPath } from './regions'

/** Name, district, street, industry, contact. */
const companies: [string, number, string, number, string][] = [
  ['昆山瑞诚精密模具有限公司', 320583, '长江北路 228 号', 2, '张伟明'],
  ['无锡博远汽车零部件有限公司', 320214, '锡士路 66 号', 1, '蒋丽华'],
  ['上海睿康医疗器械有限公司', 310114, '叶城路 1288 号', 3, '沈斌'],
  ['苏州恒升机械制造有限公司', 320506, '东吴南路 31 号', 6, '顾建平'],
  ['常州宏图轨道装备有限公司', 320412, '武宜中路 90 号', 6, '钱永强'],
  ['宁波海曙金属制品有限公司', 330203, '丽园北路 755 号', 6, '俞海燕'],
  ['杭州云启智能科技有限公司', 330108, '江南大道 3688 号', 4, '楼晓东'],
  ['嘉兴嘉禾五金有限公司', 330402, '凌公塘路 3339 号', 6, '朱雪芬'],
  ['南京航锐精密制造有限公司', 320115, '将军大道 19 号', 5, '葛志远'],
  ['太仓德信模塑有限公司', 320585, '宁波东路 77 号', 2, '陆文娟'],
  ['东莞长安明辉五金制品厂', 441900, '长安镇振安西路 12 号', 4, '叶明辉'],
  ['深圳创联电子有限公司', 440306, '沙井街道新沙路 456 号', 4, '曾丽'],
  ['佛山顺德金砺电器有限公司', 440606, '容桂大道北 88 号', 6, '梁耀光'],
  ['广州穗丰汽车配件有限公司', 440112, '开创大道 1936 号', 1, '邓国辉'],
  ['青岛海岳重工有限公司', 370211, '前湾港路 579 号', 6, '王培军'],
  ['济南泉信数控有限公司', 370112, '工业北路 60 号', 6, '孟庆海'],
  ['北京天枢精密有限公司', 110112, '景盛南四街 15 号', 5, '冯晓蕾'],
  ['张家港华泰压力容器有限公司', 320582, '杨舍镇东苑路 8 号', 6, '缪建国'],
  ['江阴天工锻造有限公司', 320281, '澄江中路 159 号', 1, '包志刚'],
  ['上海申远自动化有限公司', 310112, '元江路 5500 号', 6, '吕佳'],
  ['苏州工坊五金有限公司', 320507, '澄阳路 116 号', 6, '范志鹏'],
  ['余姚美佳塑料模具厂', 330211, '骆驼街道慈海南路 27 号', 2, '施美佳'],
  ['海宁科盛电机有限公司', 330481, '硖川路 398 号', 6, '褚卫星'],
  ['常熟中舟船配有限公司', 320581, '通港路 99 号', 6, '季亮'],
  ['深圳坪山新锐动力有限公司', 440310, '金牛西路 16 号', 1, '彭子轩'],
  ['佛山三水合众铝业有限公司', 440607, '西南街道南丰大道 30 号', 6, '麦兆康'],
  ['青岛城阳凯瑞机电有限公司', 370214, '正阳路 207 号', 6, '迟文静'],
  ['上海松江佳利精工有限公司', 310117, '新桥镇莘砖公路 518 号', 3, '奚国平'],
  ['常熟中联齿轮有限公司', 320581, '黄河路 275 号', 1, '温小勇'],
  ['昆山鼎盛电子科技有限公司', 320583, '前进东路 579 号', 4, '丁盛'],
]

const tags = ['重点客户', '老客户', '潜在客户', '长期合作', '需回访']
const suppliers = ['上海精导传动有限公司', '无锡恒力液压件厂', '深圳光源激光器有限公司', '宁波东钱湖轴承有限公司', '苏州鑫磊钣金加工厂', '杭州伺服电机有限公司', '昆山华通电气成套有限公司', '常州润滑油品经营部', '东莞卓越刀具有限公司', '上海数控系统服务有限公司', '江阴冷却设备厂', '苏州联达气动元件有限公司']
const visits = ['介绍了五轴设备的交期和付款方式，客户需要内部评审', '回访设备运行情况，主轴噪声已消除', '客户计划下季度新增两台激光切割机，约下周看样机', '确认培训时间，准备操作手册', '沟通备件年度框架协议价格', '现场测量场地，需加固地基', '客户反馈报价偏高，申请折扣中']

const pad = (number: number, length = 3) => String(number).padStart(length, '0')

function address(id: number, area: number, street: string, more: Partial<Address>): Address {
  const path = regionPath(area)
  return {
    id,
    enterprise_id: 1,
    province_code: path[0].code,
    city_code: path[1].code,
    area_code: path[2]?.code,
    address: street,
    full_address: [...path.map(({ name }) => name), street].join(' '),
    is_accurate: id % 3 ? 2 : 1,
    location: id % 3 ? '' : `${(120.5 + id % 10 / 20).toFixed(4)},${(31.2 + id % 7 / 20).toFixed(4)}`,
    is_default: 1,
    del: 2,
    ...more,
  }
}

function items(goods: Goods[], first: number, owner: Partial<ContractItem>): ContractItem[] {
  // Every document sells a machine and some parts for it.
  const chosen = [goods[first % 12], goods[12 + first % 16], goods[28 + first % 9]].slice(0, 2 + first % 2)
  return chosen.map((item, index) => {
    const num = index ? 2 + (first + index) % 6 : 1 + first % 2
    const money = item.selling_money * num
    const discount = first % 4 ? 10 : 9.5
    const after = money * discount / 10
    return { id: first * 10 + index + 1, goods_id: item.id, unit_price: item.selling_money, num, money, discount, discount_money: money - after, after_discount_money: after, remark: '', attachment_list: [], put_into_produce_num: 0, stock_out_num: 0, purchase_num: 0, fieldValueList: [], ...owner }
  })
}

const sum = (lines: ContractItem[], key: 'after_discount_money' | 'num') => lines.reduce((total, line) => total + line[key], 0)

export function seedCrm(goods: Goods[]) {
  const customer: Customer[] = companies.map(([name, , , industry], index) => ({
    id: index + 1,
    enterprise_id: 1,
    code: `KH${pad(index + 1, 4)}`,
    name,
    tag_ids: [index % 5 + 1, ...(index % 3 ? [] : [(index + 2) % 5 + 1])],
    resp_user_id: index < 26 ? [1, 2, 3, 4][index % 4] : null,
    is_enable: index === 21 ? 2 : 1,
    in_sea: index < 26 ? 2 : 1,
    is_supplier: 2,
    remark: '',
    created_at: daysAgo(240 - index * 8, '10:12'),
    updated_at: daysAgo(index % 20 + 1, '15:40'),
    create_user_id: index % 4 + 1,
    fieldValueList: [optionValue(1, industry), textValue(2, dayAgo(900 - index * 20)), textValue(3, 60 + index * 35), optionValue(4, index % 4 + 1)],
    del: 2,
  }))
  customer.push(...['东莞松山湖创客工场', '惠州仲恺光电有限公司'].map((name, index): Customer => ({
    ...customer[index],
    id: 101 + index,
    enterprise_id: 2,
    name,
    tag_ids: [],
    resp_user_id: 101,
    fieldValueList: [],
  })))

  const linkman: Linkman[] = companies.flatMap(([, , , , name], index) => [
    { id: index * 2 + 1, enterprise_id: 1, customer_id: index + 1, name, mobile: `137${pad(10000000 + index * 7919, 8)}`, is_default: 1, fieldValueList: [textValue(5, ['设备主管', '采购经理', '总经理'][index % 3])], del: 2 },
    ...(index % 2
      ? []
      : [{ id: index * 2 + 2, enterprise_id: 1, customer_id: index + 1, name: ['李师傅', '王工', '刘经理', '小陈'][index % 4], mobile: `136${pad(20000000 + index * 6131, 8)}`, is_default: 2 as const, fieldValueList: [], del: 2 as const }]),
  ])
  const addresses = companies.flatMap(([, area, street], index) => [
    address(index * 2 + 1, area, street, { customer_id: index + 1 }),
    ...(index % 3 ? [] : [address(index * 2 + 2, area, `${street} 二期厂房`, { customer_id: index + 1, is_default: 2 })]),
  ])

  const supplier: Supplier[] = suppliers.map((name, index) => ({ id: index + 1, enterprise_id: 1, code: `GYS${pad(index + 1)}`, name, is_enable: 1, remark: '', created_at: daysAgo(300 - index * 9), fieldValueList: [], del: 2 }))

  /** What a document takes over from its customer. */
  const party = (index: number) => {
    const place = addresses.find(({ customer_id }) => customer_id === index + 1)!
    return { customer_id: index + 1, linkman_id: index * 2 + 1, customer_address_id: place.id, province_code: place.province_code, city_code: place.city_code, area_code: place.area_code, address: place.address, full_address: place.full_address }
  }

  const contract_quotation_bill: ContractQuotationBill[] = Array.from({ length: 14 }, (_, index) => {
    const id = index + 1
    const item_list = items(goods, index + 3, { contract_quotation_bill_id: id })
    const audit_status = ([2, 2, 1, 3] as const)[index % 4]
    return {
      id,
      enterprise_id: 1,
      code: `BJ${dayAgo(80 - index * 5).replaceAll('-', '')}${pad(id)}`,
      ...party(index * 2),
      audit_status,
      ...(audit_status !== 1 && { audit_user_id: 1, audit_time: daysAgo(79 - index * 5, '16:20'), audit_remark: audit_status === 3 ? '折扣超出权限，请重新报价' : '' }),
      quotation_date: dayAgo(80 - index * 5),
      delivery_date: dayAgo(20 - index * 6),
      item_list,
      money: sum(item_list, 'after_discount_money'),
      sale_total_num: sum(item_list, 'num'),
      sales_user_id: index % 3 + 2,
      remark: '含运费，不含吊装',
      create_user_id: index % 3 + 2,
      created_at: daysAgo(80 - index * 5, '11:05'),
      fieldValueList: [textValue(10, dayAgo(50 - index * 5))],
      del: 2,
    }
  })

  const customer_contract: CustomerContract[] = Array.from({ length: 26 }, (_, index) => {
    const id = index + 1
    const item_list = items(goods, index, { customer_contract_id: id })
    const money = sum(item_list, 'after_discount_money')
    const status = ([3, 3, 2, 3, 1, 3, 4] as const)[index % 7]
    const isPassed = status === 3
    const source = contract_quotation_bill.find(bill => isPassed && bill.audit_status === 2 && bill.customer_id === index + 1)
    return {
      id,
      enterprise_id: 1,
      code: `HT${dayAgo(130 - index * 5).replaceAll('-', '')}${pad(id)}`,
      ...party(index),
      status,
      ...([3, 4].includes(status) && { audit_user_id: 1, audit_time: daysAgo(129 - index * 5, '17:10'), audit_remark: isPassed ? '同意' : '交货期需与生产确认' }),
      has_tax: index % 5 ? 1 : 2,
      is_producing: isPassed && index % 2 ? 1 : 2,
      item_list,
      money,
      advance: Math.round(money * 0.3),
      sale_total: sum(item_list, 'num'),
      income_money: isPassed ? Math.round(money * [0.3, 0.6, 1][index % 3]) : 0,
      expend_money: isPassed ? 1200 + index * 150 : 0,
      finish_invoice_total: isPassed && index % 3 === 2 ? money : 0,
      sale_expense_total: isPassed ? 600 + index * 40 : 0,
      delivery_date: dayAgo(60 - index * 5),
      finish_date: isPassed && index < 10 ? dayAgo(62 - index * 5) : '',
      contract_quotation_bill_id: source?.id ?? null,
      remark: index % 4 ? '' : '请随机附带两套易损件',
      create_user_id: index % 3 + 2,
      created_at: daysAgo(130 - index * 5, '14:25'),
      fieldValueList: [optionValue(7, index % 3 + 1), textValue(8, '整机质保一年，主轴质保两年')],
      del: 2,
    }
  })

  const customer_remind: CustomerRemind[] = Array.from({ length: 36 }, (_, index) => {
    const follow_type = ([1, 2, 3] as const)[index % 3]
    const place = addresses.find(({ customer_id }) => customer_id === index % 24 + 1)!
    return {
      id: index + 1,
      enterprise_id: 1,
      customer_id: index % 24 + 1,
      linkman_id: index % 24 * 2 + 1,
      follow_type,
      content: visits[index % visits.length],
      next_time: index > 28 ? daysAgo(index - 40, '10:00').slice(0, 16) : null,
      has_remind: 2,
      location: follow_type === 1 ? `${(120.6 + index / 200).toFixed(4)},${(31.25 + index / 300).toFixed(4)}` : '',
      address: follow_type === 1 ? place.full_address : '',
      user_id: index % 4 + 1,
      created_at: daysAgo(36 - index, '16:08'),
      fieldValueList: [optionValue(6, index % 3 + 1)],
      del: 2,
    }
  })

  return {
    customer,
    customer_tag: tags.map((name, index): NamedOption => ({ id: index + 1, name })),
    /** Who follows which customer. */
    customer_follow: [1, 3, 8].map(customer_id => ({ user_id: 1, customer_id })),
    linkman,
    address: addresses,
    supplier,
    supplier_linkman: suppliers.map((_, index): Linkman => ({ id: index + 1, enterprise_id: 1, supplier_id: index + 1, name: ['孙经理', '谢小姐', '袁工'][index % 3], mobile: `135${pad(30000000 + index * 5419, 8)}`, is_default: 1, fieldValueList: [], del: 2 })),
    supplier_address: suppliers.map((_, index) => address(index + 1, companies[index][1], `工业园 ${index + 1} 号`, { supplier_id: index + 1 })),
    customer_remind,
    contract_quotation_bill,
    customer_contract,
    filter_view: [
      { id: 1, name: '全部合同', type: 9, quick_filter: ['status', 'is_producing', 'created_at'], display_fields: [] },
      { id: 2, name: '本月跟进', type: 9, quick_filter: ['status', 'created_at', 'e___7'], display_fields: [] },
    ] as FilterView[],
  }
}
