/*
 * Serves goods, their stock, services and the products of customers from the store.
 * `describeGoods` computes the fields that a goods row doesn't store, and stock rows and products
 * embed its result through `getGoods`, so a change there shows up in their responses too. Most
 * special lists follow one pattern: select described rows with an entity, narrow them down
 * further, then paginate. `publicOperations` offers some of the same lists under other paths and
 * is exported separately from `operations`.
 */
import type { Goods } from '../../src/types/goods'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import { crud, entity } from '../core/entity'
import { paginate } from '../core/query'
import { categoryPath, pathNames } from '../records/categories'
import type { Store } from '../records'

/**
 * Sums the stock over all warehouses: rows with 5 and 2.5 give a `stock_total_num` of 7.5, and
 * goods without stock rows get 0. The spread makes a copy, so the stored row stays free of these
 * computed fields.
 */
export function describeGoods(store: Store, row: Goods): Goods {
  return {
    ...row,
    unit: store.unit.find(({ id }) => id === row.unit_id),
    source_name: store.goods_source.find(({ v }) => v === row.source)?.name,
    category_path_ids: categoryPath(store.goods_category, row.category_id).map(({ id }) => id),
    category_path_names: pathNames(store.goods_category, row.category_id),
    stock_total_num: store.goods_stock.filter(({ goods_id }) => goods_id === row.id).reduce((total, { stock_num }) => total + stock_num, 0),
  }
}

/** Returns the goods with this ID, including the fields that `describeGoods` adds, or null if there are none. */
export function getGoods(store: Store, id: unknown) {
  const row = store.goods.find(goods => goods.id === Number(id))
  return row ? describeGoods(store, row) : null
}

const search = ['name', 'code', 'standard']
/**
 * Stock rows and products hold their goods in the field `goods`, so the same keys need this prefix
 * there, as in `goods.name`.
 */
const goodsSearch = search.map(key => `goods.${key}`)

export const goods = entity('goods', {
  search,
  codePrefix: 'SP',
  describe: (row, { store }) => {
    // Omits the stored `fieldValueList`, because it would overwrite the one with field definitions that `entity` adds.
    const { fieldValueList, ...goods } = describeGoods(store, row)
    return goods
  },
  // A missing or empty `goods_source` matches all goods. `Number` lets the text "2" match the
  // stored number 2.
  filter: (row, { goods_source }) => !goods_source || row.source === Number(goods_source),
})

const stock = entity('goods_stock', {
  search: goodsSearch,
  describe: (row, { store }) => ({ goods: getGoods(store, row.goods_id), ware: store.ware.find(({ id }) => id === row.ware_id) }),
  // This reads `row.goods`, which only exists after `describe` has run. `has_stock` restricts the
  // list only if it is 1; any other value also lets rows without stock through.
  filter: (row, { has_stock, goods_is_enable }) =>
    (Number(has_stock) !== 1 || row.stock_num > 0) && (!goods_is_enable || row.goods?.is_enable === Number(goods_is_enable)),
})

const service = entity('service', {
  describe: (row, { store }) => ({
    unit: store.unit.find(({ id }) => id === row.unit_id),
    category_path_names: pathNames(store.service_item_category, row.category_id),
  }),
})

/** Products of customers. The API calls them "single". */
export const single = entity('single', {
  search: ['code', ...goodsSearch],
  // `name`, `standard` and the category fields are copied from the goods to the top level. They
  // are undefined if the goods don't exist.
  describe: (row, { store }) => {
    const customer = store.customer.find(({ id }) => id === row.customer_id)
    const goods = getGoods(store, row.goods_id)
    return {
      name: goods?.name,
      standard: goods?.standard,
      goods,
      category_path_ids: goods?.category_path_ids,
      category_path_names: goods?.category_path_names,
      customer: customer && { id: customer.id, name: customer.name },
      qr_code: { code: row.qr_id },
    }
  },
})

/**
 * Creates the operation that lists the stock of the spare parts for certain machines. `getGoodsIds` returns the goods
 * IDs of these machines.
 */
