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
  /** Prices all lines at once. */
  calculate: (params: { data: object[] }) => Promise<ResponseEnvelope<LinePrice[]>>
  newLine: (goods: Goods) => GoodsLine
}

/** The goods lines of a document that is being written. */
export function useGoodsLines({ calculate, newLine }: Options) {
  const lines = shallowRef<GoodsLine[]>([])

  /**
   * Lines that were changed before the answer came have a price of their own by then, and one that was refused stays so
   * until somebody changes it.
   */
  async function price() {
    const asked = lines.value.filter(({ invalid }) => !invalid)
    if (!asked.length)
      return
    const { data } = await calculate({ data: asked.map(toSentLine) })
    const priced = applyPrices(asked, data)
    lines.value = lines.value.map(line => priced[asked.indexOf(line)] ?? line)
  }

  /** A failure has been told of: the lines wait for their price until the document is saved. */
  const tryToPrice = () => price().catch(reason => console.log('Failed to calculate the prices', reason))

  function choose() {
    // The newest line stands on top, the selector adds at the end.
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
    /** What they cost after their discounts. */
    money: computed(() => sumOf(lines.value, 'after_discount_money')),
    count: computed(() => sumOf(lines.value, 'num')),
    change: (changed: GoodsLine[]) => { lines.value = changed },
    choose,
    price,
    tryToPrice,
  })
}

export type GoodsLines = ReturnType<typeof useGoodsLines>
