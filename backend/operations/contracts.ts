import { crm } from '../../src/enums/crm'
import { display } from '../../src/enums/display'
import type { ContractCounts, ContractItem, ContractQuotationBill, CustomerContract } from '../../src/types/crm'
import { multiply, subtract, sumField } from '../../src/utils/decimal'
import { guarded } from '../core/operation'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import type { Params } from '../core/params'
import { audit, crud, entity, getLog, requireStatus } from '../core/entity'
import { addFieldDefinitions, readFieldValues } from '../core/extensionFields'
import { nameOnly } from '../core/names'
import { filterRows, matchesName, matchesYesNo, paginate } from '../core/query'
import { getGoods } from './goods'
import { getUserSummary } from './people'

type DocumentTable = 'customer_contract' | 'contract_quotation_bill'

const { DRAFT, WAIT, PASS, REJECT } = crm.CONTRACT_STATUS
const quotationStatus = crm.CONTRACT_QUOTATION_STATUS_TYPE
const { RED, ORANGE, GRAY, GREEN } = display.TAG_COLOR

/** Name and tag color by status. */
const contractStatusDisplay = {
  [DRAFT.v]: ['草稿', GRAY.v],
  [WAIT.v]: ['待审', ORANGE.v],
  [PASS.v]: ['通过', GREEN.v],
  [REJECT.v]: ['退回', RED.v],
} as const
const quotationStatusDisplay = {
  [quotationStatus.WAIT.v]: ['待审核', ORANGE.v],
  [quotationStatus.PASS.v]: ['审核通过', GREEN.v],
  [quotationStatus.REJECT.v]: ['退回', RED.v],
} as const

/** Returns what the responses for contracts and quotations have in common. */
function describeDocument(context: Context, row: CustomerContract | ContractQuotationBill, table: DocumentTable) {
  const { store } = context
  return {
    customer: store.customer.find(({ id }) => id === row.customer_id),
    linkman: store.linkman.find(({ id }) => id === row.linkman_id),
    create_user: getUserSummary(store, row.create_user_id),
    audit_user: getUserSummary(store, row.audit_user_id),
    item_list: row.item_list.map((line) => {
      const goods = getGoods(store, line.goods_id)
      return {
        ...line,
        [`${table}_id`]: row.id,
        goods: goods && { ...goods, fieldValueList: addFieldDefinitions(context, 'goods', goods.fieldValueList) },
        fieldValueList: addFieldDefinitions(context, `${table}_item`, line.fieldValueList),
      }
    }),
  }
}

/** Returns the price of a line. `success` is false if the unit price or the quantity isn't a number. */
function calculatePrice({ unit_price, num }: Params) {
  const success = [unit_price, num].every(value => value !== '' && value != null && Number.isFinite(Number(value)))
  return { success, value: success ? multiply(unit_price, num) : 0 }
}

/**
 * Converts the lines of the form to stored lines and calculates their prices. Existing lines keep their ID and their
 * delivered and purchased quantities, unless the user has selected other goods.
 */
function toStoredItems(context: Context, table: DocumentTable, lines: Params[] = [], storedItems: ContractItem[] = []): ContractItem[] {
  const nextId = Math.max(0, ...context.store[table].flatMap(({ item_list }) => item_list.map(({ id = 0 }) => id))) + 1
  return lines.map((line, index) => {
    const stored = storedItems.find(({ id, goods_id }) => id === Number(line.id) && goods_id === Number(line.goods_id))
    const getNumber = (key: string) => Number(line[key]) || 0
    return {
      id: stored?.id ?? nextId + index,
      goods_id: Number(line.goods_id),
      unit_price: getNumber('unit_price'),
      num: getNumber('num'),
      money: calculatePrice(line).value,
      discount: getNumber('discount'),
      discount_money: getNumber('discount_money'),
      after_discount_money: getNumber('after_discount_money'),
      remark: line.remark ?? '',
      attachment_list: line.attachment_list || [],
      stock_out_num: stored?.stock_out_num ?? 0,
      purchase_num: stored?.purchase_num ?? 0,
      fieldValueList: readFieldValues(context, `${table}_item`, line, stored?.fieldValueList),
    }
  })
}

