import { crm } from '../../src/enums/crm'
import { display } from '../../src/enums/display'
import type { ProduceBill } from '../../src/types/production'
import { getWholePercent, sumField } from '../../src/utils/decimal'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import type { Params } from '../core/params'
import { rejectRequest } from '../core/requestError'
import { crud, entity } from '../core/entity'
import { filterRows, matchesYesNo, paginate } from '../core/query'
import { daysSince } from '../core/time'
import type { Store } from '../records'
import type { GoodsBom } from '../records/production'
import { getGoods } from './goods'
import { getUserSummary } from './people'

const goodsSearch = ['code', 'name', 'goods.name', 'goods.code', 'goods.standard']

const { WAIT_PRODUCE, IN_PRODUCE, FINISH, CANCEL, PAUSE } = crm.PRODUCT_DETAIL_STATUS
const { BLUE, RED, ORANGE, GRAY, GREEN } = display.TAG_COLOR
const statusColors = { [WAIT_PRODUCE.v]: GRAY.v, [IN_PRODUCE.v]: BLUE.v, [FINISH.v]: GREEN.v, [CANCEL.v]: RED.v, [PAUSE.v]: ORANGE.v }
/** Names of the production steps. All production orders have the same ones. */
const crafts = ['下料', '粗加工', '精加工', '装配', '调试检验']

function getStatusDisplay(status: ProduceBill['status']) {
  return {
    status_name: Object.values(crm.PRODUCT_DETAIL_STATUS).find(({ v }) => v === status)?.name,
    status_tag_class: statusColors[status],
  }
}

function countFinishedCrafts({ id, status }: ProduceBill) {
  return status === FINISH.v ? crafts.length : status === IN_PRODUCE.v ? id % crafts.length : 0
}

function describeBill(row: ProduceBill, { store }: Context) {
  const goods = getGoods(store, row.goods_id)
  const contract = store.customer_contract.find(({ id }) => id === row.customer_contract_id)
  const finished = countFinishedCrafts(row)
  const overdue_day = row.status < FINISH.v && row.end_produce_date ? Math.max(0, daysSince(row.end_produce_date)) : 0
  return {
    name: goods?.name,
    // Selectors filter by this key.
    produce_bill_code: row.code,
    goods,
    customer_contract: contract && { id: contract.id, code: contract.code, create_user: getUserSummary(store, contract.create_user_id) },
    ...getStatusDisplay(row.status),
    priority_configure: row.id % 3 ? { id: 1, name: '一般', color: '#1989FA' } : { id: 2, name: '紧急', color: '#EE0A24' },
    is_overdue: overdue_day > 0,
    overdue_day,
    craft_list: crafts.map(craft_name => ({ craft_name })),
    finish_craft_count: finished,
    all_craft_count: crafts.length,
    finish_craft_percent: getWholePercent(finished, crafts.length),
    create_user: getUserSummary(store, row.create_user_id),
  }
}

/** Returns a supplier for the outsourced work of a production order, with a contact and an address. */
function getSupplierDetails({ id }: ProduceBill, store: Store) {
  const supplier = store.supplier[id % store.supplier.length]
  const isOfSupplier = ({ supplier_id }: { supplier_id?: number | null }) => supplier_id === supplier.id
  return {
    supplier,
    supplier_linkman: store.supplier_linkman.find(isOfSupplier)?.name,
    supplier_address: store.supplier_address.find(isOfSupplier)?.full_address,
  }
}

const project = entity('produce_project', {
  codePrefix: 'XM',
  describe: (row, { store }) => {
    const bills = store.produce_bill.filter(({ customer_contract_id, del }) =>
      customer_contract_id === row.customer_contract_id && del !== 1)
    const finished = bills.filter(({ status }) => status === FINISH.v)
    const counts = {
      finish_produce_bill_craft_count: bills.reduce((sum, bill) => sum + countFinishedCrafts(bill), 0),
      produce_bill_craft_total_count: bills.length * crafts.length,
    }
    return {
      ...getStatusDisplay(row.status),
      ...counts,
      produce_bill_total_count: bills.length,
      finish_produce_bill_count: finished.length,
      produce_bill_total_plan_num: sumField(bills, 'num'),
      produce_bill_progress: getWholePercent(counts.finish_produce_bill_craft_count, counts.produce_bill_craft_total_count),
      project_progress: getWholePercent(finished.length, bills.length),
      create_user: getUserSummary(store, row.create_user_id),
    }
  },
})

