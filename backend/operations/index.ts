/*
 * Joins the operations of all domain files into two tables that map a path to its operation. This
 * happens once, when the module loads, so a path that is defined twice stops the program at
 * startup instead of silently replacing an operation.
 */
import type { Domain, Operations } from '../core/operation'
import * as account from './account'
import * as contacts from './contacts'
import * as contracts from './contracts'
import * as customers from './customers'
import * as deviceOrders from './deviceOrders'
import * as devices from './devices'
import * as enterprise from './enterprise'
import * as fields from './fields'
import * as finance from './finance'
import * as followUps from './followUps'
import * as gallery from './gallery'
import * as goods from './goods'
import * as home from './home'
import * as information from './information'
import * as inspections from './inspections'
import * as layouts from './layouts'
import * as mall from './mall'
import * as messages from './messages'
import * as options from './options'
import * as portal from './portal'
import * as production from './production'
import * as purchase from './purchase'
import * as service from './service'
import * as suppliers from './suppliers'
import * as tracks from './tracks'
import * as uploads from './uploads'
import * as users from './users'

/** All files of this folder that define operations. Add new ones here. */
const domains: Domain[] = [
  account,
  contacts,
  contracts,
  customers,
  deviceOrders,
  devices,
  enterprise,
  fields,
  finance,
  followUps,
  gallery,
  goods,
  home,
  information,
  inspections,
  layouts,
  mall,
  messages,
  options,
  portal,
  production,
  purchase,
  service,
  suppliers,
  tracks,
  uploads,
  users,
]

/**
 * Runs once for each kind. Duplicates are only looked for within one kind, so the same path may be
 * in both `operations` and `publicOperations`.
 */
function merge(kind: keyof Domain) {
  const merged: Operations = {}
  // A file may export just one of the two kinds; the empty object stands in for the other.
  for (const [path, operation] of domains.flatMap(domain => Object.entries(domain[kind] ?? {}))) {
    // This has to come before the assignment, which would otherwise overwrite the operation of the
    // earlier file.
    if (path in merged)
      throw new Error(`Two files define the operation ${path}`)
    merged[path] = operation
  }
  return merged
}

export const operations = merge('operations')
export const publicOperations = merge('publicOperations')
