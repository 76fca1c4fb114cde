import type { Bool, FieldValue, FileRecord, NamedOption, StoredRecord } from './common'

export interface Goods extends StoredRecord {
  name: string
  code: string
  standard: string
  /** 1 made in house, 2 processed outside, 3 bought */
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
  /** Spare parts that belong to this machine. */
  part_ids?: number[]
  fieldValueList?: FieldValue[]
}

/** A heading of the catalogue with its goods. */
export interface GoodsGroup {
  label: string
  children?: Goods[]
}

/** What lies of one goods item in one warehouse. */
export interface GoodsStock extends StoredRecord {
  goods_id: number
  goods?: Goods | null
  ware_id: number
  ware?: NamedOption | null
  stock_num: number
  stock_available_num: number
  /** Below this number the item runs short. */
  warning_num: number
}

/** Work that is sold by the piece, such as an installation. */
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

/** One sold machine with a number and a code of its own. */
export interface SingleProduct extends StoredRecord {
  code: string
  name?: string
  goods_id: number
  goods?: Goods | null
  customer_id: number | null
  customer?: { id: number, name: string } | null
  /** 1: still under warranty */
  in_guarantee: Bool
  avatars: string[]
  qr_id: string
  fieldValueList?: FieldValue[]
}
