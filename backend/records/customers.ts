/*
 * Builds the initial records of customers, suppliers and what belongs to them, and returns them as
 * one object with a list per table. `seedCustomers` derives the customers from the company list,
 * gets contacts and addresses from `seedContacts`, and then creates follow-ups that look up both.
 * Varying values are computed from a row's index, and dates count back from the current day.
 * Customers of enterprise 1 have their position in `companies` plus one as ID, and other rows
 * refer to them by it, so the order of that list matters.
 */
import type { NamedOption } from '../../src/types/common'
import type { Address, Customer, CustomerRemind, Linkman, Supplier } from '../../src/types/crm'
import type { StoredLogEntry } from './log'
import { dateDaysAgo, timeDaysAgo } from '../core/time'
import { createOptionValue, createTextValue } from './fields'
import { createPosition, regionPath } from './regions'

/** `area` is the code of a region. `industry` is an option of the first extension field, starting at 1. */
const companies: [name: string, area: number, street: string, industry: number, contact: string][] = [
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
  ['海宁科盛电机有限公司', 330481, '', 6, ''],
  ['常熟中舟船舶配套设备制造与维修服务股份有限公司常熟经济技术开发区分公司', 320581, '通港路 99 号滨江国际商务中心写字楼 B 座 1806 室（请从北门进入并联系前台登记）', 6, '阿卜杜热西提·麦麦提'],
  ['深圳坪山新锐动力有限公司', 440310, '金牛西路 16 号', 1, '彭子轩'],
  ['佛山三水合众铝业有限公司', 440607, '西南街道南丰大道 30 号', 6, '麦兆康'],
  ['青岛城阳凯瑞机电有限公司', 370214, '正阳路 207 号', 6, '迟文静'],
  ['上海松江佳利精工有限公司', 310117, '新桥镇莘砖公路 518 号', 3, '奚国平'],
  ['常熟中联齿轮有限公司', 320581, '黄河路 275 号', 1, '温小勇'],
  ['昆山鼎盛电子科技有限公司', 320583, '前进东路 579 号', 4, '丁盛'],
]

/**
 * ID of a customer with many records, so that each list on the customer's detail page loads more rows when the user
 * scrolls.
 */
export const busyCustomerId = 25

/**
 * A tag's ID is its position here plus one, and customers store these IDs. The formula for
 * `tag_ids` counts modulo 5, so it has to change together with the length of this list.
 */
const tags = ['重点客户', '老客户', '潜在客户', '长期合作', '需回访']
/**
 * The position gives the ID of the supplier, its contact and its address. Supplier addresses take
 * their region from the company at the same position, so this list must not become longer than
 * `companies`.
 */
const supplierNames = ['上海精导传动有限公司', '无锡恒力液压件厂', '深圳光源激光器有限公司', '宁波东钱湖轴承有限公司', '苏州鑫磊钣金加工厂', '杭州伺服电机有限公司', '昆山华通电气成套有限公司', '常州润滑油品经营部', '东莞卓越刀具有限公司', '上海数控系统服务有限公司', '江阴冷却设备厂', '苏州联达气动元件有限公司']
/**
 * Follow-ups take these seven texts in turn. Since 7 is no multiple of 3, the busy customer, who
 * gets every third follow-up, still has all of them.
 */
const followUpTexts = [
  '介绍了五轴设备的交期和付款方式，客户需要内部评审',
  '回访设备运行情况，主轴噪声已消除',
  '客户计划下季度新增两台激光切割机，约下周看样机',
  '确认培训时间，准备操作手册',
  '沟通备件年度框架协议价格',
  '现场测量场地，需加固地基',
  '客户反馈报价偏高，申请折扣中。对方同时在比较另外两家的方案，关注点是交期、质保年限和备件到货速度；采购经理希望月底前拿到最终报价，技术部门还要求补充主轴热变形的实测数据，答应三天内整理好发过去',
]

/**
 * Only adds zeros and never shortens: `pad(7)` is '007', but `pad(1234)` stays '1234'.
 */
export const pad = (number: number, length = 3) => String(number).padStart(length, '0')

