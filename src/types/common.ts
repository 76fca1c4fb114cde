import type { Code } from '@/enums'

/** Yes and no: 1 and 2 throughout. `del` 2 means that a record still exists. */
export type Bool = 1 | 2

/** The body of every answer of the backend. Only `success` false is a failure. */
export interface ResponseEnvelope<D = unknown> {
  success?: boolean
  error_code?: string
  msg?: string
  data: D
  /** The rows of a list before it was cut into pages. */
  count?: number
  /** How a failure is reported to the platform: 1 with its message, 2 not at all, 3 as of an unknown kind. */
  post_track?: number
}

/** What records of every kind have. */
export interface StoredRecord {
  id: number
  enterprise_id?: number
  del?: Bool
  created_at?: string
}

export interface NamedOption {
  id: number
  name: string
  color?: string
}

/** A node of a category tree. */
export interface CategoryNode {
  id: number
  name: string
  parent_id: number
  is_publish?: Bool
  children?: CategoryNode[]
}

/** The same where the backend answers it as a choice. */
export interface CategoryOption {
  value: number
  label: string
  parent_id: number
  is_publish?: Bool
  children?: CategoryOption[]
}

/** Option lists by the key with which they are asked for. */
export interface OptionLists {
  category_workshop?: CategoryNode[]
  device_type?: CategoryOption[]
  goods_category?: CategoryNode[]
  fault_type?: CategoryNode[]
  service_item_category?: CategoryNode[]
  inspection_plan_category?: CategoryNode[]
  sales_expense_type?: NamedOption[]
  craft_produce_line?: NamedOption[]
  device_status?: NamedOption[]
  unit?: NamedOption[]
  waste_item?: NamedOption[]
  enable_pub_craft?: NamedOption[]
  time_granularity?: NamedOption[]
  goods_source?: { v: number, name: string }[]
}

/** An enterprise's settings by module; null where it has none. */
export type ModuleSettings = Partial<Record<string, Record<string, unknown> | null>>

export type FieldType = Code<'FIELD_TYPE'>

export interface FieldOption {
  the_key: number | string
  the_value: string
  /** Set when the option has been retired: it still names old values, but nobody may choose it. */
  del?: Bool
}

/** A field that an enterprise has added to the records of one of its business modules. */
export interface FieldDefinition {
  id: number
  /** "e___" and an identifier: the key of the value in forms and in what they send. */
  name: string
  label: string
  type: FieldType
  module: string
  must_fill: Bool
  describe?: string
  field_options?: FieldOption[]
  /** JSON text whose content depends on the type. */
  data?: string
  auto_fill_rule?: string
  association_object_field_id?: number
  inspection_content_field?: { lower_limit: number | null, upper_limit: number | null, exception_data?: string } | null
}

/** The settings of an association attribute: which value of which linked record it shows. */
export interface AttrData {
  /** The name of the association object field that links to the record. */
  name: string
  top_fields: string | number
  /** A key of the linked record, a path of keys joined by ".", or an extension field of it. */
  has_fields: string
  me_type: FieldType
  me_label?: string
  /** The value comes from this object of the record itself, such as its customer. */
  sys_obj?: string
}

/** A definition made ready for drawing: association attributes have taken the type of what they show. */
export interface ExtField extends FieldDefinition {
  attrData?: AttrData
  /** Shown in a form, but neither edited nor submitted. */
  isAttr?: boolean
  isAssociationAttribute?: boolean
  isAssociationAttributeType?: 'association_attr'
}

/** A field of a check sheet, whose page and form share what has been found out about it. */
export interface CheckItem extends FieldDefinition {
  /** The value is normal. */
  selected?: boolean
  showPrompt?: boolean
  /** What counts as normal: its limits or its options. */
  promptArr?: { label: string, value: unknown }[]
}

/** One value of an extension field, as a record carries it in its `fieldValueList`. */
export interface FieldValue {
  field_name: string
  /** What is shown: of a selector the texts of the chosen options. */
  the_value: string
  /** Of a selector the key of the chosen option, of a multi selector the keys joined by ",". */
  the_key?: string | number
  field?: FieldDefinition
  association_data?: Record<string, any> | null
  is_exception?: Bool
}

/** When photos were taken together, and where, once the phone knows: by then they may have been handed on. */
export interface PhotoOrigin {
  time: number
  position?: { latitude: number, longitude: number }
}

/** One attached file. File, photo and signature fields hold a list of them as JSON text. */
export interface FileRecord {
  id?: number | null
  url: string
  full_url: string
  original_name?: string
  file_size?: number
  fileType?: string
  fileTypeUrl?: string
  status?: 'uploading' | 'done' | 'error'
  /** "storage": the file still waits on the device for its upload. */
  saveStatus?: 'storage' | 'saveStatus'
  /** Of a file that waits: it is written on a photo when that goes. */
  shot?: PhotoOrigin
  type?: string
}

/** The body of an upload's answer, which arrives as text. */
export interface UploadResult {
  success: boolean
  error_code?: string
  msg?: string
  data?: { url: string, full_url: string, size: number }
}

/** An entry of a record's history. */
export interface LogEntry {
  created_at: string
  operation_name: string
  operation?: string
  content?: string
  operator?: { id?: number, real_name?: string, avatar?: string }
  color?: string
  /** The kind of step; 4511 is a signature, whose content is the address of its picture. */
  busi_type?: number
}

/** A province, city or district. */
export interface Region {
  code: number
  name: string
  parent_code: number
  is_leaf: Bool
  children?: Region[]
}
