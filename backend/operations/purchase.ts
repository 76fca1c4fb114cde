import { display } from '../../src/enums/display'
import { getWholePercent, multiply, sumField } from '../../src/utils/decimal'
import type { Operation, Operations } from '../core/operation'
import { crud, entity } from '../core/entity'
import { paginate } from '../core/query'
import type { Store } from '../records'
import { getGoods, goods } from './goods'
import { getUserSummary } from './people'

const findSupplier = (store: Store, supplierId: unknown) => store.supplier.find(({ id }) => id === supplierId)

const { GREEN, RED, ORANGE } = display.TAG_COLOR
const auditStatusDisplay = { 1: ['通过', GREEN.v], 2: ['退回', RED.v], 3: ['待审', ORANGE.v] } as const

const bill = entity('purchase_bill', {
  search: ['code', 'supplier.name'],
  codePrefix: 'CG',
  describe: (row, { store }) => {
    const items = store.purchase_bill_item.filter(({ purchase_id }) => purchase_id === row.id)
    const contract = store.customer_contract.find(({ id }) => id === row.customer_contract_id)
    const money = sumField(items.map(({ num, unit_price }) => ({ money: multiply(num, unit_price) })), 'money')
    const isPaid = row.already_payment_money! >= money
    return {
      supplier: findSupplier(store, row.supplier_id),
      customer_contract: contract && { id: contract.id, code: contract.code },
      money,
      payment_progress: getWholePercent(row.already_payment_money, money),
      purchase_total_num: sumField(items, 'num'),
      already_stock_in_num: sumField(items, 'already_stock_in_num'),
      purchase_user: getUserSummary(store, row.purchase_user_id),
      audit_status_name: auditStatusDisplay[row.audit_status][0],
      audit_status_tag_class: auditStatusDisplay[row.audit_status][1],
      settle_status: isPaid ? 1 : 2,
      settle_status_name: isPaid ? '已结算' : '待结算',
      settle_status_tag_class: isPaid ? GREEN.v : ORANGE.v,
    }
  },
})

function createLineEntity(table: 'purchase_bill_item' | 'purchase_plan_item', documentTable: 'purchase_bill' | 'purchase_plan') {
  return entity(table, {
    search: ['goods.name', 'goods.code', 'goods.standard', `${documentTable}.code`, 'supplier.name'],
    describe: (row, { store }) => {
      const goods = getGoods(store, row.goods_id)
      const document = store[documentTable].find(({ id }) => id === row.purchase_id)
      const supplier = findSupplier(store, document?.supplier_id)
      return {
        name: goods?.name,
        goods,
        stock_total_num: goods?.stock_total_num,
        category_path_names: goods?.category_path_names,
        supplier,
        [documentTable]: document && { ...document, supplier },
      }
    },
  })
}

/** Lists all goods, with their first supplier and the names of all their suppliers. */
const listGoodsWithSuppliers: Operation = (context) => {
  const { data, count } = paginate(goods.select(context), context.params)
  return {
    count,
    data: data.map((row) => {
      const links = context.store.goods_supplier.filter(({ goods_id }) => goods_id === row.id)
      const suppliers = links.map(({ supplier_id }) => findSupplier(context.store, supplier_id))
      return { ...row, supplier: suppliers[0], supplier_names: suppliers.map(supplier => supplier?.name).join(',') }
    }),
  }
}

const billLine = createLineEntity('purchase_bill_item', 'purchase_bill')
const planLine = createLineEntity('purchase_plan_item', 'purchase_plan')

export const operations: Operations = {
  ...crud('/purchase_bill', bill),
  '/purchase_bill/purchase_bill_goods_selector': billLine.list,
  '/purchase_bill_item/stock_in_list': billLine.list,
  '/purchase_plan/purchase_plan_goods_selector': planLine.list,
  '/purchase_plan/goods_selector': listGoodsWithSuppliers,

  '/goods_supplier/get_supplier_list': ({ store, params: { goods_id, name = '' } }) => ({
    data: store.goods_supplier
      .filter(link => link.goods_id === Number(goods_id))
      .map(link => ({ ...link, supplier: findSupplier(store, link.supplier_id) }))
      .filter(({ supplier }) => supplier?.name.includes(name)),
  }),
  '/goods_supplier/batch_edit': ({ store, enterpriseId, params: { goods_id, supplier_id_array = [] } }) => {
    const others = store.goods_supplier.filter(link => link.goods_id !== Number(goods_id))
    const nextId = Math.max(0, ...store.goods_supplier.map(({ id }) => id)) + 1
    store.goods_supplier = [...others, ...supplier_id_array.map((supplier_id: unknown, index: number) =>
      ({ id: nextId + index, enterprise_id: enterpriseId, goods_id: Number(goods_id), supplier_id: Number(supplier_id) }))]
    return {}
  },
}
