import { post } from './endpoint'

export const produceReturnMaterielBill = post('/produce_return_materiel_bill/list')
export const productionReturnMaterielDetail = post('/produce_return_materiel_bill/detail')
export const productionReturnMaterielAdd = post('/produce_return_materiel_bill/add')
export const productionReturnMaterielEait = post('/produce_return_materiel_bill/edit')
export const productionReturnMaterielDel = post('/produce_return_materiel_bill/del')
export const productionReturnMaterielBillGoodsSelector = post(
  '/produce_return_materiel_bill/production_return_materiel_bill_goods_selector',
)
