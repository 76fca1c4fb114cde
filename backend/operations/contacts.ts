import type { Address, Linkman } from '../../src/types/crm'
import { guardAll, guarded } from '../core/operation'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import type { Params } from '../core/params'
import { crud, entity } from '../core/entity'
import type { Entity } from '../core/entity'
import { regionPath } from '../records/regions'

/** A contact or an address of a customer or supplier. Each owner has at most one default of each kind. */
type OwnedRecord = Linkman | Address
type OwnerKey = 'customer_id' | 'supplier_id'
type OwnedTable = 'linkman' | 'address' | 'supplier_linkman' | 'supplier_address'

export function findDefault<R extends OwnedRecord>(rows: R[], key: OwnerKey, id: number | undefined) {
  return rows.find(row => row[key] === id && row.is_default === 1 && row.del !== 1) ?? null
}

/** Makes the saved contact or address the default if its owner has none. */
function ensureDefault(rows: OwnedRecord[], row: OwnedRecord, key: OwnerKey) {
  row.is_default = findDefault(rows, key, row[key]) ? row.is_default || 2 : 1
}

/** Adds the region codes and the full address. `is_accurate` is 1 if the user has selected the position on the map. */
export function completeAddress(values: Params): Params {
  const path = regionPath(values.area_code || values.city_code || values.province_code)
  return {
    is_accurate: 2,
    location: '',
    ...values,
    province_code: path[0]?.code,
    city_code: path[1]?.code,
    area_code: path[2]?.code,
    full_address: [...path.map(({ name }) => name), values.address].filter(Boolean).join(' '),
  }
}

/** Saves the default contact and address of a customer, which the customer form sends as JSON. */
export function saveDefaults({ store, params, enterpriseId }: Context, customer_id: number) {
  const saveDefault = (rows: OwnedRecord[], values: Params) => {
    const found = findDefault(rows, 'customer_id', customer_id)
    const id = found?.id ?? Math.max(0, ...rows.map(row => row.id)) + 1
    const row = Object.assign(found ?? {}, values, { id, enterprise_id: enterpriseId, customer_id, is_default: 1, del: 2 }) as OwnedRecord
    if (!found)
      rows.push(row)
  }
  if (params.linkman)
    saveDefault(store.linkman, JSON.parse(params.linkman))
  if (params.address) {
    const sentAddress = JSON.parse(params.address)
    // If the user hasn't replaced a point that was selected on the map, the form only sends the text of the address.
    const keepsStoredPoint = Number(params.is_accurate) === 1 && !sentAddress.province_code && !sentAddress.area_code
    saveDefault(store.address, completeAddress(keepsStoredPoint
      ? { ...findDefault(store.address, 'customer_id', customer_id), ...sentAddress }
      : sentAddress))
  }
}

function createContactEntity(table: 'linkman' | 'supplier_linkman', key: OwnerKey) {
  return entity(table, {
    search: ['name', 'mobile'],
    afterSave: (row, { store }) => ensureDefault(store[table], row, key),
  })
}

function createAddressEntity(table: 'address' | 'supplier_address', key: OwnerKey) {
  return entity(table, {
    search: ['full_address'],
    describe: (row) => {
      const [province, city, area] = regionPath(row.area_code || row.city_code).map(({ name }) => ({ name }))
      return { province, city, area }
    },
    toStored: completeAddress,
    afterSave: (row, { store }) => ensureDefault(store[table], row, key),
  })
}

/**
 * Returns the operations for contacts or addresses. `listPath` is the last part of the path that lists the records of
 * one owner. Changes require `permission`.
 */
function createOwnedRecordOperations(table: OwnedTable, { list, ...rest }: Entity, listPath: string, permission: string): Operations {
  const listDefaultFirst: Operation = async (context) => {
    const { data, count } = await list(context)
    return { data: (data as OwnedRecord[]).toSorted((a, b) => a.is_default - b.is_default), count }
  }
  return {
    ...crud(`/${table}`, { ...rest, list: listDefaultFirst }),
    [`/${table}/${listPath}`]: listDefaultFirst,
    [`/dropdown/${table}`]: listDefaultFirst,
    ...guardAll(permission, {
      [`/${table}/add`]: rest.add,
      [`/${table}/edit`]: rest.edit,
      [`/${table}/del`]: rest.del,
      [`/${table}/set_default`]: (context) => {
        const newDefault = rest.find(context)
        for (const row of context.store[table]) {
          if (row.customer_id === newDefault.customer_id && row.supplier_id === newDefault.supplier_id)
            row.is_default = row.id === newDefault.id ? 1 : 2
        }
        return {}
      },
    }),
  }
}

export const operations: Operations = {
  ...createOwnedRecordOperations('linkman', createContactEntity('linkman', 'customer_id'), 'get_customer_linkman_list', 'customer.edit'),
  ...createOwnedRecordOperations('address', createAddressEntity('address', 'customer_id'), 'get_customer_address_list', 'customer.edit'),
  ...createOwnedRecordOperations(
    'supplier_linkman',
    createContactEntity('supplier_linkman', 'supplier_id'),
    'get_supplier_linkman_list',
    'goods.supplier',
  ),
  ...createOwnedRecordOperations(
    'supplier_address',
    createAddressEntity('supplier_address', 'supplier_id'),
    'get_supplier_address_list',
    'goods.supplier',
  ),
  '/customer/accurate_location': guarded('customer.edit', ({ store, params }) => {
    const row = store.address.find(({ id }) => id === Number(params.address_id))
    if (row)
      row.accurate_location = params.accurate_location
    return {}
  }),
}