/** Applies two filters: whether all goods of the order have been put into stock, and whether the order is finished. */
function matchesProgress(row: ProduceBill, { stock_in_progress_status, is_finish }: Params) {
  return matchesYesNo(stock_in_progress_status, row.stock_in_num >= row.num) && matchesYesNo(is_finish, row.status === FINISH.v)
}

const bill = entity('produce_bill', { search: goodsSearch, codePrefix: 'JG', describe: describeBill, filter: matchesProgress })
const outsourced = entity('outsource_produce_bill', {
  search: [...goodsSearch, 'supplier.name'],
  codePrefix: 'WX',
  describe: (row, context) => ({
    ...describeBill(row, context),
    ...getSupplierDetails(row, context.store),
    qualified_num: row.stock_in_num,
  }),
  filter: matchesProgress,
})

/** Returns the goods in a bill of materials or a matching template, with their quantity and supplier. */
function getPartLines(store: Store, { item_list }: GoodsBom) {
  return item_list.map(({ goods_id, num }) => {
    const supplier_id = store.goods_supplier.find(link => link.goods_id === goods_id)?.supplier_id ?? null
    return { ...getGoods(store, goods_id), num, supplier_id, supplier: store.supplier.find(({ id }) => id === supplier_id) }
  })
}

const bom = entity('goods_bom', {
  search: goodsSearch,
  describe: (row, { store }) => {
    const goods = getGoods(store, row.goods_id)
    return { name: goods?.name, code: goods?.code, standard: goods?.standard, small_category: { name_path: goods?.category_path_names } }
  },
})

/**
 * Lists the parts that a production order takes from the stock or returns to it. The quantity is that of the bill of
 * materials, multiplied by the number of goods to produce.
 */
const listNeededParts: Operation = ({ store, params }) => {
  const producedOrder = params.outsource_produce_bill_id
    ? store.outsource_produce_bill.find(({ id }) => id === Number(params.outsource_produce_bill_id))
    : store.produce_bill.find(({ id }) => id === Number(params.produce_bill_id))
  const getStocks = (goods_id: number) =>
    store.goods_stock.filter(row => row.goods_id === goods_id && (!params.ware_id || row.ware_id === Number(params.ware_id)))
  const parts = store.goods_bom.filter(({ goods_id }) => goods_id === producedOrder?.goods_id).flatMap(row => getPartLines(store, row))
  const rows = parts.map(({ num, ...goods }, index) => ({
    id: index + 1,
    goods_id: goods.id,
    name: goods.name,
    goods,
    need_stock_out_num: num * producedOrder!.num,
    already_stock_out_num: index % 3 ? 0 : num,
    stock_total_num: goods.stock_total_num,
    stock_num: sumField(getStocks(goods.id!), 'stock_num'),
    stock_available_num: sumField(getStocks(goods.id!), 'stock_available_num'),
    is_exist_ware: 1,
    del: 2,
  }))
  return paginate(filterRows(rows, { goods_keyword: params.goods_keyword }, ['goods.name', 'goods.code', 'goods.standard']), {})
}

/**
 * Creates the operation that lists the steps of all orders in production. `includesCraft` receives the index of a step.
 */
function createCraftList(includesCraft: (craft: number) => boolean): Operation {
  return (context) => {
    const { store, params } = context
    const rows = bill.getAll(context).filter(({ status }) => status === IN_PRODUCE.v).flatMap((row) => {
      const produce_project = store.produce_project.find(({ customer_contract_id }) => customer_contract_id === row.customer_contract_id)
      return crafts.map((name, craft) => ({
        id: row.id * 10 + craft,
        name,
        pub_craft: { id: craft + 1, name },
        goods_name: row.goods?.name,
        goods_code: row.goods?.code,
        goods_standard: row.goods?.standard,
        code: row.goods?.code,
        standard: row.goods?.standard,
        craft_name: name,
        produce_bill_code: row.code,
        customer_contract_code: row.customer_contract?.code ?? '',
        project_code: produce_project?.code ?? '',
        project_name: produce_project?.name ?? '',
        produce_bill: { id: row.id, code: row.code, goods: row.goods, produce_project },
        ...getSupplierDetails(row as ProduceBill, store),
        num: row.num,
        ratio: craft % 2 ? 1 : 0.5,
        valid_num: craft < countFinishedCrafts(row as ProduceBill) ? row.num : craft % 2,
        del: 2,
      })).filter((_, craft) => includesCraft(craft))
    })
    const found = filterRows(rows, params, [
      'produce_bill_code',
      'name',
      'project_name',
      'customer_contract_code',
      'goods_name',
      'goods_code',
      'goods_standard',
      'supplier.name',
    ])
    return paginate(found.filter(({ valid_num, num, ratio }) => matchesYesNo(params.is_finish, valid_num >= num * ratio)), params)
  }
}

