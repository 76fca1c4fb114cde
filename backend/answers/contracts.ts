/*
 * Answers requests about customer contracts and quotation bills: keeping them, auditing them,
 * pricing their lines and offering them in pickers. For both tables, `save` turns the form's texts
 * into numbers before a row is stored, and `describe` derives names, tags and linked records from
 * other tables when a row is shown. The filters and search paths read those derived fields, so
 * they need described rows. Audits write to the row that `find` returns and then add a log entry.
 */
import type { ContractItem, ContractQuotationBill, CustomerContract } from '../../src/types/crm'
import type { Answer, Answers, Params } from '../core/answer'
import type { Context } from '../core/context'
import { crud, entity, logOf, writeLog } from '../core/entity'
import { describeFieldValues, takeFieldValues } from '../core/extensionFields'
import { filterRows, page } from '../core/query'
import { goodsOf } from './goods'
import { personName } from './people'

/** Words and tag colours by state. */
const contractStates = { 1: ['草稿', '4'], 2: ['待审', '3'], 3: ['通过', '5'], 4: ['退回', '2'] } as const
/**
 * The keys are values of `audit_status` and do not match those of the contracts: 2 means passed
 * here, but waiting for audit in `contractStates`.
 */
const quotationStates = { 1: ['待审核', '3'], 2: ['审核通过', '5'], 3: ['退回', '2'] } as const

/** What contracts and quotations answer alike. */
function describeDocument(context: Context, row: CustomerContract | ContractQuotationBill, itemModule: string) {
  // The caller names the item module because the lines of contracts and of quotations have
  // different fields of their own. A customer or contact that is not found stays undefined, so
  // callers read them with `?.`.
  const { store } = context
  return {
    customer: store.customer.find(({ id }) => id === row.customer_id),
    linkman: store.linkman.find(({ id }) => id === row.linkman_id),
    create_user: personName(store, row.create_user_id),
    audit_user: personName(store, row.audit_user_id),
    item_list: row.item_list.map(line => ({
      ...line,
      goods: goodsOf(store, line.goods_id),
      fieldValueList: describeFieldValues(context, itemModule, line.fieldValueList),
    })),
  }
}

/**
 * A missing or unreadable price or number counts as 0, so '12.5' times '4' gives 50 and '12.5'
 * times 'abc' gives 0. The product is not rounded.
 */
const priceOf = ({ unit_price, num }: Params) => (Number(unit_price) || 0) * (Number(num) || 0)

/** The lines as the form sends them, with numbers for its texts and the values of the line's own fields. */
function takeItems(context: Context, itemModule: string, lines: Params[] = []): ContractItem[] {
  // Keys that begin with `e___` and the `goods` object are left out of the copied line;
  // `takeFieldValues` still gets the full line, and `goods` is looked up anew on reading. A line
  // without an ID gets the current time plus its index, which keeps new lines of one save apart.
  // `money` stands after the spread, so the amount worked out here replaces the one that the form
  // sent.
  return lines.map((line, index) => ({
    ...Object.fromEntries(Object.entries(line).filter(([key]) => !key.startsWith('e___') && key !== 'goods')) as unknown as ContractItem,
    id: Number(line.id) || Date.now() + index,
    num: Number(line.num) || 0,
    unit_price: Number(line.unit_price) || 0,
    money: priceOf(line),
    fieldValueList: takeFieldValues(context, itemModule, line, line.fieldValueList),
  }))
}

/**
 * The search path `goods_names` is no stored column: `describe` builds it from the lines, which
 * lets a contract be found by the goods in it.
 */
