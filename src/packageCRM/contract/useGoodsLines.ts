import { computed, proxyRefs, shallowRef } from 'vue'
import { openPage } from '@/behaviors/pageChannel'
import type { ResponseEnvelope } from '@/types/common'
import type { LinePrice } from '@/types/crm'
import type { Goods } from '@/types/goods'
import { sumField } from '@/utils/decimal'
import { updateSelection } from './goodsLines'
import type { GoodsLine } from './goodsLines'
import { toRequestLine } from './lineForm'
import { applyPrices } from './prices'

interface Options {
  /** Loads the prices of several lines. */
  calculate: (params: { data: object[] }) => Promise<ResponseEnvelope<LinePrice[]>>
  newLine: (goods: Goods) => GoodsLine
}

/** Manages the goods lines of a contract or quotation form. */
export function useGoodsLines({ calculate, newLine }: Options) {
  const lines = shallowRef<GoodsLine[]>([])

  /**
   * Loads the prices of all lines, except for `invalid` ones, which the user has to edit first. Lines that the user
   * edits in the meantime keep the price from their edit page.
   */
  async function price() {
    const requested = lines.value.filter(({ invalid }) => !invalid)
    if (!requested.length)
      return
    const { data } = await calculate({ data: requested.map(toRequestLine) })
    const priced = applyPrices(requested, data)
    lines.value = lines.value.map(line => priced[requested.indexOf(line)] ?? line)
  }

  /** Ignores failures: the request has already shown the error, and missing prices are loaded again before saving. */
  const tryToPrice = () => price().catch(reason => console.log('Failed to calculate the prices', reason))

  function choose() {
    // The form shows the newest line first, the selector shows it last.
    const oldestFirst = [...lines.value].reverse()
    openPage('/packageSelector/GoodsSelector?from_page=customer_contract', { channelValue: {
      value: oldestFirst.map(({ goods_id }) => goods_id),
      valueStr: oldestFirst.map(({ title }) => title),
      isInDel: false,
      isMulti: true,
      pageType: 'contractGoods',
    } }, {
      changeBack({ value, itemList }: { value: number[], itemList: Goods[] }) {
        lines.value = updateSelection(lines.value, value, itemList, newLine)
        tryToPrice()
      },
    })
  }

  return proxyRefs({
    lines,
    /** Total after discounts. */
    money: computed(() => sumField(lines.value, 'after_discount_money')),
    count: computed(() => sumField(lines.value, 'num')),
    change: (newLines: GoodsLine[]) => { lines.value = newLines },
    choose,
    price,
    tryToPrice,
  })
}

export type GoodsLines = ReturnType<typeof useGoodsLines>
