/*
 * Assembles the whole demo store by running the seed functions and merging their tables into one
 * object. People, goods, customers and contracts are created first, because later seeds take them
 * as input. The merged object is cloned and then passed to addSecondEnterprise, whose result is
 * the store.
 */
import type { StoredFile } from '../core/files'
import { seedContracts } from './contracts'
import { seedCustomers } from './customers'
import { seedDeviceOrders } from './deviceOrders'
import { seedDevices } from './devices'
import { seedEnterprise } from './enterprise'
import { seedFields } from './fields'
import { seedFinance } from './finance'
import { seedGallery } from './gallery'
import { seedGoods } from './goods'
import { seedInformation } from './information'
import { seedInspections } from './inspections'
import { createLog } from './log'
import { seedMall } from './mall'
import { seedMessages } from './messages'
import { seedPeople } from './people'
import { seedPortal } from './portal'
import { seedProduction } from './production'
import { seedPurchase } from './purchase'
import { addSecondEnterprise } from './secondEnterprise'
import { seedService } from './service'
import { seedTracks } from './tracks'

/** Creates the demo records of all tables. Add new files of this folder here. */
export function seed(password: string) {
  // Only this seed receives the password. Its users are needed by the device orders and tracks.
  const people = seedPeople(password)
  // The log is taken out here because entries from several sources are combined into a single
  // `log` table below.
  const { device_order, log: orderLog } = seedDeviceOrders(people.user)
  const goods = seedGoods()
  // Without its log, the rest can be passed on and spread as plain tables.
  const { log: customerLog, ...customers } = seedCustomers()
  // Goods and customers must exist already, since contracts are built from them.
  const contracts = seedContracts(goods.goods, customers)
  // Reads the contracts just created. In the object below, a later spread replaces an earlier
  // table with the same key, so table names must be unique across the seeds.
  const finance = seedFinance(contracts.customer_contract)
  // Cloned, so that several backends in one process don't share records.
  return addSecondEnterprise(structuredClone({
    ...people,
    ...seedTracks(people.user),
    ...seedEnterprise(),
    ...seedFields(),
    ...seedGallery(),
    ...goods,
    ...customers,
    ...contracts,
    ...finance,
    ...seedDevices(),
    ...seedInspections(),
    device_order,
    ...seedInformation(),
    ...seedPortal(),
    ...seedProduction(),
    ...seedPurchase(),
    ...seedService(),
    ...seedMall(),
    ...seedMessages(),
    /** Log entries of all records. */
    log: [
      ...createLog({
        customer: customers.customer,
        customer_contract: contracts.customer_contract,
        contract_quotation_bill: contracts.contract_quotation_bill,
        customer_financier: finance.customer_financier,
        customer_invoice: finance.customer_invoice,
        sales_expense: finance.sales_expense,
      }),
      ...customerLog,
      ...orderLog,
    ],
    /** Uploaded files. */
    file: [] as StoredFile[],
  }))
}

/**
 * Derived from `seed`, so the type follows the tables without a separate list to maintain.
 */
export type Store = ReturnType<typeof seed>
