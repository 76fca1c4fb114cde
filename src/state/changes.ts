import { shallowReactive } from 'vue'

/** What pages show lists and details of, named as in the backend's paths. */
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
  /** Something was refused that a page had offered. */
  isRefusal?: boolean
}

/** Everything that pages have done to records, in order. Nobody takes anything out: each reader remembers how far it has come. */
export const changes: Change[] = shallowReactive([])

/** Tells all open pages that a record is gone. */
export function IsDeleteBack(kind: RecordKind, id: Id) {
  changes.push({ kind, id, isDeleted: true })
}

/**
 * Tells all open pages that a record was added or changed; without a kind, that any may have been: something was sent,
 * and nobody knows what came of it.
 */
export function IsEditBack(kind?: RecordKind) {
  changes.push({ kind, isDeleted: false })
  // Repair orders and their receipts switch the status of devices.
  if (kind === 'device_order')
    IsEditBack('device')
}

/** Tells all open pages that something was refused: others may have changed any record meanwhile, and the enterprise its forms. */
export function IsRefused() {
  changes.push({ isDeleted: false, isRefusal: true })
}

/** After adding a record whose own page does not open. */
export const isRefresh = IsEditBack
/** After a decision on a record. */
export const auditRefresh = IsEditBack

/** For a page that shows records of these kinds. Each check tells once what has happened to them since it was asked last. */
export function followChanges(...kinds: RecordKind[]) {
  function reader(isDeleted: boolean) {
    let seen = changes.length
    return () => {
      const fresh = changes.slice(seen).filter(({ kind, isDeleted: wasDeleted }) => (!kind || kinds.includes(kind)) && wasDeleted === isDeleted)
      seen = changes.length
      return fresh
    }
  }
  const [deleted, edited] = [reader(true), reader(false)]
  /** Whether any was added or changed. */
  const checkEditBack = () => edited().length > 0
  let isBehind = false

  return {
    /** The ids of the deleted records. */
    checkDeleteBack: () => deleted().map(({ id }) => id),
    checkEditBack,
    /**
     * Runs `renew` after any was added or changed, and at each further call until it has brought something: the line may
     * be gone. Tells whether it runs.
     */
    catchUp(renew: () => Promise<unknown>) {
      isBehind = checkEditBack() || isBehind
      if (isBehind)
        renew().then((news) => { isBehind = !news })
      return isBehind
    },
  }
}

let productId: Id = 0

/** Keeps the product for which an order was added, until the page that wants it asks once. */
export function isProductByAddOrderBack(id: Id = 0) {
  productId = id
}

export function checkProductByAddOrderBack() {
  const id = productId
  productId = 0
  return id
}
