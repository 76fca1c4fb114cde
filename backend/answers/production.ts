/*
 * Answers requests about production: bills made in house or outsourced, the projects that group
 * them, bills of materials and the parts to take from stock. Progress is not stored but derived
 * from a bill's status and ID, and a project adds up the bills of its contract. `partLines` turns
 * a bill of materials into goods with number and supplier, and the parts picker, the detail of a
 * bill of materials and the templates all build on it.
 */
import { crm } from '../../src/enums/crm'
import { display } from '../../src/enums/display'
import type { ProduceBill } from '../../src/types/production'
import { sumOf, wholePercent } from '../../src/utils/decimal'
import type { Answer, Answers } from '../core/answer'
import { refuse } from '../core/answer'
import type { Context } from '../core/context'
import { crud, entity } from '../core/entity'
import { filterRows, page } from '../core/query'
import { daysSince } from '../core/time'
import type { Store } from '../records'
import type { GoodsBom } from '../records/production'
import { goodsOf } from './goods'
import { personName } from './people'

const goodsSearch = ['code', 'name', 'goods.name', 'goods.code', 'goods.standard']

const { BLUE, RED, GRAY, GREEN } = display.TAG_COLOR
/**
 * The keys are the bill's status; projects use the same colours through `stateOf`.
 */
const billTags = { 1: GRAY.v, 2: BLUE.v, 3: GREEN.v, 4: RED.v }
const crafts = ['下料', '粗加工', '精加工', '装配', '调试检验']

function stateOf(status: ProduceBill['status']) {
  return {
    status_name: Object.values(crm.PRODUCT_DETAIL_STATUS).find(({ v }) => v === status)?.name,
    status_tag_class: billTags[status],
  }
}

/**
 * A finished bill has all 5 crafts done, and one in progress has the remainder of its ID divided
 * by 5, so ID 13 shows 3. That remainder is at most 4, so an unfinished bill does not look
 * complete.
 */
const finishedCrafts = ({ id, status }: ProduceBill) => status === 3 ? crafts.length : status === 2 ? id % crafts.length : 0

function describeBill(row: ProduceBill, { store }: Context) {
  const goods = goodsOf(store, row.goods_id)
  const contract = store.customer_contract.find(({ id }) => id === row.customer_contract_id)
  const finished = finishedCrafts(row)
  // Only bills with a status below 3 and an end date can be overdue. A date still to come would
  // give a negative number, which `Math.max` raises to 0.
  const overdue_day = row.status < 3 && row.end_produce_date ? Math.max(0, daysSince(row.end_produce_date)) : 0
  return {
    name: goods?.name,
    goods,
    customer_contract: contract && { id: contract.id, code: contract.code, create_user: personName(store, contract.create_user_id) },
    ...stateOf(row.status),
    priority_configure: row.id % 3 ? { id: 1, name: '一般', color: '#1989FA' } : { id: 2, name: '紧急', color: '#EE0A24' },
    is_overdue: overdue_day > 0,
    overdue_day,
    craft_list: crafts.map(craft_name => ({ craft_name })),
    finish_craft_count: finished,
    all_craft_count: crafts.length,
    finish_craft_percent: wholePercent(finished, crafts.length),
    create_user: personName(store, row.create_user_id),
  }
}

const project = entity('produce_project', {
  codePrefix: 'XM',
  describe: (row, { store }) => {
    // Bills are tied to a project through the contract they share, and deleted ones are left out.
    const bills = store.produce_bill.filter(({ customer_contract_id, del }) => customer_contract_id === row.customer_contract_id && del !== 1)
    const finished = bills.filter(({ status }) => status === 3)
    // Two bills, one finished and one with 2 crafts done, give 7 of 10 crafts. `project_progress`
    // counts whole bills instead, which is 1 of 2 here.
    const counts = { finish_produce_bill_craft_count: bills.reduce((sum, bill) => sum + finishedCrafts(bill), 0), produce_bill_craft_total_count: bills.length * crafts.length }
    return {
      ...stateOf(row.status),
      ...counts,
      produce_bill_total_count: bills.length,
      finish_produce_bill_count: finished.length,
      produce_bill_total_plan_num: sumOf(bills, 'num'),
      produce_bill_progress: wholePercent(counts.finish_produce_bill_craft_count, counts.produce_bill_craft_total_count),
      project_progress: wholePercent(finished.length, bills.length),
      create_user: personName(store, row.create_user_id),
    }
  },
})