/**
 * `more` is spread last, so it sets the owner and can override defaults such as `is_default`. Only
 * IDs divisible by 3 are marked as accurate and get a position. The path of a region can end at
 * the city, in which case `area_code` is undefined.
 */
function createAddress(id: number, area: number, street: string, more: Partial<Address>): Address {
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
    location: id % 3 ? '' : createPosition(area, id),
    is_default: 1,
    del: 2,
    ...more,
  }
}

function seedContacts() {
  // Default contacts get odd IDs and second contacts even ones, so IDs stay unique when a row is
  // left out: index 4 gives 9 and 10. The default comes first, which the follow-ups rely on, as
  // they take the first match. Only even indexes have a second contact. Customer 23 has no contact
  // name and gets none, and the default contact of customer 22 has no mobile number.
  const linkman = companies.flatMap(([, , , , name], index): Linkman[] => !name
    ? []
    : [
        {
          id: index * 2 + 1,
          enterprise_id: 1,
          customer_id: index + 1,
          name,
          mobile: index === 21 ? '' : `137${pad(10000000 + index * 7919, 8)}`,
          is_default: 1,
          fieldValueList: [createTextValue(5, ['设备主管', '采购经理', '总经理'][index % 3])],
          del: 2,
        },
        ...(index % 2
          ? []
          : [{
              id: index * 2 + 2,
              enterprise_id: 1,
              customer_id: index + 1,
              name: ['李师傅', '王工', '刘经理', '小陈'][index % 4],
              mobile: `136${pad(20000000 + index * 6131, 8)}`,
              is_default: 2 as const,
              fieldValueList: [],
              del: 2 as const,
            }]),
      ])
  // Uses the same ID scheme as the contacts, again with the default first. Customers 1, 4, 7 and
  // so on have a second address.
  const addresses = companies.flatMap(([, area, street], index) => !street
    ? []
    : [
        createAddress(index * 2 + 1, area, street, { customer_id: index + 1 }),
        ...(index % 3 ? [] : [createAddress(index * 2 + 2, area, `${street} 二期厂房`, { customer_id: index + 1, is_default: 2 })]),
      ])
  return { linkman, address: addresses }
}

/** Log entries that `seedLog` uses in turn. */
const sampleLog: Partial<StoredLogEntry>[] = [
  { operation_name: '动态', content: '客户的新厂房已封顶，预计两个月后进设备' },
  { operation_name: '变更负责人', content: '由 $userName=周子昂$ 变更为 $userName=陈立峰$', color: '#1989FA' },
  { operation_name: '修改标签' },
  { operation_name: '修改', operation: '首次合作日期' },
]

/**
 * Two of three entries go to the busy customer, and the others are spread by index. Index 24 also
 * results in ID 25, so that customer has 23 of the 34 entries. They run from the oldest, 34 days
 * ago, to yesterday. The sample is spread last to replace the empty `operation_name`.
 */
function seedLog(): StoredLogEntry[] {
  return Array.from({ length: 34 }, (_, index) => ({
    table: 'customer',
    busi_id: index % 3 ? busyCustomerId : index % 26 + 1,
    created_at: timeDaysAgo(34 - index, '17:25'),
    operation_name: '',
    operator_id: index % 4 + 1,
    ...sampleLog[index % sampleLog.length],
  }))
}

