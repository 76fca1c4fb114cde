/*
 * Answers supplier requests through one entity, which adds the default contact and address to the
 * records it returns.
 */
import type { Answers } from '../core/answer'
import { crud, entity } from '../core/entity'
import { defaultOf } from './contacts'

const supplier = entity('supplier', {
  codePrefix: 'GYS',
  describe: (row, { store }) => ({
    default_linkman: defaultOf(store.supplier_linkman, 'supplier_id', row.id),
    default_address: defaultOf(store.supplier_address, 'supplier_id', row.id),
  }),
})

/**
 * `crud` covers a fixed set of operations without `remark`, hence the separate path.
 */
export const answers: Answers = {
  ...crud('/supplier', supplier),
  '/supplier/remark': supplier.remark,
  '/supplier_tag/list': ({ store }) => ({ data: store.customer_tag }),
  '/autocomplete/supplier': context => ({ data: supplier.select(context) }),
}
