/*
 * Builds the catalog tables: goods with their categories, units and sources, stock per warehouse,
 * services, and the products that customers own. Rows refer to each other by position or by fixed
 * ID, so goods 1 to 40 follow the order of goodsRows while categories use explicit numbers. Goods
 * are created first because stock and sold products are derived from them. A few entries with IDs
 * from 101 belong to the second enterprise and are appended afterwards, which keeps positions in
 * the first part intact.
 */
import type { CategoryNode, NamedOption } from '../../src/types/common'
import type { Goods, GoodsStock, ServiceItem, SingleProduct } from '../../src/types/goods'
import { getImageUrl } from '../images/index'
import { categoryNode } from './categories'
import { createTextValue } from './fields'

/**
 * The rows of `goodsRows` use the IDs of the subcategories (11 to 13 here), not the ID of the
 * parent.
 */
const machines = categoryNode(10, '整机设备', [categoryNode(11, '加工中心'), categoryNode(12, '激光设备'), categoryNode(13, '自动化单元')])
/**
 * The order of the goods follows these subcategories: 13 to 18 are mechanical, 19 to 27 electrical
 * and 28 to 34 wearing parts. The `part_ids` of machines depend on that.
 */
const parts = categoryNode(20, '备品备件', [categoryNode(21, '机械件'), categoryNode(22, '电气件'), categoryNode(23, '易损件')])
const supplies = categoryNode(30, '辅料耗材', [categoryNode(31, '油品'), categoryNode(32, '刀具')])
const goodsCategory: CategoryNode[] = [machines, parts, supplies]

/**
 * Position plus 1 is the unit ID. Services use unit 7, the last one, so add new units at the end.
 */
const units = ['台', '套', '件', '个', '桶', '米', '次']
/**
 * `as const` keeps the literal names; the IDs 1 to 3 come from the position, as with units.
 */
const sources = ['自产', '外协加工', '外购'] as const

/**
 * Other files rely on the first 12 goods being machines. `source` and `unit` are positions in `sources` and `units`,
 * starting at 1.
 */
