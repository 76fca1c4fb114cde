import { shallowReactive } from 'vue'

/** Kinds of records. Most are named as in the backend's paths. */
export type RecordKind
  = | 'address'
    | 'contract_quotation_bill'
    | 'customer'
    | 'customer_contract'
    | 'customer_financier'
    | 'customer_invoice'
    | 'customer_remind'
    | 'device'
    | 'device_order'
    | 'dynamic_table'
    | 'end_user_address'
    | 'feedback'
    | 'gallery'
    | 'inspection_plan'
    | 'inspection_record'
    | 'inspection_task'
    | 'knowledge'
    | 'linkman'
    | 'mall_order'
    | 'notice'
    | 'point_inspection_record'
    | 'sales_expense'
    | 'supplier'
    | 'user'

type Id = number | string

export interface Change {
  kind?: RecordKind
  id?: Id
  isDeleted: boolean
  /**
   * Set if the backend has rejected submitted data. No record has changed then, but the data of open pages may be
   * outdated.
   */
  isRejection?: boolean
}

/** All changes since the app started. Entries are never removed: each reader remembers its own position. */
export const changes: Change[] = shallowReactive([])

/** Notifies all open pages that a record was deleted. */
export function IsDeleteBack(kind: RecordKind, id: Id) {
  changes.push({ kind, id, isDeleted: true })
  // Deleting an order can also change the status of its devices.
  if (kind === 'device_order')
    IsEditBack('device')
}

/**
 * Notifies all open pages that a record was added or changed. Omit `kind` if records of any kind may have changed, for
 * example because there was no response.
 */
export function IsEditBack(kind?: RecordKind) {
  changes.push({ kind, isDeleted: false })
  // Orders and their receipts also change the status of devices.
  if (kind === 'device_order')
    IsEditBack('device')
}

/** Notifies all open pages that the backend has rejected submitted data, because their data may be outdated. */
export function notifyRejection() {
  changes.push({ isDeleted: false, isRejection: true })
}

// Other names of `IsEditBack`, which this app doesn't use.
export const isRefresh = IsEditBack
export const auditRefresh = IsEditBack

/** Returns the IDs of the deleted records of this kind. */
export function checkDeleteBack(newChanges: Change[], deletedKind: RecordKind) {
  return newChanges.filter(({ kind, isDeleted }) => isDeleted && kind === deletedKind).map(({ id }) => id)
}

/** Whether records of these kinds were added or changed, or may be outdated. */
export function checkEditBack(newChanges: Change[], ...kinds: RecordKind[]) {
  return newChanges.some(({ kind, isDeleted }) => !isDeleted && (!kind || kinds.includes(kind)))
}

let productId: Id = 0

/** Stores the ID of a new order's product until `checkProductByAddOrderBack` reads it. This app uses neither. */
export function isProductByAddOrderBack(id: Id = 0) {
  productId = id
}

export function checkProductByAddOrderBack() {
  const id = productId
  productId = 0
  return id
}
