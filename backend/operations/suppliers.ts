import type { Operations } from '../core/operation'
import { crud, entity } from '../core/entity'
import { findDefault } from './contacts'

const supplier = entity('supplier', {
  codePrefix: 'GYS',
  describe: (row, { store }) => ({
    default_linkman: findDefault(store.supplier_linkman, 'supplier_id', row.id),
    default_address: findDefault(store.supplier_address, 'supplier_id', row.id),
  }),
})

export const operations: Operations = {
  ...crud('/supplier', supplier),
  '/supplier/remark': supplier.remark,
  '/supplier_tag/list': ({ store }) => ({ data: store.customer_tag }),
  '/autocomplete/supplier': context => ({ data: supplier.select(context) }),
}