export const contract = entity('customer_contract', {
  search: ['code', 'customer.name', 'linkman.name', 'goods_names'],
  codePrefix: 'HT',
  // Money still owed is worked out on each call and not stored: a contract over 1000 with 300
  // received shows a `debt_money` of 700.
  describe: (row, context) => {
    const quotation = context.store.contract_quotation_bill.find(({ id }) => id === row.contract_quotation_bill_id)
    const shared = describeDocument(context, row, 'customer_contract_item')
    // The status must be a key of `contractStates`, 1 to 4, because taking apart an undefined
    // entry throws.
    const [status_name, status_tag_class] = contractStates[row.status]
    return {
      ...shared,
      status_name,
      status_tag_class,
      has_tax_name: row.has_tax === 1 ? '是' : '否',
      has_tax_tag_class: row.has_tax === 1 ? '5' : '4',
      goods_names: shared.item_list.map(({ goods }) => goods?.name).join(','),
      debt_money: row.money - row.income_money,
      contract_quotation_bill: quotation ? { id: quotation.id, code: quotation.code } : null,
    }
  },
  // The three names taken out first are kept from the stored values; only `item_list` comes back,
  // converted. The starting values apply just to a new contract, where `before` is empty, and
  // stand ahead of the form's values so that the form wins. A missing or zero status becomes 1, a
  // draft.
  save: ({ item_list, contract_quotation_code, config_has_changed, ...values }, context, before) => ({
    ...(!before && { is_producing: 2, income_money: 0, expend_money: 0, finish_invoice_total: 0, full_address: '' }),
    ...values,
    status: Number(values.status) || 1,
    money: Number(values.money) || 0,
    advance: Number(values.advance) || 0,
    sale_total: Number(values.sale_total) || 0,
    item_list: takeItems(context, 'customer_contract_item', item_list),
  }),
})

export const quotation = entity('contract_quotation_bill', {
  search: ['code', 'customer.name', 'linkman.name'],
  codePrefix: 'BJ',
  describe: (row, context) => {
    const shared = describeDocument(context, row, 'contract_quotation_bill_item')
    // Deleted contracts are passed over, so a quotation whose only contract was deleted counts as
    // having none.
    const made = context.store.customer_contract.find(contract => contract.contract_quotation_bill_id === row.id && contract.del !== 1)
    const [audit_status_name, audit_status_tag_class] = quotationStates[row.audit_status]
    return {
      ...shared,
      audit_status_name,
      audit_status_tag_class,
      linkman_name: shared.linkman?.name,
      linkman_mobile: shared.linkman?.mobile,
      sales_user: personName(context.store, row.sales_user_id),
      customer_contract: made && { id: made.id, code: made.code },
      customer_contract_code: made?.code,
    }
  },
  detail: (row, { store }) => ({ log_list: logOf(store, 'contract_quotation_bill', row.id) }),
  // 1 asks for quotations that have a contract and 2 for those without; an empty value lets both
  // through. The test reads `customer_contract`, which `describe` adds.
  filter: (row, { has_create_contract }) => !has_create_contract || Number(has_create_contract) === (row.customer_contract ? 1 : 2),
  // `audit_status` follows the form's values, so a save puts the quotation back to 1, waiting,
  // even if it had passed before.
  save: ({ item_list, ...values }, context, before) => ({
    ...(!before && { full_address: '' }),
    ...values,
    audit_status: 1,
    money: Number(values.money) || 0,
    sale_total_num: Number(values.sale_total_num) || 0,
    item_list: takeItems(context, 'contract_quotation_bill_item', item_list),
  }),
})

/**
 * One builder serves both tables because they differ only in the entity and in the column that
 * holds the state.
 */
function audit(table: 'customer_contract' | 'contract_quotation_bill', statusKey: 'status' | 'audit_status'): Answer {
  return (context) => {
    const row = (table === 'customer_contract' ? contract : quotation).find(context)
    const { audit_remark = '' } = context.params
    // The remark is written along with the state, so an audit without a remark replaces an earlier
    // one with an empty text.
    Object.assign(row, { [statusKey]: Number(context.params[statusKey]), audit_remark, audit_user_id: context.user.id, audit_time: context.now() })
    writeLog(context, table, row.id, '审核', audit_remark)
    return {}
  }
}