export function seedCustomers() {
  // Some indexes are special cases: 21 is disabled, 22 has neither tags nor field values, and 23
  // has all five tags. From index 26 on, customers have no responsible user and `in_sea` is 1.
  // Other customers have one tag, or two if the index is divisible by 3: index 3 gives [4, 1]. The
  // offset of 2 keeps the two tags different.
  const customer: Customer[] = companies.map(([name, , , industry], index) => ({
    id: index + 1,
    enterprise_id: 1,
    code: `KH${pad(index + 1, 4)}`,
    name,
    tag_ids: index === 22 ? [] : index === 23 ? [1, 2, 3, 4, 5] : [index % 5 + 1, ...(index % 3 ? [] : [(index + 2) % 5 + 1])],
    resp_user_id: index < 26 ? [1, 2, 3, 4][index % 4] : null,
    is_enable: index === 21 ? 2 : 1,
    in_sea: index < 26 ? 2 : 1,
    is_supplier: 2,
    remark: '',
    created_at: timeDaysAgo(240 - index * 8, '10:12'),
    updated_at: timeDaysAgo(index % 20 + 1, '15:40'),
    create_user_id: index % 4 + 1,
    fieldValueList: index === 22
      ? []
      : [
          createOptionValue(1, industry),
          createTextValue(2, dateDaysAgo(900 - index * 20)),
          createTextValue(3, 60 + index * 35),
          createOptionValue(4, index % 4 + 1),
        ],
    del: 2,
  }))
  // Customers of enterprise 2 are copies of the first two rows with their own ID, name and users.
  // What isn't overridden stays, including `code`, so KH0001 exists in both enterprises.
  customer.push(...['东莞松山湖创客工场', '惠州仲恺光电有限公司'].map((name, index): Customer => ({
    ...customer[index],
    id: 101 + index,
    enterprise_id: 2,
    name,
    tag_ids: [],
    resp_user_id: 101,
    create_user_id: 101,
    fieldValueList: [],
  })))
  const { linkman, address: addresses } = seedContacts()

  const customer_remind: CustomerRemind[] = Array.from({ length: 52 }, (_, index) => {
    // Every third follow-up belongs to the busy customer. The others stay within customers 1 to
    // 26, the ones with a responsible user.
    const customer_id = index % 3 ? index % 26 + 1 : busyCustomerId
    // The double modulo gives the types 1, 2, 3, 1, so half of the follow-ups have type 1.
    const follow_type = ([1, 2, 3] as const)[index % 4 % 3]
    const customerAddress = addresses.find(row => row.customer_id === customer_id)
    // Only type 1 has a place, and only if the customer has an address. Because both constants are
    // never reassigned, TypeScript knows that `customerAddress` is defined wherever `isVisit` is
    // truthy.
    const isVisit = follow_type === 1 && customerAddress
    return {
      id: index + 1,
      enterprise_id: 1,
      customer_id,
      linkman_id: linkman.find(row => row.customer_id === customer_id)?.id ?? null,
      follow_type,
      content: followUpTexts[index % followUpTexts.length],
      // One week after the follow-up, or now if that would be in the future.
      next_time: index % 5 ? timeDaysAgo(45 - index, '10:00').slice(0, 16) : null,
      location: isVisit ? createPosition(customerAddress.area_code || customerAddress.city_code!, index) : '',
      address: isVisit ? customerAddress.full_address : '',
      user_id: index % 4 + 1,
      created_at: timeDaysAgo(52 - index, '16:08'),
      fieldValueList: [createOptionValue(6, index % 3 + 1)],
      del: 2,
    }
  })

  const supplier: Supplier[] = supplierNames.map((name, index) => ({
    id: index + 1,
    enterprise_id: 1,
    code: `GYS${pad(index + 1)}`,
    name,
    is_enable: 1,
    remark: '',
    created_at: timeDaysAgo(300 - index * 9),
    fieldValueList: [],
    del: 2,
  }))

  return {
    customer,
    customer_tag: tags.map((name, index): NamedOption => ({ id: index + 1, name })),
    /** Which user follows which customer. */
    customer_follow: [1, 3, 8, busyCustomerId].map(customer_id => ({ user_id: 1, customer_id })),
    linkman,
    address: addresses,
    supplier,
    supplier_linkman: supplierNames.map((_, index): Linkman => ({
      id: index + 1,
      enterprise_id: 1,
      supplier_id: index + 1,
      name: ['孙经理', '谢小姐', '袁工'][index % 3],
      mobile: `135${pad(30000000 + index * 5419, 8)}`,
      is_default: 1,
      fieldValueList: [],
      del: 2,
    })),
    supplier_address: supplierNames.map((_, index) =>
      createAddress(index + 1, companies[index][1], `工业园 ${index + 1} 号`, { supplier_id: index + 1 })),
    customer_remind,
    log: seedLog(),
  }
}