function includesGoods(lines: ContractItem[], keyword?: string) {
  return !keyword
    || lines.some(({ goods }) =>
      matchesName(goods?.name, keyword) || `${goods?.code} ${goods?.standard}`.toLowerCase().includes(keyword.toLowerCase()))
}

/** Returns the total amounts of a contract, such as its income and debt. Only approved records (status 1) count. */
function getTotals({ store }: Context, row: CustomerContract) {
  const approved = store.customer_financier.filter(({ contract_id, status, del }) => contract_id === row.id && status === 1 && del !== 1)
  const income_money = sumField(approved.filter(({ direction }) => direction === 1), 'money')
  return {
    income_money,
    expend_money: sumField(approved.filter(({ direction }) => direction === 2), 'money'),
    finish_invoice_total: sumField(
      store.customer_invoice.filter(({ customer_contract_id, status, del }) =>
        customer_contract_id === row.id && status === 1 && del !== 1),
      'money',
    ),
    sale_expense_total: sumField(
      store.sales_expense.filter(({ customer_contract_id, audit_status, del }) =>
        customer_contract_id === row.id && audit_status === 1 && del !== 1),
      'money',
    ),
    debt_money: subtract(row.money, income_money),
  }
}

export const contract = entity('customer_contract', {
  search: ['code', 'customer.name', 'linkman.name', 'item_list.goods.name', 'item_list.goods.code'],
  codePrefix: 'HT',
  permission: 'customerContract.view',
  approval: {
    permission: 'customerContract.audit',
    key: 'status',
    pendingStatus: WAIT.v,
    name: '合同',
    page: '/packageCRM/contract/Detail',
  },
  describe: (row, context) => {
    const { store } = context
    const quotation = store.contract_quotation_bill.find(({ id }) => id === row.contract_quotation_bill_id)
    const bills = store.produce_bill.filter(({ customer_contract_id, del }) => customer_contract_id === row.id && del !== 1)
    const shared = describeDocument(context, row, 'customer_contract')
    const [status_name, status_tag_class] = contractStatusDisplay[row.status]
    return {
      ...shared,
      ...getTotals(context, row),
      item_list: shared.item_list.map(line => ({
        ...line,
        put_into_produce_num: sumField(bills.filter(({ goods_id }) => goods_id === line.goods_id), 'num'),
      })),
      status_name,
      status_tag_class,
      has_tax_name: row.has_tax === 1 ? '是' : '否',
      has_tax_tag_class: row.has_tax === 1 ? GREEN.v : GRAY.v,
      is_producing: bills.length ? 1 : 2,
      goods_names: shared.item_list.map(({ goods }) => goods?.name).join(','),
      contract_quotation_bill: quotation ? { id: quotation.id, code: quotation.code } : null,
    }
  },
  filter: (row, { name, have_debt, is_stock_out, is_stock_out_finish, purchase_progress_completed }) => includesGoods(row.item_list, name)
    && matchesYesNo(is_stock_out, row.item_list.some(({ stock_out_num }) => stock_out_num! > 0))
    && matchesYesNo(have_debt, row.debt_money! > 0)
    && matchesYesNo(is_stock_out_finish, row.item_list.every(({ num, stock_out_num }) => stock_out_num! >= num))
    && matchesYesNo(purchase_progress_completed, row.item_list.every(({ num, purchase_num }) => purchase_num! >= num)),
  toStored: ({ item_list, contract_quotation_code, config_has_changed, ...values }, context, stored) => ({
    // If no address is selected, the form doesn't send one.
    full_address: '',
    ...values,
    status: Number(values.status) || DRAFT.v,
    money: Number(values.money) || 0,
    advance: Number(values.advance) || 0,
    sale_total: Number(values.sale_total) || 0,
    item_list: toStoredItems(context, 'customer_contract', item_list, stored?.item_list),
  }),
})

