import { computed, proxyRefs, shallowRef } from 'vue'
import { openPage } from '@/behaviors/pageChannel'
import type { ResponseEnvelope } from '@/types/common'
import type { LinePrice } from '@/types/crm'
import type { Goods } from '@/types/goods'
import { sumOf } from '@/utils/decimal'
import { chooseGoods } from './goodsLines'
import type { GoodsLine } from './goodsLines'
import { toSentLine } from './lineForm'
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
    const asked = lines.value.filter(({ invalid }) => !invalid)
    if (!asked.length)
      return
    const { data } = await calculate({ data: asked.map(toSentLine) })
    const priced = applyPrices(asked, data)
    lines.value = lines.value.map(line => priced[asked.indexOf(line)] ?? line)
  }

  /** Ignores failures: the request has already shown the error, and missing prices are loaded again before saving. */
  const tryToPrice = () => price().catch(reason => console.log('Failed to calculate the prices', reason))

  function choose() {
    // The form shows the newest line first, the selector shows it last.
    const chosen = [...lines.value].reverse()
    openPage('/packageSelector/GoodsSelector?from_page=customer_contract', { channelValue: {
      value: chosen.map(({ goods_id }) => goods_id),
      valueStr: chosen.map(({ title }) => title),
      isInDel: false,
      isMulti: true,
      pageType: 'contractGoods',
    } }, {
      changeBack({ value, itemList }: { value: number[], itemList: Goods[] }) {
        lines.value = chooseGoods(lines.value, value, itemList, newLine)
        tryToPrice()
      },
    })
  }

  return proxyRefs({
    lines,
    /** Total after discounts. */
    money: computed(() => sumOf(lines.value, 'after_discount_money')),
    count: computed(() => sumOf(lines.value, 'num')),
    change: (changed: GoodsLine[]) => { lines.value = changed },
    choose,
    price,
    tryToPrice,
  })
}

export type GoodsLines = ReturnType<typeof useGoodsLines>