/**
 * In-house and outsourced bills differ only in table and code prefix and share `describeBill`.
 */
const bill = entity('produce_bill', { search: goodsSearch, codePrefix: 'JG', describe: describeBill })
const outsourced = entity('outsource_produce_bill', { search: goodsSearch, codePrefix: 'WX', describe: describeBill })

/** The lines of a bill of materials: each part with its number and its supplier. */
function partLines(store: Store, { item_list }: GoodsBom) {
  return item_list.map(({ goods_id, num }) => {
    // The first supplier linked to the goods is taken; without a link, `supplier_id` is null and
    // `supplier` undefined.
    const supplier_id = store.goods_supplier.find(link => link.goods_id === goods_id)?.supplier_id ?? null
    // The goods are spread into the line, so its `id` is that of the goods; `partsToTake` relies
    // on this for `goods_id`.
    return { ...goodsOf(store, goods_id), num, supplier_id, supplier: store.supplier.find(({ id }) => id === supplier_id) }
  })
}

const bom = entity('goods_bom', {
  search: goodsSearch,
  // A bill of materials shows the name, code and standard of the goods it makes.
  describe: (row, { store }) => {
    const goods = goodsOf(store, row.goods_id)
    return { name: goods?.name, code: goods?.code, standard: goods?.standard, small_category: { name_path: goods?.category_path_names } }
  },
})

/** What a bill takes out of the stock: the parts of its goods, as often as it makes them. */
const partsToTake: Answer = ({ store, params }) => {
  const made = store.produce_bill.find(({ id }) => id === Number(params.produce_bill_id))
  // An unknown bill leaves `made` undefined, no parts are found, and the `made!` below is not
  // reached. If the goods have several bills of materials, the parts of all of them are listed.
  const parts = store.goods_bom.filter(({ goods_id }) => goods_id === made?.goods_id).flatMap(row => partLines(store, row))
  // A part used 2 times in goods of which the bill makes 10 needs 20. The number already taken
  // follows the position in the list: the first, fourth and seventh part show their number for one
  // piece, those between show 0.
  const rows = parts.map(({ num, ...goods }, at) => ({
    id: at + 1,
    goods_id: goods.id,
    name: goods.name,
    goods,
    need_stock_out_num: num * made!.num,
    already_stock_out_num: at % 3 ? 0 : num,
    stock_total_num: goods.stock_total_num,
    is_exist_ware: 1,
    del: 2,
  }))
  // Only the keyword is handed to the filter, and `page` gets no parameters, so other fields of
  // the request do not affect the result.
  return page(filterRows(rows, { goods_keyword: params.goods_keyword }, ['goods.name', 'goods.code', 'goods.standard']), {})
}

const template = entity('matching_template', {
  // `num` is split from the part so that the number stands beside the goods and not inside them.
  describe: (row, { store }) => ({
    create_user: personName(store, row.create_user_id),
    small_category: { name_path: '服务包' },
    big_category: { name_path: '' },
    matching_template_item_list: partLines(store, row).map(({ num, ...goods }) => ({ num, goods })),
  }),
})

/**
 * The bill is returned as stored, without the fields that `describeBill` adds.
 */
export const openAnswers: Answers = {
  // Whoever scans the code of a bill asks to which enterprise it belongs.
  '/produce_bill/progress': ({ store, params }) => ({
    data: store.produce_bill.find(({ id }) => id === Number(params.id)) ?? refuse('加工单不存在'),
  }),
}

export const answers: Answers = {
  ...crud('/produce_bill', bill),
  ...crud('/produce_project', project),
  '/produce_bill/stock_in_produce_bill_selector': bill.list,
  '/autocomplete/produce_bill': bill.list,
  ...crud('/outsource_produce_bill', outsourced),
  '/outsource_produce_bill/stock_in_outsource_produce_bill_selector': outsourced.list,
  '/autocomplete/outsource_produce_bill': outsourced.list,
  '/stock_out_bill/production_stock_out_bill_goods_selector': partsToTake,
  '/goods_bom/list': bom.list,
  '/goods/bom_detail': context => ({ data: partLines(context.store, bom.find(context, context.params.goods_bom_id) as GoodsBom) }),
  '/matching_template/list': template.list,
}
