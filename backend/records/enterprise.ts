import { getImageUrl } from '../images/index'

type Settings = Record<string, Record<string, unknown>>

/** Returns the settings of a new enterprise, by module. */
function createDefaultSettings(): Settings {
  return {
    enterprise_config: {
      enable_photo_watermark: true,
      general_qr_repairs_goods_is_required: false,
      is_automatic_calculate_customer_contract_money: true,
      is_automatic_generation_customer_contract_code: true,
      customer_mobile_must_fill: true,
      customer_mobile_validate: true,
    },
    feedback: { address_is_required: false },
    maintenance_config: { inspection_device_hide_workshop_product_line_info: false, device_status_is_it_based_on_work_order: false },
    mall_config: { offline_pay: true, offline_pay_wechat: [getImageUrl('qr/wechat')], offline_pay_alipay: [getImageUrl('qr/alipay')], display_sale_num_on_detail_page: true, display_sale_num_threshold: 10 },
    produce_config: {
      produce_qr_is_single_qr: false,
      enable_lean_production: true,
      craft_report_work_valid_num_limit_type: 2,
      limit_craft_produce_order: false,
      single_page_is_show_produce_trace: true,
    },
    new_work_order: { supervision_user_ids: '5,6,7,8' },
    /** What customers can see and do after they have scanned a product. */
    single: { single_view_show_order_history: true, report_fault_can_select_linkman: true },
  }
}

/**
 * Returns the settings of the second enterprise. All switches except `offline_pay` have the opposite value. Customers
 * can only pay with Alipay.
 */
function createSecondSettings(): Settings {
  const settings = JSON.parse(JSON.stringify(createDefaultSettings()), (_, value) => typeof value === 'boolean' ? !value : value)
  Object.assign(settings.mall_config, { offline_pay: true, offline_pay_wechat: [] })
  settings.produce_config.craft_report_work_valid_num_limit_type = 1
  settings.new_work_order.supervision_user_ids = '101'
  return settings
}

export function settingsOf(store: { settings: Record<number, Settings> }, enterpriseId: number) {
  return store.settings[enterpriseId] ??= createDefaultSettings()
}

/** The second enterprise has its own terms. Some are long, to test the layout. */
const secondTerms = {
  'workOrder.content': '故障描述与报警代码',
  'workOrder.faultType': '问题归类',
  'workOrder.image': '现场情况照片',
  'report.repair': '申请上门报修',
  'info.repair': '售后报修',
  'goods.name': '物料',
  'single.name': '自动化产品',
  'device.name': '智能装配产线单元',
  'repair.progress': '服务进展',
  'my.device': '我的产线单元',
  'customer.name': '会员',
  'workshop.name': '装配区域',
  'produce_line.name': '流水线',
  'point_inspection.name': '班前检查',
  'inspection.name': '预防性保养',
  'repair.record': '历次服务',
  'device.inspection': '产线单元保养',
}

interface Term { enterprise_id: number, name: string, value: string }

/**
 * A saved layout, for example of card columns, filter conditions or tabs. `kind` is the first part of the request path.
 * If `user_id` is 0, the layout is for all users. `json_data` is stored as received.
 */
interface Layout { kind: string, enterprise_id: number, user_id: number, name: string, json_data: string }

const createLayout = (...columns: string[]) => JSON.stringify(columns.map(dataIndex => ({ dataIndex, selected: true, isExtField: false })))

export function seedEnterprise() {
  return {
    /** Settings by enterprise ID. Read them with `settingsOf`, which adds the default settings if there are none. */
    settings: { 2: createSecondSettings() } as Record<number, Settings>,
    term: [
      { enterprise_id: 1, name: 'single.name', value: '产品' },
      ...Object.entries(secondTerms).map(([name, value]) => ({ enterprise_id: 2, name, value })),
    ] as Term[],
    layout: [
      { kind: 'mobile_card_config', enterprise_id: 1, user_id: 0, name: 'single_details', json_data: createLayout('customer', 'code', 'category_path_names', 'qr_code', 'traceability_code', 'guarantee_date', 'create_user', 'resp_user') },
      { kind: 'mobile_card_config', enterprise_id: 1, user_id: 0, name: 'single_goods_details', json_data: createLayout('name', 'code', 'standard', 'category_path_names', 'unit.name', 'supplier.name', 'selling_money') },
    ] as Layout[],
    /** Logs and error reports that the app has sent. */
    client_log: [] as string[],
  }
}