const calculate: Answer = ({ params }) => ({ data: { success: true, money: priceOf(params.data) } })
/**
 * Takes a list of lines where `calculate` takes a single one, and returns the amounts in the same
 * order under `value`, each with its `goods_id`.
 */
const calculateAll: Answer = ({ params }) => ({
  data: params.data.map((line: Params) => ({ goods_id: Number(line.goods_id), money: { success: true, value: priceOf(line) } })),
})

/** The goods lines of all passed contracts, each with its contract and what lies in stock. */
const goodsLines: Answer = (context) => {
  // `item_list` is split off, so the contract attached to each line does not carry all the lines
  // again.
  const lines = contract.all(context).filter(({ status }) => status === 3).flatMap(({ item_list, ...owner }) =>
    item_list.map((line: ContractItem) => {
      // Goods can have several stock rows: two with 5 and 7 add up to 12, and goods without a row
      // show 0.
      const stock = context.store.goods_stock.filter(({ goods_id }) => goods_id === line.goods_id)
      const total = (key: 'stock_num' | 'stock_available_num') => stock.reduce((sum, row) => sum + row[key], 0)
      return { ...line, del: 2, name: line.goods?.name, customer_contract: owner, customer_contract_id: owner.id, stock_num: total('stock_num'), stock_available_num: total('stock_available_num') }
    }))
  // Filtering comes before paging, so that a page is cut from the matching lines only.
  return page(filterRows(lines, context.params, ['goods.name', 'goods.code', 'customer_contract.code']), context.params)
}

export const answers: Answers = {
  ...crud('/customer_contract', contract),
  '/customer_contract/list_by_filter_view': contract.list,
  '/customer_contract/contract_count_statistics': (context) => {
    // Both state filters are cleared because these counts label the states themselves; with a
    // status still chosen, the counts of the other statuses would drop to 0.
    const rows = contract.select(context, { ...context.params, status: undefined, is_producing: undefined })
    const count = (key: string, value: number) => rows.filter(row => row[key] === value).length
    return {
      data: {
        status_count: { draft: count('status', 1), wait: count('status', 2), pass: count('status', 3), reject: count('status', 4) },
        is_producing_count: { is_producing: count('is_producing', 1), not_producing: count('is_producing', 2) },
      },
    }
  },
  '/customer_contract/audit': audit('customer_contract', 'status'),
  '/customer_contract/audit_view_data': (context) => {
    const row = contract.find(context)
    return { data: { contract_detail: contract.show(context, row), log_list: logOf(context.store, 'customer_contract', row.id) } }
  },
  '/customer_contract/calculate_item_money': calculate,
  '/customer_contract/batch_calculate_item_money': calculateAll,
  // Its rows lie one level deeper than those of the other pickers.
  '/selector/customer_contract': context => ({ data: page(contract.select(context), context.params) }),
  '/customer_contract/sales_expense_contract_selector': contract.list,
  '/autocomplete/customer_contract': contract.list,

  '/customer_contract/contract_goods_selector': goodsLines,
  '/customer_contract/stock_out_goods_selector': goodsLines,
  '/customer_contract_item/goods_selector': goodsLines,

  ...crud('/contract_quotation_bill', quotation),
  '/contract_quotation_bill/audit': audit('contract_quotation_bill', 'audit_status'),
  '/contract_quotation_bill/calculate_item_money': calculate,
  '/contract_quotation_bill/batch_calculate_item_money': calculateAll,

  '/filter_view/list_by_permission': ({ store, params }) => ({
    data: store.filter_view.filter(({ type }) => type === Number(params.type)).map(({ id, name }) => ({ id, name })),
  }),
  '/filter_view/detail': ({ store, params }) => ({ data: store.filter_view.find(({ id }) => id === Number(params.id)) }),
}