export const quotation = entity('contract_quotation_bill', {
  search: ['code', 'customer.name', 'linkman.name', 'item_list.goods.name', 'item_list.goods.code', 'item_list.goods.standard'],
  codePrefix: 'BJ',
  permission: 'contractQuotationBill.view',
  owners: ({ create_user_id, sales_user_id }) => [create_user_id, sales_user_id],
  approval: {
    permission: 'contractQuotationBill.audit',
    key: 'audit_status',
    pendingStatus: quotationStatus.WAIT.v,
    name: '报价单',
    page: '/packageCRM/contractQuotation/Detail',
  },
  describe: (row, context) => {
    const shared = describeDocument(context, row, 'contract_quotation_bill')
    const createdContract = context.store.customer_contract.find(contract =>
      contract.contract_quotation_bill_id === row.id && contract.del !== 1)
    const [audit_status_name, audit_status_tag_class] = quotationStatusDisplay[row.audit_status]
    return {
      ...shared,
      customer: nameOnly(shared.customer),
      audit_status_name,
      audit_status_tag_class,
      linkman_name: shared.linkman?.name ?? '',
      linkman_mobile: shared.linkman?.mobile ?? '',
      sales_user: getUserSummary(context.store, row.sales_user_id),
      customer_contract: createdContract ? { id: createdContract.id, code: createdContract.code } : null,
      customer_contract_code: createdContract?.code ?? '',
    }
  },
  detail: (row, { store }) => ({ log_list: getLog(store, 'contract_quotation_bill', row.id) }),
  filter: (row, { has_create_contract, goods_keyword }) =>
    matchesYesNo(has_create_contract, Boolean(row.customer_contract)) && includesGoods(row.item_list, goods_keyword),
  toStored: ({ item_list, ...values }, context, stored) => ({
    // If no address is selected, the form doesn't send one.
    full_address: '',
    ...values,
    audit_status: quotationStatus.WAIT.v,
    money: Number(values.money) || 0,
    sale_total_num: Number(values.sale_total_num) || 0,
    item_list: toStoredItems(context, 'contract_quotation_bill', item_list, stored?.item_list),
  }),
})

const calculateItem: Operation = ({ params }) => {
  const { success, value } = calculatePrice(params.data)
  return { data: { success, money: value } }
}
const calculateItems: Operation = ({ params }) => ({
  data: params.data.map((line: Params) => ({ goods_id: Number(line.goods_id), money: calculatePrice(line) })),
})

/**
 * Creates an operation that lists the lines of approved contracts, with their contract and stock. `isIncluded` can
 * exclude lines.
 */
function createLineSelector(isIncluded = (_: ContractItem) => true): Operation {
  return (context) => {
    const { code, customer_name, create_user_name, produce_schedule, out_bill_complete, purchase_progress_completed } = context.params
    const lines = contract.select(context, { code, customer_name, create_user_name, status: PASS.v })
      .flatMap(({ item_list, ...customer_contract }) =>
        item_list.map((line: ContractItem) => {
          const stock = context.store.goods_stock.filter(({ goods_id }) => goods_id === line.goods_id)
          return {
            ...line,
            del: 2,
            name: line.goods?.name,
            customer_contract,
            customer_contract_id: customer_contract.id,
            stock_num: sumField(stock, 'stock_num'),
            stock_available_num: sumField(stock, 'stock_available_num'),
          }
        }))
    const found = filterRows(lines, context.params, [
      'goods.name',
      'goods.code',
      'goods.standard',
      'customer_contract.code',
      'customer_contract.create_user.real_name',
      'customer_contract.customer.name',
    ])
    return paginate(found.filter(line => isIncluded(line)
      && matchesYesNo(produce_schedule, line.put_into_produce_num! >= line.num)
      && matchesYesNo(out_bill_complete, line.stock_out_num! >= line.num)
      && matchesYesNo(purchase_progress_completed, line.purchase_num! >= line.num)), context.params)
  }
}