const machine = entity('machine', { search: ['name', 'code', 'standard'] })

const attachModule = entity('craft_attach_module', {
  search: ['title', 'create_user.real_name'],
  describe: (row, { store }) => ({ create_user: getUserSummary(store, row.create_user_id) }),
})

/**
 * Creates the operation that lists possible parents or children of a production order. `canLink` returns whether a
 * listed order can be linked to it.
 */
function createLinkSelector(canLink: (row: ProduceBill, orderId: number) => boolean): Operation {
  return (context) => {
    const orderId = Number(context.params.exclude_id)
    return paginate(bill.select(context).filter(row => row.id !== orderId && canLink(row as ProduceBill, orderId)), context.params)
  }
}

function linkToParent(context: Context, id: unknown, parent_id: number) {
  const child = bill.find(context, id)
  const parent = bill.find(context, parent_id)
  if (child.id === parent.id || parent.parent_id === child.id)
    rejectRequest('加工单不能互为父级')
  Object.assign(child, { parent_id: parent.id, level: crm.PRODUCE_BILL_LEVEL.CHILD.v })
  parent.level = crm.PRODUCE_BILL_LEVEL.PARENT.v
}

const template = entity('matching_template', {
  describe: (row, { store }) => ({
    create_user: getUserSummary(store, row.create_user_id),
    small_category: { name_path: '服务包,年度保养' },
    big_category: { name_path: '' },
    matching_template_item_list: getPartLines(store, row).map(({ num, ...goods }) => ({ num, goods })),
  }),
})

export const publicOperations: Operations = {
  // If the QR code of a production order has opened the app, the sign-in page loads the order's enterprise with this.
  '/produce_bill/progress': ({ store, params }) => ({
    data: store.produce_bill.find(({ id }) => id === Number(params.id)) ?? rejectRequest('加工单不存在'),
  }),
}

export const operations: Operations = {
  ...crud('/produce_bill', bill),
  ...crud('/produce_project', project),
  '/produce_bill/stock_in_produce_bill_selector': bill.list,
  '/autocomplete/produce_bill': bill.list,
  '/produce_return_materiel_bill/produce_bill_select': bill.list,
  '/produce_bill/parent_produce_bill_selector': createLinkSelector(({ parent_id }, orderId) => !parent_id || parent_id !== orderId),
  '/produce_bill/child_produce_bill_selector': createLinkSelector(({ parent_id }) => !parent_id),
  '/produce_bill/link_parent': (context) => {
    linkToParent(context, context.params.id, context.params.parent_id)
    return {}
  },
  '/produce_bill/link_children': (context) => {
    context.params.children_ids.forEach((id: number) => linkToParent(context, id, context.params.id))
    return {}
  },
  '/produce_bill_craft/batch_report_work_craft_list': createCraftList(() => true),
  '/outsource_produce_bill_craft/list': createCraftList(craft => craft === 1 || craft === 2),
  ...crud('/outsource_produce_bill', outsourced),
  '/outsource_produce_bill/stock_in_outsource_produce_bill_selector': outsourced.list,
  '/autocomplete/outsource_produce_bill': outsourced.list,
  '/produce_return_materiel_bill/outsource_produce_bill_select': outsourced.list,
  '/stock_out_bill/production_stock_out_bill_goods_selector': listNeededParts,
  '/produce_return_materiel_bill/production_return_materiel_bill_goods_selector': listNeededParts,
  // `is_enable: false` requests all machines. The usual filter would only return the disabled ones.
  '/machine/list': context => paginate(
    machine.select(context, { ...context.params, is_enable: undefined }).filter(({ is_enable }) => is_enable || !context.params.is_enable),
    context.params,
  ),
  '/craft_attach_module/list': attachModule.list,
  '/goods_bom/list': bom.list,
  '/goods/bom_detail': context => ({ data: getPartLines(context.store, bom.find(context, context.params.goods_bom_id) as GoodsBom) }),
  '/matching_template/list': template.list,
}
