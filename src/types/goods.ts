import type { Bool, FieldValue, FileRecord, NamedOption, StoredRecord } from './common'

export interface Goods extends StoredRecord {
  name: string
  code: string
  standard: string
  /** 1: made in-house, 2: processed by a supplier, 3: purchased */
  source: 1 | 2 | 3
  source_name?: string
  unit_id: number
  unit?: NamedOption | null
  category_id: number
  category_path_ids?: number[]
  category_path_names?: string
  selling_money: number
  avatars: string[]
  attachments?: FileRecord[]
  is_enable: Bool
  stock_total_num?: number
  /** IDs of the spare parts that fit this machine. */
  part_ids?: number[]
  fieldValueList?: FieldValue[]
}

/** A subcategory in the goods catalog, with its goods. */
export interface GoodsSubcategory {
  label: string
  children?: Goods[]
}

/** Stock of an item in one warehouse. */
export interface GoodsStock extends StoredRecord {
  goods_id: number
  goods?: Goods | null
  ware_id: number
  ware?: NamedOption | null
  stock_num: number
  stock_available_num: number
  /** The stock is low if it is below this number. */
  warning_num: number
}

/** A service with a price per unit, such as an installation. */
export interface ServiceItem extends StoredRecord {
  name: string
  code: string
  category_id: number
  category_path_names?: string
  sale_price: number
  unit_id: number
  unit?: NamedOption | null
  is_enable: Bool
}

/** A product: a sold machine with its own number and QR code. */
export interface SingleProduct extends StoredRecord {
  code: string
  name?: string
  goods_id: number
  goods?: Goods | null
  customer_id: number | null
  customer?: { id: number, name: string } | null
  /** 1 if the product is under warranty. */
  in_guarantee: Bool
  avatars: string[]
  qr_id: string
  fieldValueList?: FieldValue[]
}