/** Returns the contracts that match both the saved view and the request. */
function selectByView(context: Context, params = context.params) {
  const view = context.store.filter_view.find(({ id }) => id === Number(params.filter_view_id))
  return filterRows(contract.select(context, params), view?.condition ?? {}, [])
}

export const operations: Operations = {
  ...crud('/customer_contract', contract),
  '/customer_contract/add': guarded('customerContract.add', contract.add),
  '/customer_contract/edit': guarded('customerContract.edit', requireStatus(contract, 'status', [DRAFT.v, REJECT.v], contract.edit)),
  '/customer_contract/del': guarded('customerContract.del', requireStatus(contract, 'status', [DRAFT.v, WAIT.v, REJECT.v], contract.del)),
  '/customer_contract/audit': guarded(
    'customerContract.audit',
    requireStatus(contract, 'status', [WAIT.v, PASS.v, REJECT.v], audit(contract)),
  ),
  '/customer_contract/audit_view_data': (context) => {
    const row = contract.find(context)
    return { data: { contract_detail: contract.toResponse(context, row), log_list: getLog(context.store, 'customer_contract', row.id) } }
  },
  '/customer_contract/calculate_item_money': calculateItem,
  '/customer_contract/batch_calculate_item_money': calculateItems,
  '/customer_contract/list_by_filter_view': context => paginate(selectByView(context), context.params),
  '/customer_contract/contract_count_statistics': (context) => {
    // Counts the contracts that the list would show with this filter option.
    const count = (key: 'status' | 'is_producing', value: number) => selectByView(context, { ...context.params, [key]: value }).length
    const data: ContractCounts = {
      status_count: { draft: count('status', DRAFT.v), wait: count('status', WAIT.v), pass: count('status', PASS.v), reject: count('status', REJECT.v) },
      is_producing_count: { is_producing: count('is_producing', 1), not_producing: count('is_producing', 2) },
    }
    return { data }
  },
  // Unlike in other selectors, the app expects the rows in `data.data`.
  '/selector/customer_contract': context => ({ data: paginate(contract.select(context), context.params) }),
  '/customer_contract/sales_expense_contract_selector': contract.list,
  '/autocomplete/customer_contract': context => paginate(contract.select(context).map(row => ({ ...row, name: row.code })), context.params),

  '/customer_contract/contract_goods_selector': createLineSelector(),
  '/customer_contract/stock_out_goods_selector': createLineSelector(({ stock_out_num, num }) => stock_out_num! < num),
  '/customer_contract_item/goods_selector': createLineSelector(),

  ...crud('/contract_quotation_bill', quotation),
  '/contract_quotation_bill/add': guarded('contractQuotationBill.add', quotation.add),
  '/contract_quotation_bill/edit': guarded(
    'contractQuotationBill.edit',
    requireStatus(quotation, 'audit_status', [quotationStatus.WAIT.v, quotationStatus.REJECT.v], quotation.edit),
  ),
  '/contract_quotation_bill/del': guarded(
    'contractQuotationBill.del',
    requireStatus(quotation, 'audit_status', [quotationStatus.WAIT.v, quotationStatus.REJECT.v], quotation.del),
  ),
  '/contract_quotation_bill/audit': guarded('contractQuotationBill.audit', audit(quotation)),
  '/contract_quotation_bill/calculate_item_money': calculateItem,
  '/contract_quotation_bill/batch_calculate_item_money': calculateItems,

  '/filter_view/list_by_permission': ({ store, params }) => ({
    data: store.filter_view.filter(({ type }) => type === Number(params.type)).map(({ id, name }) => ({ id, name })),
  }),
  '/filter_view/detail': ({ store, params }) => ({ data: store.filter_view.find(({ id }) => id === Number(params.id)) }),
}
