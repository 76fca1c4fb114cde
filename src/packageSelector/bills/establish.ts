import { openPage } from '@/behaviors/pageChannel'
import type { Answer, Key, Row } from '@/components/selector/selectorTypes'
import { Enums } from '@/enums'

type Creations = Record<string, string | undefined>

/** Pages that begin a bill with a tapped line, by the opener's context. */
const creations: Creations = { contract: 'produceBill', produce_bill: 'produceBill' }

/** What a contract sells can be given to a supplier, too. */
export const contractCreations: Creations = { ...creations, outsourcing_bill: 'outsourcingBill' }

interface Line {
  item: Row
  /** The line by itself, for those that belong to no contract. */
  key: Key
  /** The text of its contract. */
  valueStr?: string
  /** What goes along. */
  more?: Row
}

/** A tapped line stands for its contract: it begins a bill, above which this page stays, or is answered. */
export function beginOrAnswer(pageType: string | undefined, { item, key, valueStr, more }: Line, pages = creations): Answer {
  const contract = item.customer_contract
  const creation = pages[pageType ?? '']
  const answer = { value: contract?.id, valueStr: valueStr ?? contract?.code ?? '', item, ...more }
  if (creation)
    return openPage(`/packageProduce/${creation}/Establish?type=${Enums.ADD_PRODUCE_BILL_WAY.CONTRACT.v}`, { channelContract: answer })
  return contract ? answer : { ...answer, value: key, valueStr: item.name ?? '' }
}
