/** What the business objects are called unless an enterprise has words of its own. */
export const defaultTerms = {
  'workOrder.content': '故障描述',
  'workOrder.faultType': '故障类别',
  'workOrder.image': '故障图片',
  'report.repair': '报修',
  'goods.name': '商品',
  'single.name': '产品',
  'device.name': '设备',
  'repair.progress': '维修进度',
  'my.device': '我的设备',
  'customer.name': '客户',
  'workshop.name': '车间',
  'produce_line.name': '产线',
  'point_inspection.name': '点检',
  'inspection.name': '维保',
  'repair.record': '维修记录',
  'device.inspection': '设备维保',
}
