import type { Group } from './types'

export const general = {
  /** Value of yes/no fields in records and requests. For example, `del` is 2 for a record that isn't deleted. */
  BOOL: {
    YES: {
      v: 1,
      name: '是',
      is: true,
      arrearsName: '有欠款',
      enableName: '禁用',
      enableColor: 'red',
      buttonType: 'primary',
      buttonName: '启用',
      readName: '已读',
      plan: '有',
      stagColor: '2',
      settlement: '已结算',
    },
    NO: {
      v: 2,
      name: '否',
      is: false,
      arrearsName: '无欠款',
      enableName: '启用',
      enableColor: 'blue',
      buttonType: 'danger',
      buttonName: '禁用',
      readName: '未读',
      plan: '无',
      stagColor: '1',
      settlement: '待结算',
    },
  },

  /** `platform` of roles and accounts. This app only uses `ENTERPRISE`. */
  PLATFORM: {
    ADMIN: { v: 1, name: 'mp平台' },
    ENTERPRISE: { v: 2, name: '企业平台' },
    AGENT: { v: 3, name: '代理商平台' },
  },

  /** `type` of an extension field. */
  FIELD_TYPE: {
    TEXT_IPT: { v: 'text_ipt', name: '单行文本' },
    MULTI_TEXT_IPT: { v: 'multi_text_ipt', name: '多行文本' },
    NUM_IPT: { v: 'num_ipt', name: '数字输入框' },
    SELECTOR: { v: 'selector', name: '单选下拉框' },
    MULTI_SELECTOR: { v: 'multi_selector', name: '多选下拉框' },
    DATE: { v: 'date', name: '日期' },
    DATETIME: { v: 'datetime', name: '时间' },
    FILE: { v: 'file', name: '附件' },
    SHOT: { v: 'shot', name: '拍照/摄像' },
    BANNER: { v: 'banner', name: '轮播' },
    MOBILE: { v: 'mobile', name: '电话' },
    EMAIL: { v: 'email', name: '邮箱' },
    EXPRESS_NUMBER: { v: 'express_number', name: '快递单号' },
    LOCATION: { v: 'location', name: '定位' },
    SIGN: { v: 'sign', name: '签字' },
    FORMULA: { v: 'formula', name: '公式' },
    ASSOCIATION_OBJECT: { v: 'association_object', name: '关联对象' },
    ASSOCIATION_ATTR: { v: 'association_attr', name: '关联属性' },
  },

  /**
   * Modules of extension fields. If a module ends with "_", append the ID of the order type, production step and so on,
   * because each has its own fields.
   */
  FIELD_DYNAMIC_MODULE_PREFIX: {
    ATTACH_MODULE: { v: 'ATTACH_MODULE_' },
    ORDER_TYPE_CREATE: { v: 'ORDER_TYPE_CREATE_' },
    ORDER_TYPE_SET_OUT: { v: 'ORDER_TYPE_SET_OUT_' },
    ORDER_TYPE_DATE: { v: 'ORDER_TYPE_DATE_' },
    ORDER_TYPE_ARRIVE: { v: 'ORDER_TYPE_ARRIVE_' },
    ORDER_TYPE_FINISH_ONLINE: { v: 'ORDER_TYPE_FINISH_ONLINE_' },
    ORDER_TYPE_FINISH: { v: 'ORDER_TYPE_FINISH_' },
    ORDER_TYPE_DETECTION: { v: 'ORDER_TYPE_DETECTION_' },
    ORDER_TYPE_SIGN_FOR: { v: 'ORDER_TYPE_SIGN_FOR_' },
    ORDER_TYPE_SHIP: { v: 'ORDER_TYPE_SHIP_' },
    FEEDBACK_TYPE_FORM: { v: 'FEEDBACK_FORM' },
    FEEDBACK_TYPE_FINISH_FORM: { v: 'FEEDBACK_FINISH_FORM' },
    FEEDBACK_TYPE_FORM_SEND_REPAIR: { v: 'FEEDBACK_FORM_SEND_REPAIR' },
    FEEDBACK_TYPE_FINISH_FORM_SEND_REPAIR: { v: 'FEEDBACK_FINISH_FORM_SEND_REPAIR' },
    DEVICE_ORDER_FORM: { v: 'DEVICE_ORDER_FORM' },
    DEVICE_ORDER_FINISH_FORM: { v: 'DEVICE_ORDER_FINISH_FORM' },
    SINGLE_NODE_REPORT_WORK: { v: 'SINGLE_NODE_REPORT_WORK_' },
    SINGLE_NODE_QUALITY: { v: 'SINGLE_NODE_QUALITY_' },
    PLAN_CRAFT_REPORT_WORK: { v: 'PLAN_CRAFT_REPORT_WORK_' },
    PLAN_CRAFT_QUALITY: { v: 'PLAN_CRAFT_QUALITY_' },
  },

  /**
   * `type` of an item in the list filter. `DATA` is a date range, despite its name. `TIME_PICKER` and `HOUR` have the
   * same code.
   */
  LIST_FILTER_TYPE: {
    RADIO_BUTTON: { v: 'radio-button' },
    ONLY_DATA_RADIO_BUTTON: { v: 'only-data-radio-button' },
    CHECK_BOX: { v: 'check-box' },
    TIME_PICKER: { v: 'time_picker' },
    INPUT: { v: 'input' },
    DATA: { v: 'data' },
    HOUR: { v: 'time_picker' },
    ADDRESS: { v: 'address' },
    MY_PICKER: { v: 'my-picker' },
    MULTI_PICKER: { v: 'multi-picker' },
    MULTI_SELECT: { v: 'multi-select' },
    WORK_CHAT_USER_NAME: { v: 'work-chat-user-name' },
    CUSTOMER_NAME: { v: 'customer-name' },
    GOODS_NAME: { v: 'goods-name' },
    DATA_RADIO_BUTTON: { v: 'data-radio-button' },
    NUMBER: { v: 'number' },
    NUMBER_RANGE: { v: 'number-range' },
    ASSOCIATION_OBJECT_SELECOTR: { v: 'association-object-selector' },
    DATE_TIME_PICKER: { v: 'date_time_picker' },
    DATE_TIME_PICKER_MINUTE: { v: 'date_time_picker_minute' },
  },

  /** `type` of a list, to request the saved views that the user may use. */
  LIST_PERMISSION: {
    PRODUCE_BILL: { v: 1, name: '加工单' },
    PRODUCE_BILL_CRAFT: { v: 2, name: '生产任务' },
    REPORT_WORK_RECORD: { v: 3, name: '报工记录' },
    REPORT_WORK_RECORD_QUALITY: { v: 4, name: '质检' },
    OUTSOURCING_BILL: { v: 5, name: '外协工单' },
    OUTSOURCING_TASK: { v: 6, name: '外协任务' },
    PRODUCE_MACHINE: { v: 8, name: '机台管理' },
    CONTRACT: { v: 9, name: '合同订单' },
    PRODUCE_PROJECT: { v: 14, name: '项目管理' },
    ONSITE_INSPECTION: { v: 15, name: '现场巡查' },
  },

  /** Lists of options. The codes are the values of `type_list` in the request. */
  DROPDOWN_LIST: {
    WORKSHOP: { v: 'category_workshop', name: '车间列表' },
    FAULT_TYPE: { v: 'fault_type', name: '故障类别' },
    CRAFT_PRODUCE_LINE: { v: 'craft_produce_line', name: '产线' },
    DEVICE_ORDER_TYPE: { v: 'device_type', name: '维修工单设备类别' },
    GOODS_CATEGORY: { v: 'goods_category', name: '商品类别' },
    SERVICE_CATEGORY: { v: 'service_item_category', name: '服务项目分类' },
    INSPECTION_PLAN_CATEGORY: { v: 'inspection_plan_category', name: '维保计划分类' },
    GOODS_SOURCE: { v: 'goods_source', name: '商品来源' },
    UNIT: { v: 'unit', name: '单位' },
    WASTE_ITEM: { v: 'waste_item', name: '不良品项' },
    PUB_CRAFT: { v: 'enable_pub_craft', name: '公共工序' },
    TIME_GRANULARITY: { v: 'time_granularity', name: '时间粒度' },
  },

  /** `busi_type` of the category trees. */
  CATEGORY_BUSI_TYPE: {
    KNOWLEDGE: { v: 1, name: '知识库', tableName: 'knowledge' },
    DEPARTMENT: { v: 2, name: '部门', tableName: 'department' },
    PART: { v: 3, name: '备件', tableName: 'part' },
    FAULT_TYPE: { v: 4, name: '故障', tableName: 'fault_type' },
    PRODUCT: { v: 5, name: '产品', tableName: 'product' },
    DEVICE: { v: 6, name: '设备', tableName: 'device' },
  },

  /** `busi_type` of the dictionaries. */
  DICTIONARY_TYPE: {
    PART_UNIT: { v: 1, name: '单位' },
    IN_WARE_TYPE: { v: 2, name: '入库类型' },
    OUT_WARE_TYPE: { v: 3, name: '出库类型' },
    FAULT_TYPE: { v: 4, name: '故障类别' },
    PRODUCT: { v: 5, name: '产品类别' },
    DEVICE: { v: 6, name: '设备类别' },
    EXPRESS_SERVICE: { v: 8, name: '快递服务商' },
    PROBLEM: { v: 10, name: '问题分类' },
  },

  /** Actions on detail pages. */
  DETAIL_MORE_PANEL_BTN_TYPE: {
    DEL: { v: 'del', name: '删除' },
    EDIT: { v: 'edit', name: '修改' },
    PAUSE: { v: 'pause', name: '暂停' },
    TRANSFER: { v: 'transfer', name: '转派工单' },
    CANCEL: { v: 'cancel', name: '取消工单' },
    SHARE: { v: 'share', name: '分享进度' },
    POSITION: { v: 'position', name: '邀请定位' },
  },

  /** `type` of a segment in the daily track of a staff member. */
  PERSONNEL_TRAJECTORY: {
    MOVE: { v: 1, name: '移动' },
    REMAIN: { v: 2, name: '停留' },
    MISS: { v: 3, name: '失联' },
  },
} as const satisfies Record<string, Group>

