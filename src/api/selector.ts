import type { NamedOption } from '@/types/common'
import type { Customer, CustomerContract, Supplier } from '@/types/crm'
import type { Device } from '@/types/device'
import type { Goods, GoodsStock, GoodsSubcategory, ServiceItem, SingleProduct } from '@/types/goods'
import { post, postList } from './endpoint'
import type { PageParams } from './endpoint'

export const getNotLoginSingleProduct = postList<SingleProduct>('/autocomplete/not_login_single')
export const getSingleProduct = postList<SingleProduct>('/autocomplete/single')
export const getContract = post<{ data: CustomerContract[] }>('/selector/customer_contract')
export const getSalesContract = postList<CustomerContract>('/customer_contract/sales_expense_contract_selector')
export const getCustomer = postList<Customer>('/autocomplete/customer')
export const getSupplier = postList<Supplier>('/autocomplete/supplier')
export const getDeviceFind = postList<Device, PageParams>('/device/list')
export const getGoods = post('/goods/find_goods_list')
export const purchasePlanGoodsSelector = post('/purchase_plan/purchase_plan_goods_selector')
export const findStockNotZeroList = postList<GoodsStock, PageParams>('/goods_stock/find_stock_not_zero_list')
export const portalGoodsList = postList<Goods, PageParams>('/goods/portal_goods_list')
export const produceList = postList<SingleProduct, PageParams>('/end_user/produce_list')
export const matchingTemplateList = post('/matching_template/list')
export const goodsBomList = post('/goods_bom/list')
export const goodsBomDetail = post('/goods/bom_detail')
export const goodsBomSelector = postList<GoodsStock, PageParams>('/goods_stock/goods_bom_selector')
export const goodsStockFind = postList<GoodsStock, PageParams>('/goods_stock/list')
export const goodsFirstList = postList<NamedOption>('/category/goods_first_list')
export const categoryGoodsList = postList<GoodsSubcategory, { category_id: number | string }>('/goods/category_goods_list')
export const getStockInProduceBillSelector = post('/produce_bill/stock_in_produce_bill_selector')
export const serviceFind = postList<ServiceItem>('/service/list')
export const scanGetProduct = postList<Goods>('/autocomplete/goods')
export const purchaseBillGoodsSelector = post('/purchase_bill/purchase_bill_goods_selector')
export const getGoodsSupplierList = postList<{ supplier: Supplier | null }>('/goods_supplier/get_supplier_list')
export const addCustomerIdArray = post('/goods_supplier/batch_edit')
export const inspectionPlanGoodsBomSelector = postList<GoodsStock, PageParams>('/goods_stock/inspection_plan_goods_bom_selector')
export const stockInOutsourceProduceBillSelector = post('/outsource_produce_bill/stock_in_outsource_produce_bill_selector')
export const stockInList = post('/purchase_bill_item/stock_in_list')
