import { openPage } from '@/behaviors/pageChannel'
import type { Answer, Key, Row } from '@/components/selector/selectorTypes'
import { Enums } from '@/enums'

type Creations = Record<string, string | undefined>

/** Folder of the form that a tapped line opens, by the opener's `pageType`. */
const creations: Creations = { contract: 'produceBill', produce_bill: 'produceBill' }

/** Goods of a contract can also be outsourced to a supplier. */
export const contractCreations: Creations = { ...creations, outsourcing_bill: 'outsourcingBill' }

interface Line {
  item: Row
  /** Key of the line. Returned if the line has no contract. */
  key: Key
  /** Text of the contract. Default: its code. */
  valueStr?: string
  /** Additional data for the opener or the form. */
  more?: Row
}

/**
 * Opens the form to produce the goods of the tapped line, if the opener's `pageType` has one. Otherwise returns the
 * line's contract to the opener, or the line itself if it has no contract.
 */
export function beginOrAnswer(pageType: string | undefined, { item, key, valueStr, more }: Line, pages = creations): Answer {
  const contract = item.customer_contract
  const creation = pages[pageType ?? '']
  const answer = { value: contract?.id, valueStr: valueStr ?? contract?.code ?? '', item, ...more }
  if (creation)
    return openPage(`/packageProduce/${creation}/Establish?type=${Enums.ADD_PRODUCE_BILL_WAY.CONTRACT.v}`, { channelContract: answer })
  return contract ? answer : { ...answer, value: key, valueStr: item.name ?? '' }
}
