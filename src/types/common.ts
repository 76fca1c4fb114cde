import type { Code } from '@/enums'

/** 1 is yes, 2 is no. A record with `del` 1 has been deleted. */
export type Bool = 1 | 2

/** Body of all backend responses. If `success` is missing, the request was successful. */
export interface ResponseEnvelope<D = unknown> {
  success?: boolean
  error_code?: string
  msg?: string
  data: D
  /** Total number of rows on all pages of a list. */
  count?: number
  /**
   * Whether a failed request is sent to the platform's error report: 1 yes, 2 no, 3 (default) yes, with a note that
   * this value is missing.
   */
  post_track?: number
}

/** Fields of all kinds of records. */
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

export interface CategoryNode {
  id: number
  name: string
  parent_id: number
  is_publish?: Bool
  children?: CategoryNode[]
}

/** A `CategoryNode` with the keys `value` and `label`, as some operations return it. */
export interface CategoryOption {
  value: number
  label: string
  parent_id: number
  is_publish?: Bool
  children?: CategoryOption[]
}

/** Lists of options. The keys are also the values of `type_list` in the request. */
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

/** Settings of the enterprise by module. `null` if a module has none. */
export type ModuleSettings = Partial<Record<string, Record<string, unknown> | null>>

export type FieldType = Code<'FIELD_TYPE'>

export interface FieldOption {
  the_key: number | string
  the_value: string
  /** 1 if the option has been removed. It is still needed to show old values, but users can't select it. */
  del?: Bool
}

/** An extension field of a module, such as customers or devices. */
export interface FieldDefinition {
  id: number
  /** "e___" and the field's ID. It is the key of the value in forms and requests. */
  name: string
  label: string
  type: FieldType
  module: string
  must_fill: Bool
  describe?: string
  field_options?: FieldOption[]
  /** JSON text. The content depends on the type. */
  data?: string
  auto_fill_rule?: string
  association_object_field_id?: number
  inspection_content_field?: { lower_limit: number | null, upper_limit: number | null, exception_data?: string } | null
}

/** Settings of an association attribute, which shows a value of another record. */
export interface AttrData {
  /** Name of the association object field that links to the other record: "e___" and `top_fields`. */
  name: string
  /** ID of that field. */
  top_fields: string | number
  /** Key of the value in the other record, a path of keys joined by ".", or the name or ID of an extension field. */
  has_fields: string | number
  me_type: FieldType
  me_label?: string
  /** If set, the value is read from this object in the record itself, such as "customer". */
  sys_obj?: string
}

/** An extension field after `prepareAssociation`, which replaces the type of association attributes. */
export interface ExtField extends FieldDefinition {
  attrData?: AttrData
  /** Whether the field is read-only and isn't submitted. */
  isAttr?: boolean
  isAssociationAttribute?: boolean
  isAssociationAttributeType?: 'association_attr'
}

/** A field of a check sheet. The page and the form share the object: the form sets `selected`, the page submits it. */
export interface CheckItem extends FieldDefinition {
  /** Whether the value is normal. */
  selected?: boolean
  showPrompt?: boolean
  /** Reference values: the limits of a number, or the normal and abnormal options. */
  promptArr?: { label: string, value: unknown }[]
}

/** Value of an extension field, in the `fieldValueList` of a record. */
export interface FieldValue {
  field_name: string
  /** Value as text: the names of the selected options or of the linked record, or the JSON text of files. */
  the_value: string
  /** Key of the selected option. If several are selected, their keys are joined by ",". */
  the_key?: string | number
  field?: FieldDefinition
  association_data?: Record<string, any> | null
  is_exception?: Bool
}

/**
 * Time and position of photos. Photos that were taken together share one object. `position` is added later, when the
 * phone has determined it.
 */
export interface PhotoOrigin {
  time: number
  position?: { latitude: number, longitude: number }
}

/** A file. File, photo and signature fields store an array of files as JSON text. */
export interface FileRecord {
  id?: number | null
  url: string
  full_url: string
  original_name?: string
  file_size?: number
  fileType?: string
  /** URL of the icon for the file type. */
  fileTypeUrl?: string
  status?: 'uploading' | 'done' | 'error'
  /**
   * "storage" if the file is only stored on the phone, because it hasn't been uploaded yet. "saveStatus" only occurs
   * in signatures and has no effect.
   */
  saveStatus?: 'storage' | 'saveStatus'
  /** For photos that haven't been uploaded yet. The time and place are written on the photo before the upload. */
  shot?: PhotoOrigin
  type?: string
}

/** Body of the response to an upload. */
export interface UploadResult {
  success: boolean
  error_code?: string
  msg?: string
  data?: { url: string, full_url: string, size: number }
}

/** An entry in the log of a record. */
export interface LogEntry {
  created_at: string
  operation_name: string
  operation?: string
  content?: string
  operator?: { id?: number, real_name?: string, avatar?: string }
  color?: string
  /** Type of the step. If it is 4511, a customer has signed, and `content` is the URL of the signature. */
  busi_type?: number
}

export interface Region {
  code: number
  name: string
  parent_code: number
  is_leaf: Bool
  children?: Region[]
}
