/** What the page of a maintenance task has loaded itself. */
const parts = ['滤芯', '导轨油', '油封'].map((name, at) => ({
  id: at + 1,
  resultId: at + 1,
  goods: { name, code: `SP003${at}`, standard: '', selling_money: 35.5, unit: { name: '个' } },
  ware: { name: '苏州总仓' },
  stock_num: 12,
  stock_available_num: 9,
}))

/** Selector pages with a start state as their openers send it. */
export const selectors: { title: string, route: string, start: object }[] = [
  { title: '人员', route: 'UserSelector', start: { selectRange: 'all' } },
  { title: '人员（多选）', route: 'UserSelector', start: { isMulti: true, value: ['3', '7'], valueStr: ['周工', '孙工'], isClean: true, isShowLeft: true } },
  { title: '处理人', route: 'DynamicUserSelector', start: { isMulti: true, selectRange: 'deviceOrderLogin', value: [], valueStr: [] } },
  { title: '外勤轨迹', route: 'DynamicUserSelector?from=trajectory', start: { isMulti: true, selectRange: 'personnelTrajectory', value: [5, 6], valueStr: '5,6' } },
  { title: '工单处理人', route: 'DeviceUserMoreSelector', start: { isMulti: true, value: [], valueStr: [] } },
  { title: '设备', route: 'DeviceSelector', start: { isMulti: true, value: [], valueStr: [], teamName: '华东服务组' } },
  { title: '客户', route: 'CustomerSelector', start: { identity: 1 } },
  { title: '供应商', route: 'CustomerSelector', start: { identity: 2, isShowAdd: true } },
  { title: '开票合同', route: 'ContractBillSelector', start: {} },
  { title: '费用合同', route: 'ContractSalesSelector', start: {} },
  { title: '报价单', route: 'QuotationSelector', start: { value: null, isInDel: false, isMulti: false, valueStr: '' } },
  { title: '关联对象', route: 'AssociationObjectSelector?pageName=%E5%90%88%E5%90%8C', start: { value: { data: '{"module":"customer_contract"}' } } },
  { title: '服务项目', route: 'ServiceListModalSelector', start: { value: [], valueStr: [] } },
  { title: '合同商品', route: 'GoodsSelector?from_page=customer_contract', start: { isMulti: true, pageType: 'contractGoods', value: [], valueStr: [] } },
  { title: '筛选商品', route: 'GoodsSelector?from_page=produce_bill', start: { isInDel: true, pageType: 'feedback_search' } },
  { title: '采购计划商品', route: 'GoodsSelector?from_page=purchase_plan', start: { isMulti: true, wareType: 'purchase_plan', value: [], valueStr: [] } },
  { title: '采购计划明细', route: 'GoodsSelector', start: { isMulti: true, wareType: 'purchase_order', value: [], valueStr: [] } },
  { title: '加工单备料', route: 'GoodsSelector', start: { isMulti: true, wareType: 'produce_bill', produceBillId: 1, value: [], valueStr: [] } },
  { title: '销售退货商品', route: 'GoodsSelector', start: { isMulti: true, wareType: 'sales_return_bill', customer_contract_id: 1, value: [], valueStr: [] } },
  { title: '扫码报修商品', route: 'ScanGoodsSelector', start: { isMulti: true, value: [], valueStr: [] } },
  { title: '产品', route: 'BatchSingleProductSelector', start: { customerId: 1, pageType: 'scan' } },
  { title: '备件', route: 'PartListModalSelector?moduleName=DEVICE_ORDER_FINISH_FORM&isShowFilter=true', start: { value: [], valueStr: '', resultItems: [] } },
  { title: '维保备件', route: 'MaintenancePartListModalSelector?moduleName=INSPECTION_CONTENT_ITEM_1&isShowFilter=true', start: { pageType: 'device', deviceId: 1, type: 1, value: [], valueStr: '', productList: parts } },
  { title: '我的产品', route: 'DeviceUserRepairSelector', start: { isMulti: true, value: [], valueStr: [], enterpriseId: 1 } },
  { title: '报修商品', route: 'GoodsRepairSelector', start: { isMulti: true, value: [], valueStr: '', checkedInfo: [] } },
  { title: '商品目录', route: 'PortalDeviceSelector', start: {} },
]