const goodsRows: [name: string, model: string, categoryId: number, source: 1 | 2 | 3, unit: number, price: number, icon: string][] = [
  ['立式加工中心', 'LZ-V850', 11, 1, 1, 386000, 'machiningCenter'],
  ['立式加工中心', 'LZ-V1160', 11, 1, 1, 528000, 'machiningCenter'],
  ['卧式加工中心', 'LZ-H630', 11, 1, 1, 965000, 'horizontalMachine'],
  ['龙门加工中心', 'LZ-G2016', 11, 1, 1, 1280000, 'gantry'],
  ['五轴联动加工中心', 'LZ-U400', 11, 1, 1, 1850000, 'machiningCenter'],
  ['光纤激光切割机', 'LZ-F3015 6kW', 12, 1, 1, 648000, 'laser'],
  ['光纤激光切割机', 'LZ-F6025 12kW', 12, 1, 1, 1360000, 'laser'],
  ['激光打标机', 'LZ-M20', 12, 1, 1, 58000, 'station'],
  ['手持激光焊接机', 'LZ-W1500', 12, 1, 1, 76000, 'ElectricDrill'],
  ['六轴机器人上下料单元', 'LZ-R12', 13, 1, 2, 298000, 'robot'],
  ['自动装配线', 'LZ-A8 八工位', 13, 1, 2, 860000, 'line'],
  ['视觉检测工作站', 'LZ-VS3', 13, 1, 2, 168000, 'station'],
  ['高速主轴', 'BT40-12000rpm', 21, 2, 4, 26800, 'motor'],
  ['滚珠丝杠', 'SFU4010-1200', 21, 3, 3, 2980, 'ThreeSlashes'],
  ['直线导轨', 'HGW30-1500', 21, 3, 3, 1260, 'Slide'],
  ['刀库总成', '24T 圆盘式', 21, 2, 2, 18600, 'MultiCircular'],
  ['联轴器', 'D40L66', 21, 3, 4, 180, 'Link'],
  ['气动卡盘', '8寸', 21, 3, 4, 3600, 'RoundSocket'],
  ['伺服电机', '3kW 15N·m', 22, 3, 3, 3850, 'motor'],
  ['伺服驱动器', '3kW', 22, 3, 4, 4200, 'DatabasePower'],
  ['数控系统', '五轴总线式', 22, 3, 2, 58000, 'ComputerOne'],
  ['变频器', '7.5kW', 22, 3, 4, 2650, 'Adjustment'],
  ['接近开关', 'M12 NPN', 22, 3, 4, 45, 'Switch'],
  ['开关电源', '24V 10A', 22, 3, 4, 168, 'PowerSupply'],
  ['激光器', '6kW 光纤', 22, 3, 4, 198000, 'Light'],
  ['操作面板', 'LZ-OP10', 22, 1, 4, 1680, 'SettingConfig'],
  ['电磁阀', '4V210-08', 22, 3, 4, 95, 'SwitchButton'],
  ['保护镜片', 'D37×7', 23, 3, 4, 68, 'Glasses'],
  ['切割喷嘴', '双层 2.0', 23, 3, 4, 25, 'Cone'],
  ['陶瓷环', 'D32', 23, 3, 4, 58, 'Ring'],
  ['主轴皮带', '8M-1200', 23, 3, 3, 135, 'Belt'],
  ['防护罩', 'X轴 850', 23, 2, 3, 960, 'Shield'],
  ['油封', 'TC 45×62×8', 23, 3, 4, 12, 'Round'],
  ['滤芯', '10μm', 23, 3, 4, 86, 'Filter'],
  ['导轨油', '68# 18L', 31, 3, 5, 320, 'Petrol'],
  ['切削液', '半合成 20L', 31, 3, 5, 420, 'Bottle'],
  ['主轴冷却油', '10# 18L', 31, 3, 5, 460, 'Petrol'],
  ['整体硬质合金立铣刀', 'D10 4刃', 32, 3, 4, 128, 'Needle'],
  ['可转位面铣刀盘', 'D63 5刃', 32, 3, 4, 680, 'SettingTwo'],
  ['刀柄', 'BT40-ER32', 32, 3, 4, 165, 'Flashlight'],
]

/**
 * The category IDs 41 to 43 are defined in the `service_item_category` that `seedGoods` returns.
 */
const services: [name: string, categoryId: number, price: number][] = [
  ['设备安装调试', 41, 6000],
  ['操作培训', 41, 2000],
  ['上门检修', 42, 600],
  ['主轴维修', 42, 4800],
  ['精度校准', 42, 2600],
  ['年度保养', 43, 5200],
  ['季度保养', 43, 1600],
  ['激光器清洁', 43, 900],
  ['搬迁移机', 41, 8000],
  ['软件升级', 42, 1200],
  ['电气改造', 42, 6800],
  ['远程诊断', 42, 200],
]

/**
 * The result isn't cloned here, and `avatars` arrays are shared between goods and the products
 * made from them.
 */
