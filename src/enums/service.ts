import type { Group } from './types'

/** Devices, maintenance, work orders and customer pages. */
export const service = {
  /** `type` of maintenance plans, tasks and records: for devices of the enterprise or products of customers. */
  MAINTENANCE_TYPE: {
    MAINTENANCE: { v: 1, name: '设备维保' },
    SINGLE: { v: 2, name: '客户产品维保' },
  },

  /** Filter of maintenance plans and tasks. `v` is sent as `belonging`. */
  INSPECTION_PLAN_RANGE: {
    ALL: { v: 0, name: '全部' },
    MY_RESP: { v: 1, name: '我负责的' },
    MY_DEPARTMENT: { v: 2, name: '我部门的' },
  },

  /** `resp_type` of a maintenance plan. */
  RESPONSIBILITY_TYPE: {
    PEOPLE: { v: 1, name: '负责人' },
    TEAM: { v: 2, name: '负责团队' },
  },

  /** `status` of a repair order. `getName` doesn't find the names, because their key is `NAME`. */
  DEVICE_ORDER_STATUS: {
    WAIT_RECEIVE: { v: 1, NAME: '待接单' },
    EXECUTING: { v: 2, NAME: '处理中' },
    WAIT_AUDIT: { v: 3, NAME: '待审核' },
    FINISH: { v: 4, NAME: '已完成' },
    PASS: { v: 5, NAME: '审核通过' },
    REJECT: { v: 6, NAME: '审核退回' },
    DISPATCH: { v: 7, NAME: '派单' },
  },

  /** `is_sign` of a repair order. */
  SIGN_TYPE: {
    YES: { v: 1, name: '已签字' },
    NO: { v: 2, name: '未签字' },
  },

  /** `in_guarantee` of a product. `UNKNOWN_GUARANTEE` has no tag. */
  GUARANTEE: {
    IN_GUARANTEE: { v: 1, name: '保内' },
    OUT_GUARANTEE: { v: 2, name: '保外' },
    UNKNOWN_GUARANTEE: { v: 3, name: '未知' },
  },

  /** `service_type` of a customer's request. */
  WORKORDER_TYPE: {
    STANDARD: { v: 1, name: '标准服务' },
    SEND_REPAIR: { v: 2, name: '寄修服务' },
    NEW_WORK_ORDER: { v: 3, name: '新服务工单' },
  },

  /** `ftype` of the survey page: the kind of order that the survey is about. */
  FEEDBACK_TYPE: {
    STANDARD: { v: 1, name: '标准反馈' },
    SEND_REPAIR: { v: 2, name: '寄修反馈' },
    NEW_WORK_ORDER: { v: 3, name: '新服务工单' },
  },

  /**
   * `data_type` in the URL of the progress page. Orders with a workflow have "4" in the service history and "5" in other
   * links. Requests with a form that the enterprise has designed also have "5".
   */
  DATA_TYPE: {
    FEEDBACK: { v: '2' },
    ORDER: { v: '1' },
  },

  /**
   * `feedback_type` of requests with `data_type` 5. `NEW_PORTAL_FEED_BACK` is a request with a form that the enterprise
   * has designed.
   */
  NEW_DOOR_WORK_ORDER_STATE: {
    NEW_FEED_BACK: { v: 2, name: '反馈工单' },
    NEW_GATEWAY_FEED_BACK: { v: 4, name: '反馈工单转服务工单' },
    NEW_PORTAL_FEED_BACK: { v: 5, name: '自定义反馈' },
  },

  /** `status` of a work order. */
  WORK_ORDER_STATUS: {
    ALL: { v: 0, name: '全部', alias: 'total' },
    WAIT_RECEIVE: { v: 10, name: '待接单', alias: 'wait_receive' },
    WAIT_DATE: { v: 20, name: '已接单', alias: 'received' },
    ALREADY_DATE: { v: 30, name: '已预约', alias: 'dated' },
    ALREADY_START: { v: 40, name: '已出发', alias: 'set_out' },
    ALREADY_ARRIVE: { v: 50, name: '已到达', alias: 'arrive' },
    WAIT_SIGN: { v: 55, name: '待签字', alias: 'wait_sign' },
    HANDLE_OVER: { v: 60, name: '已完成', alias: 'handle_over' },
    CLOSE: { v: 70, name: '归档', alias: 'close' },
    CANCEL: { v: 80, name: '已取消', alias: 'cancel' },
    REFUSE: { v: 90, name: '拒绝', alias: 'refuse' },
    EXCEPTION: { v: 999, name: '异常', alias: 'exception' },
    WAIT_ASSIGN: { v: 100, name: '待指派', alias: 'wait_assign' },
  },

  /** `status` of a customer's request. */
  FEEDBACK_STATUS: {
    ALL: { v: 0, name: '全部' },
    WAIT_HANDLE: { v: 10, name: '待处理' },
    HANDLE_OVER: { v: 20, name: '已完成' },
    CANCEL: { v: 30, name: '取消' },
    TIMEOUT: { v: 999, name: '超时' },
  },

  /** `status` of a repair by mail. */
  WORK_ORDER_SEND_REPAIR_STATUS: {
    ALL: { v: 0, name: '全部', alias: 'total' },
    WAIT_SEND: { v: 10, name: '待寄件', alias: 'wait_send' },
    WAIT_SIGN: { v: 20, name: '待签收', alias: 'wait_sign' },
    WAIT_DETECTION: { v: 30, name: '待检测', alias: 'wait_detection' },
    WAIT_QUOTATION: { v: 40, name: '待报价', alias: 'wait_quotation' },
    WAIT_PAY: { v: 50, name: '待付款', alias: 'wait_pay' },
    WAIT_SETTLE: { v: 60, name: '待结算', alias: 'wait_settle' },
    WAIT_REPAIR: { v: 70, name: '待维修', alias: 'wait_repair' },
    REPAIRING: { v: 80, name: '维修中', alias: 'repairing' },
    WAIT_DELIVERY: { v: 90, name: '待发货', alias: 'wait_delivery' },
    HANDLE_OVER: { v: 100, name: '已完成', alias: 'handle_over' },
    ARCHIVE: { v: 110, name: '已归档', alias: 'archive' },
    CANCEL: { v: 120, name: '已取消', alias: 'cancel' },
  },

  /** `status` of an order with a workflow. */
  FLOW_NODE_STATUS_TYPE: {
    ALL: { v: 0 },
    PENDING: { v: 10, name: '待受理' },
    ASSIGN: { v: 20, name: '待指派' },
    RECEIVING: { v: 30, name: '待接单' },
    PROGRESS: { v: 40, name: '进行中' },
    OVER: { v: 50, name: '已完成' },
    ARCHIVE: { v: 60, name: '已归档' },
    CANCEL: { v: 70, name: '已取消' },
    EXCEPTION: { v: 999, name: '异常' },
  },

  /** `scene_type` of a work order: whether it was finished on site or by phone. */
  SCENE_TYPE: {
    SCENE: { v: 1, name: '现场' },
    ONLINE: { v: 2, name: '电话' },
  },

  /** Tabs of the service history on the page of a scanned product. */
  ORDER_LIST_TABS: {
    REPORT_REPAIRS: { v: 1, name: '报障报修' },
    PRODUCT_COMPLAINT: { v: 2, name: '产品投诉' },
  },

  /** Steps in the progress of a work order. */
  SEVERY_PROSGRESS_STATUS: {
    SUBMITTED: { v: 10, name: '提交报修申请' },
    DISPATCHED: { v: 20, name: '已派单' },
    DATED: { v: 30, name: '已预约上门时间' },
    SET_OUT: { v: 40, name: '售后人员已出发' },
    ARRIVE: { v: 50, name: '售后人员已到达维修现场' },
    SIGN_REMOT: { v: 55, name: '客户远程签字' },
    FINISH: { v: 60, name: '维修已完成' },
    SERVICE_EVALUATTON: { v: 70, name: '服务评价' },
    RESOLVED: { v: 80, name: '问题已解决' },
    CANCEL: { v: 90, name: '工单已取消' },
    FEEDBACK_CANCEL: { v: 100, name: '反馈已取消' },
  },

  /**
   * Steps in the progress of a repair by mail. Most keys are the status after the step: after "寄送商品", the order is
   * in `WAIT_SIGN`.
   */
  SEND_REPAIR_PROSGRESS_STATUS: {
    WAIT_SEND: { v: 110, name: '提交寄修申请' },
    WAIT_SIGN: { v: 120, name: '寄送商品' },
    WAIT_DETECTION: { v: 130, name: '签收' },
    WAIT_QUOTATION: { v: 140, name: '设备检测' },
    WAIT_REPAIR: { v: 150, name: '服务报价' },
    WAIT_DELIVERY: { v: 160, name: '设备维修' },
    WAIT_OVER: { v: 170, name: '厂家发货' },
    WAIT_EVALUATION: { v: 70, name: '服务评价' },
    CANCEL: { v: 90, name: '工单已取消' },
    FEEDBACK_CANCEL: { v: 100, name: '反馈已取消' },
    RESOLVED: { v: 80, name: '问题已解决' },
  },

  /**
   * Steps in the progress of an order with a workflow. `PAY` and `RESOLVED` have the same code, for which `getName`
   * returns the name of `RESOLVED`.
   */
  NEW_ORDER_PROSGRESS_STATUS: {
    WAIT_SEND: { v: 110, name: '提交寄修申请' },
    WAIT_SIGN: { v: 120, name: '寄送商品' },
    WAIT_DETECTION: { v: 130, name: '签收' },
    WAIT_QUOTATION: { v: 140, name: '设备检测' },
    WAIT_REPAIR: { v: 150, name: '服务报价' },
    WAIT_DELIVERY: { v: 160, name: '设备维修' },
    WAIT_OVER: { v: 170, name: '厂家发货' },
    CANCEL: { v: 90, name: '工单已取消' },
    FEEDBACK_CANCEL: { v: 100, name: '反馈已取消' },
    RESOLVED: { v: 80, name: '问题已解决' },
    SUBMITTED: { v: 10, name: '提交报修申请' },
    DISPATCHED: { v: 20, name: '已派单' },
    DATED: { v: 30, name: '已预约上门时间' },
    SET_OUT: { v: 40, name: '售后人员已出发' },
    ARRIVE: { v: 50, name: '售后人员已到达维修现场' },
    SIGN_REMOT: { v: 55, name: '客户远程签字' },
    FINISH: { v: 60, name: '维修已完成' },
    SERVICE_EVALUATTON: { v: 70, name: '服务评价' },
    PAY: { v: 80, name: '付款' },
  },

  /** `node_type` of a step in a workflow. */
  FLOW_NODE_TYPE: {
    CREATE: { v: 1, name: '创建工单' },
    RESERVATION: { v: 2, name: '预约客户' },
    DETECTION: { v: 3, name: '故障检测' },
    SIGN_FOR: { v: 4, name: '签收' },
    SEND_OUT: { v: 5, name: '发货' },
    SET_OUT: { v: 6, name: '出发' },
    ARRIVE: { v: 7, name: '到达' },
    QUOTATION: { v: 8, name: '服务报价' },
    DISPATCH: { v: 9, name: '派单' },
    RECEIPT: { v: 10, name: '回执' },
    FOLLOW_UP: { v: 11, name: '工单回访' },
    EXAMINE: { v: 12, name: '工单审核' },
    SETTLEMENT: { v: 13, name: '工单结算' },
    COMMISSION_SETTLEMENT: { v: 14, name: '佣金结算' },
    OVER: { v: 15, name: '工单归档' },
    CONDITION: { v: 16, name: '条件' },
    RECEIVE: { v: 17, name: '接单' },
    CUSTOMER_SEND: { v: 18, name: '客户寄件' },
    CUSTOM: { v: 19, name: '自定义' },
    PAY: { v: 20, name: '客户付款' },
  },

  /** `settle_status` of a repair by mail: whether the payment has been checked. */
  SETTLE_STATUS: {
    WAIT: { v: 1, name: '待审核' },
    PASS: { v: 2, name: '已审核' },
    REJECT: { v: 3, name: '退回' },
  },

  /**
   * Texts for the state of a payment. `I_NEED_PAY` is the tag of a progress step that waits for the customer's payment.
   */
  PAYMENT_STATUS: {
    WAIT_PAY: { v: 1, name: '待支付' },
    PAID: { v: 2, name: '已支付' },
    NO_PAYMENT: { v: 3, name: '无需支付' },
    I_NEED_PAY: { v: 5, name: '我要付款' },
    TO_BE_CONFIRMED: { v: 6, name: '待确认' },
    BE_CONFIRMED: { v: 7, name: '已确认' },
  },

  /** Options on the payment page, in two groups with the same codes: `ONLINE` or `NOLINE`, and `WECHAT` or `ALIPAY`. */
  PAY_STATE: {
    ONLINE: { v: 1, name: '线上支付' },
    NOLINE: { v: 2, name: '线下支付' },
    WECHAT: { v: 1, name: '微信' },
    ALIPAY: { v: 2, name: '支付宝' },
  },

  /** `pay_type` of a shop order. */
  ORDER_PAY_STATE: {
    OFFLINE: { v: 1, name: '线下支付' },
    WECHAT: { v: 2, name: '微信支付' },
    ALIPAY: { v: 3, name: '支付宝支付' },
  },

  /** `status` of a shop order. */
  ORDER_STATUS: {
    ALL: { v: 0, name: '全部' },
    WAIT_PAY: { v: 1, name: '待支付' },
    WAIT_SHIP: { v: 2, name: '待发货' },
    SHIPPED: { v: 3, name: '已发货' },
    FINISH: { v: 4, name: '已完成' },
    CANCEL: { v: 5, name: '已取消' },
  },

  /** `ship_type` of a shop order. */
  ORDER_SHIP_TYPE: {
    EXPRESS: { v: 1, name: '快递发货' },
    NO_EXPRESS: { v: 2, name: '无需物流' },
  },

  /** Smileys for the customer's rating in the progress of an order. */
  SCORE_ENUMS: {
    SMILE: { v: 1 },
    MEH: { v: 2 },
    FROWN: { v: 3 },
  },

  /** Smileys for the answer to a satisfaction question in a survey. */
  SCORE_ENUMS_VISIT: {
    SMILE_OVER: { v: 1 },
    SMILE: { v: 2 },
    MEH: { v: 3 },
    FROWN: { v: 4 },
    FROWN_OVER: { v: 5 },
  },

  /** `score_type` of a survey question. */
  RESEARCH_GRADE: {
    FIVE_GRADE: { v: 1, name: '五分值' },
    TEN_GRADE: { v: 2, name: '十分值' },
  },

  /** `type` of a survey question. */
  RESEARCH_TYPE: {
    SCORE: { v: 1, name: '评分' },
    SELECTOR: { v: 2, name: '单选' },
    MULTI_SELECTOR: { v: 3, name: '多选' },
    Q_AND_A: { v: 4, name: '问答' },
    CSAT: { v: 5, name: 'CSAT', TEXT: '客户满意度' },
    NPS: { v: 6, name: 'NPS', TEXT: '净推荐值' },
  },

  /** `type` of the survey page. */
  RETURNVISITTYPE: {
    PREVIEW: { v: 1, name: '预览', msg: '当前为预览界面，回答题目将不做统计' },
    VIEW: { v: 2, name: '查看' },
    EVALUATION: { v: 3, name: '人工回访' },
    MANUAL_SURVEY: { v: 4, name: '回访备注' },
  },
} as const satisfies Record<string, Group>
