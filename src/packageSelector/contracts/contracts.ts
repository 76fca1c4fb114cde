import type { RowSource } from '@/components/selector/selectorTypes'
import { useSelector } from '@/components/selector/useSelector'
import { getContainsDisabled } from '@/components/selector/recordLines'
import { Enums } from '@/enums'
import type { CustomerContract } from '@/types/crm'
import { toDecimal } from '@/utils/decimal'

interface Options {
  find: RowSource<CustomerContract>['find']
  /** Whether the response has the rows in `data.data`. */
  isNested?: boolean
  searchKey: string
  textOf: (contract: CustomerContract) => string
}

function roundMoney(rows?: CustomerContract[]) {
  return (rows ?? []).map(row => ({ ...row, money: toDecimal(row.money).round(4).toNumber() }))
}

/** Selector for approved contracts with tax. */
export function useContractSelector({ find, isNested, searchKey, textOf }: Options) {
  return useSelector<CustomerContract>({
    source: () => ({ find, kind: 'singlePage', rowsOf: data => roundMoney(isNested ? data?.data : data) }),
    params: (initialState, { keyword }) => ({
      [searchKey]: keyword,
      status: Enums.CONTRACT_STATUS.PASS.v,
      has_tax: Enums.BOOL.YES.v,
      customer_id: initialState.customerId,
      contains_disabled: getContainsDisabled(initialState.isInDel),
    }),
    textOf,
    getMultiResult: ({ value, valueStr }) => ({ value, valueStr }),
  })
}
