import { openPage } from '@/behaviors/pageChannel'
import type { Key, Row, SelectorResult } from '@/components/selector/selectorTypes'
import { Enums } from '@/enums'

type FormFolders = Record<string, string | undefined>

/** Folder of the form that a tapped line opens, by the opener's `pageType`. */
const formFolders: FormFolders = { contract: 'produceBill', produce_bill: 'produceBill' }

/** Like `formFolders`, but for lines of contracts, whose goods can also be outsourced to a supplier. */
export const contractFormFolders: FormFolders = { ...formFolders, outsourcing_bill: 'outsourcingBill' }

interface TappedLine {
  item: Row
  /** Key of the line. Returned if the line has no contract. */
  key: Key
  /** Text of the contract. Default: its code. */
  valueStr?: string
  /** Additional data for the opener or the form. */
  more?: Row
}

/**
 * If `folders` has a form for the opener's `pageType`, opens it to order the production of the tapped line's goods.
 * Otherwise returns the line's contract to the opener, or the line itself if it has no contract.
 */
export function openFormOrReturn(
  pageType: string | undefined,
  { item, key, valueStr, more }: TappedLine,
  folders = formFolders,
): SelectorResult {
  const contract = item.customer_contract
  const folder = folders[pageType ?? '']
  const result = { value: contract?.id, valueStr: valueStr ?? contract?.code ?? '', item, ...more }
  if (folder)
    return openPage(`/packageProduce/${folder}/Establish?type=${Enums.ADD_PRODUCE_BILL_WAY.CONTRACT.v}`, { channelContract: result })
  return contract ? result : { ...result, value: key, valueStr: item.name ?? '' }
}
