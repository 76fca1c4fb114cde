import type { Group } from './types'

/**
 * Contracts, finance, production and stock. The same code can have opposite meanings: 2 is an approved quotation, but a
 * rejected sales expense.
 */
export const crm = {
  /** `audit_status` of a sales expense. */
  AUDIT_STATUS: {
    PASS: { v: 1, name: '通过' },
    REJECT: { v: 2, name: '退回' },
    WAIT: { v: 3, name: '待审' },
  },

  /** `settle_status` of a sales expense. */
  SALES_SETTLE_STATUS: {
    NOT_SETTLE: { v: 1, name: '待结算' },
    ALREADY_SETTLE: { v: 2, name: '已结算' },
  },

  /** `status` of a contract income or expense. */
  CONTRACT_FINANCIER_STATUS: {
    ONE: { v: 1, name: '审核通过' },
    TWO: { v: 2, name: '退回' },
    THREE: { v: 3, name: '待审' },
  },

  /** `page_type` of `invoice/Audit`: resubmit a rejected request, or issue the invoice or reject the request. */
  INVOICE_TYPE: {
    APPLY: { v: '1', name: '申请' },
    AUDIT: { v: '2', name: '财务开票' },
  },

  /** `status` of an invoice request. */
  CUSTOM_INVOICE_STATUS: {
    ALL: { v: 0, name: '全部' },
    FINISH: { v: 1, name: '开票完毕' },
    REJECT: { v: 2, name: '退回' },
    WAIT: { v: 3, name: '待开票' },
  },

  /** `type` of the contract edit page. */
  ADD_CONTRACT_TYPE: {
    DIRECTLY: { v: '1', name: '直接创建' },
    QUOTATION: { v: '2', name: '报价单创建' },
  },

  /** `status` of a contract. `countIndex` is the key of the number of these contracts in `ContractCounts`. */
  CONTRACT_STATUS: {
    DRAFT: { v: 1, name: '草稿', countIndex: 'draft' },
    WAIT: { v: 2, name: '待审', countIndex: 'wait' },
    PASS: { v: 3, name: '通过', countIndex: 'pass' },
    REJECT: { v: 4, name: '退回', countIndex: 'reject' },
  },

  /** `audit_status` of a quotation. */
  CONTRACT_QUOTATION_STATUS_TYPE: {
    WAIT: { v: 1, name: '待审核' },
    PASS: { v: 2, name: '审核通过' },
    REJECT: { v: 3, name: '退回' },
  },

  /** `status` of a production order. */
  PRODUCT_DETAIL_STATUS: {
    ALL: { v: 0, name: '全部' },
    WAIT_PRODUCE: { v: 1, name: '未开始', countIndex: 'wait_produce' },
    IN_PRODUCE: { v: 2, name: '生产中', countIndex: 'in_produce' },
    FINISH: { v: 3, name: '已完成', countIndex: 'finish' },
    CANCEL: { v: 4, name: '已取消', countIndex: 'cancel' },
    PAUSE: { v: 5, name: '暂停', countIndex: 'pause' },
  },

  /** `level` of a production order. */
  PRODUCE_BILL_LEVEL: {
    PARENT: { v: 1, name: '父级加工单' },
    CHILD: { v: 2, name: '子级加工单' },
  },

  /** `type` of the pages that create production and outsourcing orders. They are part of another product. */
  ADD_PRODUCE_BILL_WAY: {
    DIRECTLY: { v: '1', name: '直接创建' },
    CONTRACT: { v: '2', name: '合同创建' },
  },

  /**
   * `type` of the production order selectors for stock-in and stock-out. It decides whether the order's ID is
   * called `produce_bill_id` or `outsource_produce_bill_id`.
   */
  PRODUCE_STOCK_IN_TYPE: {
    PRODUCE_BILL: { v: 1, name: '加工单' },
    OUTSOURCE_PRODUCE_BILL: { v: 2, name: '外协工单' },
  },

  /** `source` of goods. */
  SOURCE: {
    PRODUCE: { v: 1, name: '自产' },
    OUTSOURCING: { v: 2, name: '外协加工' },
    PURCHASE: { v: 3, name: '外购' },
    NO_PRODUCTION: { v: 4, name: '未投产完毕' },
  },

  /** Audit status of a warehouse document. */
  WARE_HOUSE_AUDIT_STATUS: {
    ALL: { v: 0, name: '全部' },
    NO_NEED: { v: 1, name: '不需审核' },
    WAIT: { v: 2, name: '待审' },
    PASS: { v: 3, name: '通过' },
    REJECT: { v: 4, name: '退回' },
    NULLDATA: { v: '无', name: '无' },
  },
} as const satisfies Record<string, Group>