export function seedGoods() {
  // Goods IDs are the index plus 1, so `goods[n]` has ID n + 1. A machine's `part_ids` pick one
  // mechanical part (13 to 18), three fixed electrical parts and one wearing part (28 to 34):
  // index 8 gets 15, 19, 20, 23 and 29. Adding a row in the middle would make these point to
  // different goods.
  const goods: Goods[] = goodsRows.map(([name, standard, category_id, source, unit_id, selling_money, icon], index) => ({
    id: index + 1,
    enterprise_id: 1,
    name,
    code: `SP${String(index + 1).padStart(4, '0')}`,
    standard,
    source,
    unit_id,
    category_id,
    selling_money,
    avatars: [getImageUrl(`machines/${icon}`)],
    attachments: [],
    is_enable: index === 8 ? 2 : 1,
    // Spare parts of the machine: some electrical parts that all machines have, and two others.
    part_ids: index < 12 ? [13 + index % 6, 19, 20, 23, 28 + index % 7] : [],
    fieldValueList: index < 12 ? [createTextValue(14, index % 2 ? 12 : 24)] : [],
    del: 2,
  }))
  // Copies of three machines that keep their category, source, unit, picture and parts. Their IDs
  // start at 101, so the rule that the index plus 1 is the ID doesn't hold for them.
  goods.push(
    { ...goods[9], id: 101, enterprise_id: 2, name: '桌面点胶机', code: 'QH001', standard: 'QH-D331', selling_money: 18800 },
    { ...goods[10], id: 102, enterprise_id: 2, name: '皮带输送线', code: 'QH002', standard: 'QH-C300', selling_money: 9600 },
    { ...goods[11], id: 103, enterprise_id: 2, name: '自动锁螺丝机', code: 'QH003', standard: 'QH-S441', selling_money: 32800 },
  )

  // The order matters: machines are stocked only in the first warehouse, other goods in both.
  const ware: NamedOption[] = [{ id: 1, name: '苏州总仓' }, { id: 2, name: '东莞备件仓' }]
  // The filter leaves out goods 101 to 103, because these rows all get enterprise 1.
  const goods_stock: GoodsStock[] = goods
    .filter(({ id }) => id <= 40)
    .flatMap(({ id }) => ware.slice(0, id > 12 ? 2 : 1).map(({ id: ware_id }) => {
      // Machines have 0 to 3 in stock, other goods 0 to 45. Goods 13 has 91 % 46 = 45 in the first
      // warehouse and 182 % 46 = 44 in the second.
      const stock_num = id <= 12 ? id % 4 : (id * 7 * ware_id) % 46
      // The ID joins goods and warehouse, so goods 34 in warehouse 2 is stock 342, which
      // inspection records use for consumed parts. This stays unique while warehouse IDs have one
      // digit. `Math.max` matters for goods 23 in warehouse 2: its stock is 0, and subtracting 2
      // would give a negative available number.
      return {
        id: id * 10 + ware_id,
        enterprise_id: 1,
        goods_id: id,
        ware_id,
        stock_num,
        stock_available_num: Math.max(0, stock_num - id % 3),
        warning_num: id > 12 ? 5 : 0,
        del: 2,
      }
    }))

  // Codes are padded to three digits, so the first service is FW001.
  const service: ServiceItem[] = services.map(([name, category_id, sale_price], index) => ({
    id: index + 1,
    enterprise_id: 1,
    name,
    code: `FW${String(index + 1).padStart(3, '0')}`,
    category_id,
    sale_price,
    unit_id: 7,
    is_enable: 1,
    del: 2,
  }))

  // Products that customers have bought.
  const single: SingleProduct[] = Array.from({ length: 24 }, (_, index) => ({
    id: index + 1,
    enterprise_id: 1,
    code: `LZ24${String(index * 37 + 101).padStart(5, '0')}`,
    goods_id: index % 12 + 1,
    customer_id: index % 15 + 1,
    in_guarantee: index % 3 === 2 ? 2 : 1,
    avatars: goods[index % 12].avatars,
    qr_id: `S${1000 + index}`,
    fieldValueList: [],
    del: 2,
  }))
  // Goods 101 is the first of the copies added above. The picture and guarantee state still come
  // from the first product.
  single.push({ ...single[0], id: 101, enterprise_id: 2, code: 'QH240001', goods_id: 101, customer_id: 101, qr_id: 'S2001' })

  // Units and sources get their IDs from the array position here, matching the numbers in
  // `goodsRows`.
  return {
    goods,
    goods_stock,
    ware,
    service,
    single,
    unit: units.map((name, index): NamedOption => ({ id: index + 1, name })),
    goods_source: sources.map((name, index) => ({ id: index + 1, v: index + 1, name })),
    goods_category: goodsCategory,
    service_item_category: [
      categoryNode(40, '服务项目', [categoryNode(41, '安装培训'), categoryNode(42, '维修改造'), categoryNode(43, '保养')]),
    ],
  }
}