/** Names that Android defines. They aren't in `general`, because they have no `v`. */
export const androidNames = {
  ANDROID_PERMISSIONS: {
    CAMERA: 'android.permission.CAMERA',
    LOCATION: 'android.permission.ACCESS_FINE_LOCATION',
    COARSE_LOCATION: 'android.permission.ACCESS_COARSE_LOCATION',
    BACKGROUND_LOCATION: 'android.permission.ACCESS_BACKGROUND_LOCATION',
    CALENDAR: { READ: 'android.permission.READ_CALENDAR', WRITE: 'android.permission.WRITE_CALENDAR' },
    STORAGE: { READ: 'android.permission.READ_EXTERNAL_STORAGE', WRITE: 'android.permission.WRITE_EXTERNAL_STORAGE' },
    RECORD: 'android.permission.RECORD_AUDIO',
    CONTACT: { READ: 'android.permission.READ_CONTACTS', WRITE: 'android.permission.WRITE_CONTACTS' },
    SMS: { READ: 'android.permission.READ_SMS', SEND: 'android.permission.SEND_SMS', RECEIVE: 'android.permission.RECEIVE_SMS' },
    STATE: 'android.permission.READ_PHONE_STATE',
    PHONE: 'android.permission.CALL_PHONE',
    LOG: 'android.permission.READ_CALL_LOG',
  },
} as const