function createPartsList(getGoodsIds: (context: Context) => unknown[]): Operation {
  // The goods IDs are read for each request, when the returned operation runs, not when the
  // operation is created.
  return (context) => {
    // IDs from a request can be text, but `includes` compares strictly, so "3" has to become 3
    // first.
    const ids = getGoodsIds(context).map(Number)
    // The set holds a part once even if several machines use it: machines with the parts [7, 8]
    // and [8, 9] give 7, 8 and 9. Goods without `part_ids` add nothing.
    const parts = new Set(context.store.goods.filter(({ id }) => ids.includes(id)).flatMap(({ part_ids = [] }) => part_ids))
    // `goods_id` in the request means the machine, while a stock row has the ID of the part there.
    // It is cleared so that it can't act as a filter on the parts.
    return paginate(
      stock.select(context, { ...context.params, goods_id: undefined }).filter(row => parts.has(row.goods_id)),
      context.params,
    )
  }
}

/** For each of these paths, `<path>/goods_selector` returns the same rows as `/goods/list`. */
const selectorPaths = ['/stock_in_bill', '/feedback', '/produce_bill', '/produce_project', '/work_order', '/new_work_order', '/matching_template', '/purchase_bill', '/goods']

export const publicOperations: Operations = {
  '/autocomplete/goods': goods.list,
  '/goods/portal_goods_list': goods.list,
  '/autocomplete/not_login_single': single.list,
  '/end_user/produce_list': single.list,
}

export const operations: Operations = {
  ...crud('/goods', goods),
  ...Object.fromEntries(selectorPaths.map(path => [`${path}/goods_selector`, goods.list])),
  '/customer_contract/contract_create_goods_selector': goods.list,
  '/goods/find_goods_list': goods.list,
  '/category/goods_first_list': ({ store }) => ({ data: store.goods_category.map(({ id, name }) => ({ id, name })) }),
  '/goods/category_goods_list': (context) => {
    // The last node of the path is the requested category itself. Each of its direct children
    // becomes a group, and an unknown category or one without children gives an empty list.
    const subcategories = categoryPath(context.store.goods_category, context.params.category_id).at(-1)?.children ?? []
    // Selects with empty parameters, because the `category_id` of the request is the parent,
    // whereas the groups below need the goods of its children.
    const allGoods = goods.select(context, {})
    return { data: subcategories.map(({ id, name }) => ({ label: name, children: allGoods.filter(row => row.category_id === id) })) }
  },

  ...crud('/goods_stock', stock),
  '/goods_stock/find_stock_not_zero_list': (context) => {
    // Only rows with a positive quantity remain. `num` is text with four decimals, so 2.5 becomes
    // "2.5000".
    const rows = stock.select(context).filter(row => row.stock_num > 0)
    return paginate(rows.map(row => ({ ...row, name: row.goods?.name, num: row.stock_num.toFixed(4) })), context.params)
  },
  '/goods/find_stock_page_list': (context) => {
    // Collects the goods that have a stock row in the warehouse. `ware_id` is a field of stock
    // rows, so it is used here and cleared for the selection of goods below.
    const stockedIds = new Set(stock.select(context, { ware_id: context.params.ware_id }).map(({ goods_id }) => goods_id))
    return paginate(goods.select(context, { ...context.params, ware_id: undefined }).filter(({ id }) => stockedIds.has(id)), context.params)
  },
  '/goods_stock/goods_bom_selector': createPartsList(({ params }) => params.goods_id_list ?? []),
  // Devices aren't linked to goods here, so each one gets the spare parts of one of the first 12 goods (machines).
  '/goods_stock/inspection_plan_goods_bom_selector': createPartsList(({ params }) =>
    [params.goods_id ?? (Number(params.device_id) % 12) + 1]),
  '/goods_stock/goods_stock_warning_tip': ({ store, enterpriseId }) => ({
    data: { is_show_warning_tip: store.goods_stock.some(row => row.enterprise_id === enterpriseId && row.stock_num < row.warning_num) },
  }),

  ...crud('/service', service),
  ...crud('/single', single),
  '/autocomplete/single': single.list,
}
